#pragma once
#include "Logic/City/CBuildingDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"

// The castle or the lord has a new level: the rewards, and what the level opens. Levels that come meanwhile wait for
// their turn.
class CUpRewardUI final : public UniqueDialog<CUpRewardUI, SLevelReward> {
public:
    CUpRewardUI() : UniqueDialog({.layout = "ui/main_level_up_1.csb", .level = 20}) {}
    void bindController() override;
    void initData(const SLevelReward& reward) override;
    // Called when the last one is closed.
    void onClose() override;
    void setCloseCallback(std::function<void()> function) { m_closed = std::move(function); }

private:
    void showItems(bool isUnlocking);
    std::function<void()> m_closed;
};
