#pragma once
#include "UI/MainUI/Hud.h"

// Lies over the city while the player moves buildings: he keeps the new order, or all go back.
class CCityEditUI final : public UniqueDialog<CCityEditUI> {
public:
    CCityEditUI() : UniqueDialog(hud("ui/city_edit.csb", 4)) {}
    void bindController() override;
    void initControls() override;
    void onClose() override;
    void onKeyBackImplement() override;
};
