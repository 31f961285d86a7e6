#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A day of the month: its gift, and whether it is signed.
class CDailyCell final : public IBaseUIComponent {
public:
    CDailyCell() : IBaseUIComponent("ui/month_sign_cell.csb") {}
    void show(const struct SignConfigInfo& day);
};

// Five days side by side, from this one on.
class CDailyListCell final : public IBaseUIComponent {
public:
    static constexpr int s_numOfCells = 5;
    CDailyListCell() : IBaseUIComponent("ui/month_sign_list.csb") {}
    void show(int firstDay);
};

// The month: a gift for each day that is signed, and a way to catch up on a missed one.
class EventOperationsPageSign final : public IBaseUIComponent {
public:
    EventOperationsPageSign() : IBaseUIComponent("ui/event_operations_page_sign.csb") {}
    void bindController() override;

private:
    void refreshUI();
    void stamp(int day); // he has just signed it
    void onClickAppend();
    List m_days{ui, "m_pListViewMonthSign"};
};

// The same in a window, which greets the player as long as he hasn't signed.
class CDailyMainUI final : public UniqueDialog<CDailyMainUI> {
public:
    CDailyMainUI() : UniqueDialog({.layout = "ui/month_sign.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle"); }
    void initControls() override;
    void onClose() override;
};
