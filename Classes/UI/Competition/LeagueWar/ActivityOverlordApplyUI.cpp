#include "UI/Competition/LeagueWar/ActivityOverlordApplyUI.h"

#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "UI/Activity/ActivityRushRankUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Competition/WarCells.h"

static COverlordActivityManager& leagueWar()
{
    return COverlordActivityManager::singleton();
}

void ActivityOverlordApplyUI::bindController()
{
    m_page.bind();
    listen(leagueWar().ranksCame, [this] { showLeagues(); });
    listen(leagueWar().stageBegan, [] { leagueWar().requestOverlordRankData(); });
}

void ActivityOverlordApplyUI::initControls()
{
    m_page.open();
    m_page.refresh();
    leagueWar().requestOverlordRankData();
}

void ActivityOverlordApplyUI::showLeagues() // of the group in which the player's one fights
{
    m_leagues.clear();
    for (const auto& row : leagueWar().GetOverlordRankInfo().leagueRanks)
        m_leagues.add<ActivityRushRankUIRankCell>(toPlace(row, WarRanks::Leagues));
}

static const EventScreen s_war(
    [](unsigned event) { return event && event == leagueWar().GetOvlerlordActivityId(); },
    [](unsigned) {
        if (const auto* screen = showUniqueDialog<ActivityOverlordApplyUI>())
            screen->jumpToSpecPage(firstEventPage());
    });
