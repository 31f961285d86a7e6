#pragma once
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Boxes for what was bought or spent.
class EventOperationsPageAccumulation final : public IBaseUIComponent {
public:
    explicit EventOperationsPageAccumulation(int type)
        : IBaseUIComponent("ui/event_operations_page_accumulation_recharge.csb"),
          m_type(type)
    {
    }
    void bindController() override;

private:
    void refreshUI();
    const int m_type;
    StepBar m_steps{ui, "m_pLoadingBarScore", "m_pPanelBox"};
    List m_boxes{ui, "m_pListView"};
};

// Who has the most of it, and what that brings. It opens with the type.
class CAccumulationRankPage final : public UniqueDialog<CAccumulationRankPage, int> {
public:
    CAccumulationRankPage()
        : UniqueDialog({.layout = "ui/event_operations_page_acc_rank_reward.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const int& type) override;

private:
    List m_places{ui, "m_pListViewReward"};
};

// What each purchase of the store is worth in points. It opens with their picture; none: the layout's.
class EventOperationsPointsDesUI final : public UniqueDialog<EventOperationsPointsDesUI, std::string> {
public:
    EventOperationsPointsDesUI()
        : UniqueDialog({.layout = "ui/event_operations_points_des.csb", .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle"); }
    void initData(const std::string& icon) override;

private:
    List m_points{ui, "m_pListView"};
};
