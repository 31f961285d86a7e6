/*
 * Fills one list with the league ranking followed by the player ranking, for the war whose kind
 * the dialog was opened with. Opening requests the ranks, and their arrival rebuilds the whole
 * list.
 */
#include "UI/Competition/LeagueWar/ActivityOverlordRank.h"

#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "UI/Competition/WarCells.h"
#include "UI/Foundation/AskServer.h"

void ActivityOverlordRank::bindController()
{
    ui.localise("m_pTextTitle");
    // Both wars are listened to and the kind is compared only when a signal comes, so the binding
    // does not depend on what data holds now.
    for (const int kind : {LeagueWar::Plain, LeagueWar::WithBuff})
        listen(OverlordBuffWarManager::getInstance(kind).ranksCame, [this, kind] {
            if (kind == data) showRanks();
        });
}

void ActivityOverlordRank::initData(const int&)
{
    askServer(*this, [this] {
        LeagueWar& war = OverlordBuffWarManager::getInstance(data);
        war.requestOverlordRankData();
        // The request goes out either way; only the waiting state of the list hangs on this check.
        if (war.isInShowRank()) ui.await<LeagueWar::Ranks>("m_pListView");
    });
}

void ActivityOverlordRank::showRanks()
{
    const auto& ranks = OverlordBuffWarManager::getInstance(data).GetOverlordRankInfo();
    m_ranks.clear();
    addRanks(
        m_ranks, WarRanks::Leagues, "lord_war_event_billboard_league_title",
        "lord_war_event_billboard_message2", ranks.leagueRanks);
    addRanks(
        m_ranks, WarRanks::Players, "lord_war_event_billboard_personal_title",
        "lord_war_event_billboard_message3", ranks.personalRanks);
}
