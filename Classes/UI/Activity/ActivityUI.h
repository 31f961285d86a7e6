#pragma once
#include "Logic/Activity/CActivityManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// An event of the list: what it is, its clock, what can be taken there.
class ActivityInfoCellUI final : public IBaseUIComponent {
public:
    ActivityInfoCellUI() : IBaseUIComponent("ui/event_info_cell.csb") {}
    void bindController() override;
    void show(const CActivityManager::Listed& event);

private:
    void showTime();
    void showHelp() const;
    CActivityManager::Listed m_event;
};

// The list of the timed events: those that run or begin soon, and those that come later.
class ActivityUI final : public UniqueDialog<ActivityUI> {
public:
    ActivityUI() : UniqueDialog({.layout = "ui/event_info.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { m_tabs.choose(0); }
    void initData(const NoData&) override;

private:
    void updateListView();
    void updateWeeklyTips();
    List m_events{ui, "m_pListView_Info"};
    Tabs m_tabs{
        ui,
        {{"m_pTabButton_1", "m_pTextItemTitle1", "m_pImageTabBtn_1", ""},
         {"m_pTabButton_2", "m_pTextItemTitle2", "m_pImageTabBtn_2", ""}},
        [this](int) { updateListView(); }};
};
