#pragma once
#include "Protocol/Events/CycleActionMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"

// One of the best of an event.
class ActivityRankHistoryCellUI final : public CellTemplate {
public:
    ActivityRankHistoryCellUI() : CellTemplate("ui/event_rank_history_cell.csb") {}
    void show(const ClientCycleActionRankRecord& record, int row);
};

struct RankHistoryParam {
    unsigned activity = 0;
    std::string title = {};             // a text id; none: the usual one
    std::function<void()> request = {}; // of an event that asks in its own way
};

int64_t lastBeginOf(unsigned event); // of the present round, else of the one before; 0: there was none

// The best of an event, first to last.
class ActivityRankHistoryUI final : public UniqueDialog<ActivityRankHistoryUI, RankHistoryParam> {
public:
    ActivityRankHistoryUI() : UniqueDialog({.layout = "ui/event_rank_history.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const RankHistoryParam& event) override;

private:
    LongList<ActivityRankHistoryCellUI, ClientCycleActionRankRecord> m_best{ui, "m_pPanelList"};
};
