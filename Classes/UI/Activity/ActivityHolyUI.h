#pragma once
#include "Engine/Widgets/RadialProgress.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// The player's score or his league's, with its boxes.
class ActivityHolyDetailCell final : public IBaseUIComponent {
public:
    ActivityHolyDetailCell() : IBaseUIComponent("ui/event_holy_cell.csb") {}
    void show(int score);

private:
    StepBar m_steps{ui, "m_pLoadingBarBar", "m_pPanelBox"};
};

// The fight for the holy places. It opens with the event's number.
class ActivityHolyUI final : public UniqueDialog<ActivityHolyUI, unsigned> {
public:
    ActivityHolyUI() : UniqueDialog({.layout = "ui/event_holy.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void initData(const unsigned& event) override;

private:
    void refresh();
    void updateKingdomProgress();
    List m_page{ui, "m_pListViewPerson"};
    Ref<RadialProgress> m_gauge; // of the kingdom's score
    Tabs m_tabs{
        ui,
        {{"m_pButtonPerson", "m_pTextAct_title_1", "m_pCheckBox_1", ""},
         {"m_pButtonLeague", "m_pTextAct_title_2", "m_pCheckBox_2", ""}},
        [this](int) { refresh(); }};
};

// What the kingdom's score brings.
class ActivityHolyRewardUI final : public UniqueDialog<ActivityHolyRewardUI> {
public:
    ActivityHolyRewardUI() : UniqueDialog({.layout = "ui/event_holy_reward.csb", .fullScreen = false}) {}
    void bindController() override;
    void initControls() override { refreshUI(); }

private:
    void refreshUI();
    List m_rewards{ui, "m_pListView"};
};
