#pragma once
#include "Protocol/League/LeagueElements.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"

class LeagueInviteUICell final : public CellTemplate {
public:
    LeagueInviteUICell() : CellTemplate("ui/alliance_invite_2.csb") {}
    void bindController() override;
    void show(const SLeagueInvitePlayerInfo& player, int row);

private:
    void onCellClicked();
    SLeagueInvitePlayerInfo m_player;
};

// Players without a league, whom an officer may invite one by one, all at once, or by a call to the whole world.
class LeagueInviteUI final : public UniqueDialog<LeagueInviteUI> {
public:
    LeagueInviteUI() : UniqueDialog({.layout = "ui/alliance_invite.csb", .bottomMargin = 0}) {}
    void bindController() override;
    void initControls() override;
    void leaveGap(); // where somebody was who is invited now

private:
    void showCost();
    void search();
    void updateList();
    void inviteAll();
    LongList<LeagueInviteUICell, SLeagueInvitePlayerInfo> m_players{ui, "m_pPanelList"};
};
