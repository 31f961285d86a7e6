#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// The palace: two heroes who send the lord to his tasks.
class CPalaceUI final : public UniqueDialog<CPalaceUI> {
public:
    CPalaceUI() : UniqueDialog({.layout = "ui/palace.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
};
