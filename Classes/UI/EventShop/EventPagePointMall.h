#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// A stall that sells for reward points while its event runs.
class EventPagePointMall final : public IBaseUIComponent {
public:
    EventPagePointMall() : IBaseUIComponent("ui/event_operations_page_point_mall.csb") {}
    void bindController() override;

private:
    void refreshUI();
    List m_shelves{ui, "m_pListViewItem"};
};
