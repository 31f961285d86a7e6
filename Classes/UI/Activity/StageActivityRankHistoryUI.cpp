#include "UI/Activity/StageActivityRankHistoryUI.h"

#include "Base/DateTime.h"
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"
#include "UI/Foundation/AskServer.h"

static bool isOver(int stage)
{
    const int current = KingdomExpeditionManager::singleton().getStage();
    return !current || stage < current;
}

void StageActivityRankHistoryUI::bindController()
{
    ui.localise("m_pTextNullTip");
    listen(events().historyCame, [this](unsigned activity) {
        if (activity != data.activity || !isOver(m_tabs.current() + 1)) return;
        m_best.fill(events().getRankRecord());
        ui.showNone("m_pTextNullTip", events().getRankRecord().empty(), "m_pPanelAll");
    });
}

void StageActivityRankHistoryUI::initData(const StageRankHistoryParam& event)
{
    const auto& expedition = KingdomExpeditionManager::singleton();
    ui.text("m_pTextTitle", event.title.empty() ? own : Tid(event.title));
    const int64_t begin = lastBeginOf(event.activity);
    ui.plain("m_pTextTime", begin ? FormateDate(begin) : "");
    m_tabs.choose((expedition.getStage() ? event.stage : expedition.getStageCount()) - 1);
}

void StageActivityRankHistoryUI::requestRankList(int stage)
{
    m_best.fill({});
    ui.showNone("m_pTextNullTip", true, "m_pPanelAll");
    if (!isOver(stage) || !data.request) return;
    askServer(*this, [this, stage] {
        data.request(stage);
        ui.await<CMSG_KINGDOM_ACTION_RANK_RECORD_RETURN>("m_pPanelAll");
    });
}
