#pragma once
#include "UI/Foundation/Events/ScratchCard.h"
#include "UI/Foundation/IBaseUIComponent.h"

// A scratch card: under it stands how much cheaper a pack is today.
class EventLuckyStore final : public IBaseUIComponent {
public:
    EventLuckyStore() : IBaseUIComponent("ui/event_operations_page_lucky_store.csb") {}
    void bindController() override;

private:
    void refreshUI();
    ScratchCard m_card{ui, "m_pPanelSellOff", [] { open(); }};
    static void open();
};
