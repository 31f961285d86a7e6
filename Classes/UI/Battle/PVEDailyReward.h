#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// What the player's stars bring every day, and what some more would.
class PVEDailyReward final : public UniqueDialog<PVEDailyReward> {
public:
    PVEDailyReward() : UniqueDialog({.layout = "ui/pve_daily_reward.csb", .fullScreen = false}) {}
    void bindController() override;

private:
    void refreshUI();
    void updateRefreshTime();
    void showStage(int stage, const char* received, const char* shown);
};
