#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A row of the settings: a text and a switch.
class SwitchCell final : public IBaseUIComponent {
public:
    using Switched = std::function<void(bool on)>;
    SwitchCell() : IBaseUIComponent("ui/message_notification_cell.csb") {}
    void bindController() override;
    void show(const std::string& textId, bool on, Switched switched);
    void setClickEnable(bool enabled); // off: it can't be switched, and is grey

private:
    void showState();
    Switched m_switched;
    bool m_on = true;
};
