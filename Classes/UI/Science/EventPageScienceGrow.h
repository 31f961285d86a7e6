#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// A reward for so many research levels: a free part, and one for who bought the pack.
class ScienceGrowRewardCell final : public IBaseUIComponent {
public:
    ScienceGrowRewardCell() : IBaseUIComponent("ui/event_page_science_grow_reward_cell.csb") {}
    void bindController() override;
    void show(int reward);

private:
    void onReceive();
    int m_reward = 0;
};

// The rewards of a stage, on a page of the event hub.
class EventPageScienceGrow final : public IBaseUIComponent {
public:
    EventPageScienceGrow() : IBaseUIComponent("ui/event_page_science_grow.csb") {}
    void bindController() override;

private:
    void updateRewardList();
    void showFirstOpen();
    List m_rewards{ui, "m_pPanelList"};
    int m_stage = 0;
};
