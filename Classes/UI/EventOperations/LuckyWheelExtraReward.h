#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The boxes that many spins of a wheel open. It opens with the wheel.
class LuckyWheelExtraReward final : public UniqueDialog<LuckyWheelExtraReward, int> {
public:
    LuckyWheelExtraReward()
        : UniqueDialog({.layout = "ui/event_operations_page_luckywheel_rewardextra.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const int& wheel) override;

private:
    List m_boxes{ui, "m_pListViewAll"};
};
