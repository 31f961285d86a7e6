#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// A reward in one line, which RewardEffect lets fly through the screen.
class RewardCell final : public IBaseUIComponent {
public:
    RewardCell() : IBaseUIComponent("ui/task_treasure.csb") {}
    static Ref<RewardCell> createCell() { return makeCell<RewardCell>(); }
    void setInfo(const RewardInfo& reward);
    ImageView* getImageIcon() { return ui.find(Name<ImageView>("m_pImageIcon")); }
};
