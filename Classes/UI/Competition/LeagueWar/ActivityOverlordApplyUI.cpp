#include "UI/Competition/LeagueWar/ActivityOverlordApplyUI.h"

#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "UI/Activity/ActivityRushRankUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Competition/WarCells.h"

static COverlordActivityManager& war()
{
    return COverlordActivityManager::singleton();
}

void ActivityOverlordApplyUI::bindController()
{
    m_page.bind();
    listen(war().ranksCame, [this] { showLeagues(); });
    listen(war().stageBegan, [] { war().requestOverlordRankData(); });
}

void ActivityOverlordApplyUI::initControls()
{
    m_page.open();
    m_page.refresh();
    war().requestOverlordRankData();
}

void ActivityOverlordApplyUI::showLeagues() // of the group in which the player's one fights
{
    m_leagues.clear();
    for (const auto& row : war().GetOverlordRankInfo().leagueRanks)
        m_leagues.add<ActivityRushRankUIRankCell>(toPlace(row, WarRanks::Leagues));
}

static const EventScreen s_war(
    [](unsigned event) { return event && event == war().GetOvlerlordActivityId(); },
    [](unsigned) {
        if (const auto* screen = showUniqueDialog<ActivityOverlordApplyUI>())
            screen->jumpToSpecPage(firstEventPage());
    });
