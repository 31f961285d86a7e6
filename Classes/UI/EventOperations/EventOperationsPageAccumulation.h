#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/List.h"

// Boxes for what was bought or spent.
class EventOperationsPageAccumulation final : public IBaseUIComponent {
public:
    explicit EventOperationsPageAccumulation(int type)
        : IBaseUIComponent("ui/event_operations_page_accumulation_recharge.csb"),
          m_type(type)
    {
    }
    void bindController() override;

private:
    void refreshUI();
    const int m_type;
    List m_boxes{ui, "m_pListView"};
};
