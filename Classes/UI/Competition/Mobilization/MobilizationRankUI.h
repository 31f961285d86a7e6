#pragma once
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// A league among those of its grade: the best rise to the next one, the last fall.
class MobilizationRankLeagueCell final : public IBaseUIComponent {
public:
    MobilizationRankLeagueCell() : IBaseUIComponent("ui/event_league_rank_cell_1.csb") {}
    void show(const CMobilizationManager::LeagueRank& league);
    void showForMine(); // below the list
};

// What a member has done for the league. A tap shows him.
class MobilizationRankContributionCell final : public IBaseUIComponent {
public:
    MobilizationRankContributionCell() : IBaseUIComponent("ui/event_league_rank_cell_2.csb") {}
    void show(const CMobilizationManager::Contribution& member);
    void showForMine();
};

// The places of the leagues, and of the members in their own one. Between two rounds, those of the last one.
class MobilizationRankUI final : public UniqueDialog<MobilizationRankUI> {
public:
    MobilizationRankUI()
        : UniqueDialog({.layout = "ui/event_league_rank.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initControls() override;

private:
    void showLeagues();
    void showContributions();
    void askMembers();
    List m_leagues{ui, "m_pListViewLeague"}, m_members{ui, "m_pListViewContribution"};
    Tabs m_tabs{
        ui,
        {{"m_pButton_1", "m_pTextTitle1", "m_pImageBtn_1", "m_pPanelLeague"},
         {"m_pButton_2", "m_pTextTitle2", "m_pImageBtn_2", "m_pPanelContribution"}},
        [this](int tab) {
            if (tab) askMembers();
        }};
};
