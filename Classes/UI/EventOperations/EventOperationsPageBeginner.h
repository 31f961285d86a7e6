#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// The gifts of a new player's first days.
class EventOperationsPageBeginner final : public IBaseUIComponent {
public:
    EventOperationsPageBeginner() : IBaseUIComponent("ui/event_operations_page_beginner.csb") {}
    void bindController() override;

private:
    void refreshUI();
    List m_days{ui, "m_pListView"};
};
