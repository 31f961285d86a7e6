#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// What the web tells of an event. It opens with the page's address.
class ActivityMobileDetailCell final : public UniqueDialog<ActivityMobileDetailCell, std::string> {
public:
    ActivityMobileDetailCell() : UniqueDialog({.layout = "ui/event_operative.csb", .fullScreen = false}) {}
    void bindController() override;
    void onClose() override { ui.hide("m_pPanelAll"); } // the device's view goes at once
};
