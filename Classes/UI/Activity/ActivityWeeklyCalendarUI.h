#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// An event of the week: a bar over its days.
class ActivityWeeklyCalendarItem final : public IBaseUIComponent {
public:
    ActivityWeeklyCalendarItem() : IBaseUIComponent("ui/weekly_calendar_item.csb") {}
    void bindController() override;
    void show(int event, int row);

private:
    int m_event = 0;
};

// Which events run in this week, Sunday to Saturday in UTC.
class ActivityWeeklyCalendarUI final : public UniqueDialog<ActivityWeeklyCalendarUI> {
public:
    ActivityWeeklyCalendarUI() : UniqueDialog({.layout = "ui/weekly_calendar_main.csb", .directClose = true})
    {
    }
    void bindController() override;

private:
    void updateDays();
    void updateOpenActivity();
    List m_events{ui, "m_pListActivity"};
};

// One of them: what it is about, and the way to its page. It opens with its row of the calendar.
class WeeklyCalendarActivityDetailUI final : public UniqueDialog<WeeklyCalendarActivityDetailUI, int> {
public:
    WeeklyCalendarActivityDetailUI()
        : UniqueDialog({.layout = "ui/weekly_calendar_detail.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const int& row) override;

private:
    void jumpToActivity();
};
