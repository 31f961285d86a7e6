#pragma once
#include "Logic/Activity/EventTimes.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// A stage of the war of kings, or the whole war, to be turned to.
class PageNewStageCell final : public IBaseUIComponent {
public:
    PageNewStageCell() : IBaseUIComponent("ui/war_king_page.csb") {}
    void show(int stage, bool isCurrent);
};

// What the event's page shows between two wars: what it is about, what the best get, when it begins.
class WarKingNoticeLayer final : public IBaseUIComponent {
public:
    WarKingNoticeLayer() : IBaseUIComponent("ui/war_king_notice_view.csb") {}
    void bindController() override;
    void refreshUI();

private:
    List m_info{ui, "m_pListView_Info"};
};

// The war of kings, stage by stage: how one earns points, and what they and the places bring. It opens with the event's
// number.
class WarKingActivityMainUI final : public UniqueDialog<WarKingActivityMainUI, unsigned> {
public:
    WarKingActivityMainUI() : UniqueDialog({.layout = "ui/event_war_king_ui.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const unsigned& event) override;
    void onClose() override;

private:
    void refresh();
    void initPageView();
    void updateCellSizeAndOrder();
    void jumpToCurStagePage();
    void turn(int by);
    void showStage(int stage);
    void updateTextActivityStage();
    void updateUiInfo();
    List m_info{ui, "m_pListView_Info"}, m_marks{ui, "m_pListView_MarkReward"},
        m_ranks{ui, "m_pListView_RankReward"};
    Tabs m_tabs{
        ui,
        {{"m_pButton_1", "m_pTabButtonText01", "m_pImageBtn_1", "m_pListView_Info"},
         {"m_pButton_2", "m_pTabButtonText02", "m_pImageBtn_2", "m_pPanel_MarkReward"},
         {"m_pButton_3", "m_pTabButtonText03", "m_pImageBtn_3", "m_pPanel_RankReward"}},
        [this](int) { jumpToCurStagePage(); }};
    int m_stage = 1, m_firstPage = 1;  // shown; of the pages
    std::pair<EventPhase, int> m_seen; // how far the war was
};
