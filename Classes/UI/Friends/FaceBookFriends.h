#pragma once
#include "Logic/Friends/CFacebookManager.h"
#include "UI/Foundation/Lists/LongList.h"

struct FaceBookFriendData : FacebookUser {
    bool selected = false;
};
using FaceBookFriend = std::shared_ptr<FaceBookFriendData>;

class FaceBookFriendCell final : public CellTemplate {
public:
    FaceBookFriendCell() : CellTemplate("ui/friend_fb_cell.csb") {}
    void bindController() override;
    struct Row {
        FaceBookFriend one;
        std::function<void()> selected; // or no longer
    };
    void show(const Row& row);

private:
    void showPicture();
    void loadPicture(const std::string& file);
    Row m_row;
};

// The page of FriendUI where the player chooses which friends of the social network he invites.
class FaceBookFriends {
public:
    explicit FaceBookFriends(Controls& ui);
    void reload(); // from the first page, with nothing searched or selected

private:
    void onPage(const std::string& next, const std::vector<FacebookUser>& friends);
    void request();
    void search();
    void addFound(size_t first);
    void selectAll(bool selected);
    void showSelection();
    void inviteSelected();

    Controls& m_ui;
    LongList<FaceBookFriendCell, FaceBookFriendCell::Row> m_list{m_ui, "m_pFBFriendList"};
    std::vector<FaceBookFriend> m_all, m_shown;
    std::string m_next, m_search;
    bool m_selectsAll = false; // those that are still to come, too
    bool m_isSearching = false;
    int m_serial = 0; // of the request; answers to older ones are ignored
};
