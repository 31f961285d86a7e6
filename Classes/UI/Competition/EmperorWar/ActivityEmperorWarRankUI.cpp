/*
 * Fills one list with two rankings, the groups first and then the players, each under a heading.
 * Opening asks the server for both, and ranksCame rebuilds the whole list from what the manager
 * holds.
 */
#include "UI/Competition/EmperorWar/ActivityEmperorWarRankUI.h"

#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Activity/ActivityRushRankUI.h"
#include "UI/Competition/WarCells.h"
#include "UI/Foundation/AskServer.h"

void ActivityEmperorWarRankUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(emperorWar().ranksCame, [this] { UpdatePageData(); });
}

void ActivityEmperorWarRankUI::initControls()
{
    askServer(*this, [this] {
        emperorWar().requestWorldBattlePlayerRank();
        emperorWar().requestWorldBattleGroupRank();
        // Both rankings share one list, and the wait is for the group answer, which was asked for
        // last.
        ui.await<CMSG_WORLD_BATTLE_GROUP_RANK_RETURN>("m_pListView");
    });
}

void ActivityEmperorWarRankUI::UpdatePageData()
{
    const auto placeOf = [](const SWorldBattleRankInfo& row, uint64_t own) {
        return SRushPlace{
            .rank = int(row.rank),
            .points = row.score,
            .name = row.serverId ? tr("war_rank_name", row.serverId, row.name) : row.name,
            .tag = row.subName,
            .isOwn = row.id == own};
    };
    // The signal may come more than once; without this the rows would pile up.
    m_ranks.clear();
    m_ranks.add<WarHeadingCell>(
        FilledText("champion_war_event_billboard_force_title"),
        FilledText("champion_war_event_billboard_message2"));
    for (auto row : emperorWar().GetGroupRank()) {
        // The row is a copy, so the manager's ranking keeps its number. With 0, placeOf shows the
        // bare name without a kingdom.
        row.serverId = 0; // its members come from several kingdoms
        m_ranks.add<ActivityRushRankUIRankCell>(
            placeOf(row, emperorWar().GetSelfWorldBattleGroupSimpInfo().groupId));
    }
    m_ranks.add<WarHeadingCell>(
        FilledText("lord_war_event_billboard_personal_title"),
        FilledText("lord_war_event_billboard_message3"));
    for (const auto& row : emperorWar().GetPlayerRank()) {
        auto* cell = m_ranks.add<ActivityRushRankUIRankCell>(placeOf(row, GetMainPlayer()->getQoxID()));
        // Without a cell there is nothing to hang the click on, and the remaining players are left
        // out too.
        if (!cell) return;
        cell->ui.click("m_pImageBg", [id = row.id, server = int(row.serverId)] {
            CUserManager::singleton().requestPlayerInfo(id, server);
        });
    }
}
