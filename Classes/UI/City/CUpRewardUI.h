#pragma once
#include "Logic/City/CBuildingDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"

// The castle or the lord has a new level: the rewards, and what the level opens.
class CUpRewardUI final : public UniqueDialog<CUpRewardUI, SLevelReward> {
public:
    CUpRewardUI() : UniqueDialog({.layout = "ui/main_level_up_1.csb", .level = 20}) {}
    void bindController() override;
    void initData(const SLevelReward& reward) override;

private:
    void flyRewards();
    void showItems();
};
