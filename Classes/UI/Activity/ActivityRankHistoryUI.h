#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/LongList.h"

struct SCycleActionRankRecord;

// One of the best of an event.
class ActivityRankHistoryCellUI final : public IBaseUIComponent {
public:
    ActivityRankHistoryCellUI() : IBaseUIComponent("ui/event_rank_cell.csb") {}
    void show(const SCycleActionRankRecord& record, int row);
};

// The best of an event, first to last. It opens with the event's number.
class ActivityRankHistoryUI final : public UniqueDialog<ActivityRankHistoryUI, unsigned> {
public:
    ActivityRankHistoryUI() : UniqueDialog({.layout = "ui/event_rank.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const unsigned& activity) override;

private:
    LongList<ActivityRankHistoryCellUI, SCycleActionRankRecord> m_best{ui, "m_pPanelList"};
};
