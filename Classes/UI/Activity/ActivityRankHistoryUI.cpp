#include "UI/Activity/ActivityRankHistoryUI.h"

#include "Logic/Activity/CActivityManager.h"

void ActivityRankHistoryCellUI::show(const SCycleActionRankRecord& record, int row)
{
    const int rank = row + 1;
    ui.show("m_pImageRanking", rank <= 3);
    if (rank <= 3) ui.image("m_pImageRanking", "events/medal_" + std::to_string(rank) + ".png");
    ui.show("m_pTextRank", rank > 3);
    ui.plain("m_pTextRank", std::to_string(rank));
    ui.plain("m_pTextName", record.playerName);
    ui.plain("m_pTextLeague", record.leagueName);
    ui.show("m_pImageBg", row % 2 == 0);
}

void ActivityRankHistoryUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextEmpty");
    listen(CActivityManager::singleton().historyCame, [this](unsigned activity) {
        if (activity != data) return;
        m_best.fill(CActivityManager::singleton().getRankRecord());
        ui.show("m_pTextEmpty", CActivityManager::singleton().getRankRecord().empty());
    });
}

void ActivityRankHistoryUI::initData(const unsigned& activity)
{
    data = activity;
    ui.hide("m_pTextEmpty");
    CActivityManager::singleton().requestRankRecord(activity);
}
