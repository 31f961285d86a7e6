#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A resource or another attribute as a reward, wherever rewards are listed.
class TaskTipAttributeCell final : public CellTemplate {
public:
    TaskTipAttributeCell() : CellTemplate("ui/tasktip_attribute_cell.csb") {}
    void setRewardInfo(int attribute, int64_t count); // a count below 1 does not show
    struct SReward {
        int attribute = 0;
        int64_t count = 0;
    };
    const SReward& getAttrInfo() const { return m_reward; }

private:
    SReward m_reward;
};
