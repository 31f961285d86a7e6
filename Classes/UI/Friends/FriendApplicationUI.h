#pragma once
#include "Logic/Friends/FriendsManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"

class FriendApplicationCell final : public CellTemplate {
public:
    FriendApplicationCell() : CellTemplate("ui/friends_application_cell.csb") {}
    void bindController() override;
    void show(const MSG_FRIEND_APPLY_VIEW& application);

private:
    MSG_FRIEND_APPLY_VIEW m_apply;
};

// Who wants to be a friend of the player.
class FriendApplicationUI final : public UniqueDialog<FriendApplicationUI> {
public:
    FriendApplicationUI() : UniqueDialog({.layout = "ui/friends_application.csb"}) {}
    void bindController() override;
    void initControls() override;

private:
    void updateApplicationList();
    LongList<FriendApplicationCell, MSG_FRIEND_APPLY_VIEW> m_list{ui, "m_pListView"};
};
