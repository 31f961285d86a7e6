#pragma once
#include <cstdint>

// Operations of the building requests; the answer names the same one.
enum class BuildingOperation : uint8_t {
    Build = 1,
    BuildForGold,
    CancelBuilding,
    FinishBuilding,
    Remove,
    CancelRemoval,
    FinishRemoval,
    Upgrade,
    UpgradeForGold,
    CancelUpgrade,
    FinishUpgrade,
    Collect, // our choice: no other message tells the server
    SpeedUpForGold = 16,
    SpeedUpWithItems,
};
