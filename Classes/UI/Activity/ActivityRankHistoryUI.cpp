#include "UI/Activity/ActivityRankHistoryUI.h"

#include "Base/DateTime.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/CLoadingManager.h"
#include "UI/Foundation/AskServer.h"

void ActivityRankHistoryCellUI::show(const ClientCycleActionRankRecord& record, int row)
{
    const int rank = row + 1;
    ui.show("m_pImageRanking", rank <= 3);
    if (rank <= 3) ui.image("m_pImageRanking", "events/medal_" + std::to_string(rank) + ".png");
    ui.show("m_pTextRank", rank > 3);
    ui.plain("m_pTextRank", std::to_string(rank));
    if (record.serverId)
        ui.text("m_pTextName", "activity_rank_history_cell_name_kingdom", record.serverId, record.playerName);
    else
        ui.plain("m_pTextName", record.playerName);
    ui.plain("m_pTextLeague", record.leagueName);
    ui.show("m_pImageBg", row % 2 == 0);
}

void ActivityRankHistoryUI::bindController()
{
    ui.localise("m_pTextEmpty");
    listen(events().historyCame, [this](unsigned activity) {
        if (activity != data.activity) return;
        if (const Node* list = ui.find(Name<>("m_pPanelList"))) // each event has an answer of its own
            CLoadingManager::singleton().removeListener(*list);
        m_best.fill(events().getRankRecord());
        ui.show("m_pTextEmpty", events().getRankRecord().empty());
    });
}

int64_t lastBeginOf(unsigned event)
{
    const auto round = events().getRound(event);
    const auto* info = events().getActionInfoByActionID(event);
    if (!info || round.begin <= SSTimer::getServerTime()) return round.begin;
    return round.number ? round.begin - info->roundDuration - info->roundInterval : 0;
}

void ActivityRankHistoryUI::initData(const RankHistoryParam& event)
{
    ui.text("m_pTextTitle", event.title.empty() ? own : Tid(event.title));
    ui.hide("m_pTextEmpty");
    const int64_t begin = lastBeginOf(event.activity);
    ui.plain("m_pTextTime", begin ? FormateDate(begin) : "");
    askServer(*this, [this] {
        data.request ? data.request() : events().requestRankRecord(data.activity);
        ui.await<CMSG_CYCLE_ACTION_RANK_RECORD_RETURN>("m_pPanelList");
    });
}
