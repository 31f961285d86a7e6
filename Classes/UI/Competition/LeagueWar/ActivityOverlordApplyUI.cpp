/*
 * Shows the league war through a shared page, with a ranking of the leagues beside it. Opening has
 * the page ask for its data and asks for the ranking; the follow handler then redraws both
 * together.
 */
#include "UI/Competition/LeagueWar/ActivityOverlordApplyUI.h"

#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "UI/Activity/ActivityRushRankUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Competition/WarCells.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"

static COverlordActivityManager& leagueWar()
{
    return COverlordActivityManager::singleton();
}

void ActivityOverlordApplyUI::bindController()
{
    m_page.bind();
    // The ranking is asked for again at each new stage, so the rows do not stay at the old one.
    listen(leagueWar().stageBegan, [] { leagueWar().requestOverlordRankData(); });
}

void ActivityOverlordApplyUI::initControls()
{
    follow(*this, [this] {
        m_page.refresh();
        showLeagues();
    });
    askServer(*this, [this] {
        m_page.open();
        leagueWar().requestOverlordRankData();
    });
}

void ActivityOverlordApplyUI::showLeagues() // of the group in which the player's one fights
{
    Refill rows(m_leagues);
    for (const auto& row : leagueWar().GetOverlordRankInfo().leagueRanks)
        rows.add<ActivityRushRankUIRankCell>(toPlace(row, WarRanks::Leagues));
}

// Event 0 is refused first, or it would match a manager whose own id is 0.
static const EventScreen s_leagueWar(
    [](unsigned event) { return event && event == leagueWar().GetOvlerlordActivityId(); },
    [](unsigned) {
        if (const auto* screen = showUniqueDialog<ActivityOverlordApplyUI>())
            screen->jumpToSpecPage(firstEventPage());
    });
