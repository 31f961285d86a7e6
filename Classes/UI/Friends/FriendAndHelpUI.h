#pragma once
#include "Logic/Friends/FriendsManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"

struct SFriendRow {
    CMSG_SYNC_FRIEND_INFO player;
    int place = 1;
    bool byCastle = false; // what the order is by
};
class FriendPartnerCell final : public CellTemplate {
public:
    FriendPartnerCell() : CellTemplate("ui/friends_partner_cell.csb") {}
    void bindController() override;
    void show(const SFriendRow& row);

private:
    CMSG_SYNC_FRIEND_INFO m_friend;
};

class FriendSearchCell final : public CellTemplate {
public:
    FriendSearchCell() : CellTemplate("ui/friends_search_cell.csb") {}
    void bindController() override;
    void show(const MSG_FRIEND_SEARCH_RETURN& player);

private:
    MSG_FRIEND_SEARCH_RETURN m_player;
};

// The player's friends, and a search for new ones.
class FriendAndHelpUI final : public UniqueDialog<FriendAndHelpUI> {
public:
    FriendAndHelpUI();
    void bindController() override;
    void initControls() override;

private:
    enum { kPartners, kSearch };
    void showPage(int page);
    void updateFriendsList();
    void updateSearchList();
    void updateCounts();
    void updateFilters();
    void chooseOrder();
    void chooseLanguage();
    void chooseLevel();
    void searchByName();
    void searchByFilter();
    Tabs m_tabs;
    LongList<FriendPartnerCell, SFriendRow> m_friends{ui, "m_pListViewPartner"};
    LongList<FriendSearchCell, MSG_FRIEND_SEARCH_RETURN> m_found{ui, "m_pListViewSearch"};
};
