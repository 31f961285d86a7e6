#pragma once
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The tab of a page: its picture, what can be taken there, and its name, which takes turns with the time that is left.
class EventOperationsTabCell final : public IBaseUIComponent {
public:
    EventOperationsTabCell() : IBaseUIComponent("ui/event_operations_tab_cell.csb") {}
    void show(int page);
    void setSelected(bool selected);
    void refresh();
    int page() const { return m_page; }

private:
    void refreshClock();
    int m_page = 0;
};

// The hub of the small events, a page for each. It opens with the number of one.
class EventOperationsUI final : public UniqueDialog<EventOperationsUI, int> {
public:
    EventOperationsUI() : UniqueDialog({.layout = "ui/event_operations_v2.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& page) override;
    void onClose() override;
    void switchPage(int page);
    int getPage() const { return m_page.number(); }

private:
    void refreshTabs(int changed = 0);
    void showTab();       // of the open page, wherever the list stands
    int getUsual() const; // where nobody asks for another one
    EventOperationsTabCell* findTab(int page);
    List m_tabs{ui, "m_pListViewTab"};
    std::vector<int> m_shown; // in the order of the tabs, which stays while the same ones are shown
    ChosenPage m_page{ui};
};
