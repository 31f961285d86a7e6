#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// How to play outside the city: an overview that leads to two pages.
class MainHelpUI final : public UniqueDialog<MainHelpUI> {
public:
    MainHelpUI() : UniqueDialog({.layout = "ui/main_help.csb"}) {}
    void bindController() override;
};

class MainHelpTerritory final : public UniqueDialog<MainHelpTerritory> {
public:
    MainHelpTerritory() : UniqueDialog({.layout = "ui/main_help_1.csb"}) {}
    void bindController() override;
};

class MainHelpExpedition final : public UniqueDialog<MainHelpExpedition> {
public:
    MainHelpExpedition() : UniqueDialog({.layout = "ui/main_help_2.csb"}) {}
    void bindController() override;
};
