#pragma once
#include "Logic/Friends/CSocialityManager.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Friends/FaceBookFriends.h"

class FriendGoldRankCell final : public CellTemplate {
public:
    FriendGoldRankCell() : CellTemplate("ui/friend_gold_rank_cell.csb") {}
    void bindController() override;
    void show(const InviteContributeInfo& player, int row);

private:
    InviteContributeInfo m_player;
};

// Invitations: what the player gets for them, who followed his, and whose he followed.
class FriendUI final : public UniqueDialog<FriendUI> {
public:
    FriendUI();
    void bindController() override;
    void initControls() override;
    void onClose() override;
    void onKeyBackImplement() override; // from the friends to choose from to the page before

private:
    enum { kInvite, kGold, kAccept };
    void showPage(int page);
    void showScore();
    void showGold();
    void showInviter();
    void invite();
    void chooseFriends();
    void showFriends(bool shown);
    void findCode(); // in the invitations that came by the social network
    void requestApprequests(const std::string& address);
    void showCode(const std::string& code);
    Tabs m_tabs;
    StepBar m_boxes{ui, "LoadingBar_1", "ListView_7"};
    FaceBookFriends m_faceBookFriends{ui};
    bool m_isChoosing = false;
    LongList<FriendGoldRankCell, InviteContributeInfo> m_friends{ui, "m_pInviteFriendList"};
};
