#pragma once
#include "UI/Foundation/IUniqueDialog.h"

struct PackageTriggerTip {
    std::string icon, title; // as the player reads it
};

// A gift pack that something in the game has brought. The game goes on below; after a moment the picture flies to the
// button where the pack waits.
class CPackageTriggerTip final : public UniqueDialog<CPackageTriggerTip, PackageTriggerTip> {
public:
    CPackageTriggerTip() : UniqueDialog(overlay("ui/package_trigger_tip.csb", 40)) {}
    void initData(const PackageTriggerTip& tip) override;

private:
    void flyToMainUI();
};
