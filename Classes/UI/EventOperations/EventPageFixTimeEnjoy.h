#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// The day's meals: which one is on the table, and when the next one comes.
class EventPageFixTimeEnjoy final : public IBaseUIComponent {
public:
    EventPageFixTimeEnjoy() : IBaseUIComponent("ui/event_operations_page_fixTimeEnjoy.csb") {}
    void bindController() override;

private:
    void refreshUI();
    void showMeal(int meal);
    void showPot(const std::string& animation); // it waits, is ready or is served
    std::string m_pot;
};
