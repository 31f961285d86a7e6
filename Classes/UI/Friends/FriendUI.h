#pragma once
#include "Logic/Friends/CSocialityManager.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/LongList.h"
#include "UI/Foundation/Tabs.h"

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

private:
    enum { kInvite, kGold, kAccept };
    void showPage(int page);
    void showScore();
    void showGold();
    void showInviter();
    void invite();
    Tabs m_tabs;
    StepBar m_boxes{ui, "LoadingBar_1", "ListView_7"};
    LongList<FriendGoldRankCell, InviteContributeInfo> m_friends{ui, "m_pInviteFriendList"};
};
