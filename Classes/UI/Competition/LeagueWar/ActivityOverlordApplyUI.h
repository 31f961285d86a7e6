#pragma once
#include "UI/Competition/LeagueWar/LeagueWarPage.h"
#include "UI/Foundation/Lists/List.h"

// The war of the leagues: where it stands, and what one can do now.
class ActivityOverlordApplyUI final : public UniqueDialog<ActivityOverlordApplyUI> {
public:
    ActivityOverlordApplyUI() : UniqueDialog({.layout = "ui/OverlordApply.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void jumpToSpecPage(int page) const { m_page.jumpToSpecPage(page); }

private:
    void showLeagues();
    LeagueWarPage m_page{*this, LeagueWar::Plain};
    List m_leagues{ui, "m_pListViewLeagueScore"};
};
