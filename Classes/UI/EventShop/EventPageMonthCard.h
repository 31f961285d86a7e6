#pragma once
#include "Logic/Store/MonthCardManager.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// A month card like a ticket: what it brings today, what it costs or how long it still runs.
class CMonthCardCell final : public IBaseUIComponent {
public:
    CMonthCardCell() : IBaseUIComponent("ui/event_page_monthcard_cell.csb") {}
    void show(int card);
};

// Cards that are on sale or run. Small ones pay a single thing and have a page of their own.
class EventPageMonthCard final : public IBaseUIComponent {
public:
    explicit EventPageMonthCard(MonthCardManager::Page page)
        : IBaseUIComponent("ui/event_page_monthcard.csb"),
          m_page(page)
    {
    }
    void bindController() override;

private:
    void initList();
    const MonthCardManager::Page m_page;
    List m_cards{ui, "m_pListView"};
};

// The large card: its gold, its daily rewards, and the effects that it has while it runs.
class EventPageMonthGift final : public IBaseUIComponent {
public:
    EventPageMonthGift() : IBaseUIComponent("ui/event_operations_page_monthgift.csb") {}
    void bindController() override;

private:
    void refreshUI();
    List m_effects{ui, "m_pListView"};
};

void buyMonthCard(int card); // not while the one that he has runs for long
