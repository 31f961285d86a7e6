#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"

// The tab of a page: its picture, its name, what can be taken there.
class EventOperationsTabCell final : public IBaseUIComponent {
public:
    EventOperationsTabCell() : IBaseUIComponent("ui/event_operations_tab_cell.csb") {}
    void show(int page);
    void setSelected(bool selected);
    void refreshTips();
    int page() const { return m_page; }

private:
    int m_page = 0;
};

// The hub of the small events, a page for each. It opens with the number of one.
class EventOperationsUI final : public UniqueDialog<EventOperationsUI, int> {
public:
    EventOperationsUI() : UniqueDialog({.layout = "ui/event_operations_v2.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& page) override;
    void switchPage(int page);

private:
    void refreshTabs();
    List m_tabs{ui, "m_pListViewTab"};
    std::vector<int> m_shown;
    std::map<int, Ref<IBaseUIComponent>> m_pages; // made when they are first chosen
    int m_current = 0;
};
