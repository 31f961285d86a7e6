#pragma once
#include "UI/Activity/ActivityRankHistoryUI.h"
#include "UI/Foundation/Lists/Tabs.h"

struct StageRankHistoryParam {
    unsigned activity = 0;
    int stage = 1;
    std::string title = {}; // a text id; none: the usual one
    std::function<void(int stage)> request = {};
};

// The best of each stage of the kingdom expedition. One that is not over has none yet.
class StageActivityRankHistoryUI final
    : public UniqueDialog<StageActivityRankHistoryUI, StageRankHistoryParam> {
public:
    StageActivityRankHistoryUI()
        : UniqueDialog({.layout = "ui/event_rank_history_2.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const StageRankHistoryParam& event) override;

private:
    void requestRankList(int stage);
    LongList<ActivityRankHistoryCellUI, ClientCycleActionRankRecord> m_best{ui, "m_pPanelAll"};
    Tabs m_tabs{
        ui,
        {{"m_pTabBtn1", "m_pTextAct_title_1", "m_pCheckBox_1", ""},
         {"m_pTabBtn2", "m_pTextAct_title_2", "m_pCheckBox_2", ""},
         {"m_pTabBtn3", "m_pTextAct_title_3", "m_pCheckBox_3", ""}},
        [this](int tab) { requestRankList(tab + 1); }};
};
