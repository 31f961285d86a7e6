#include "UI/Foundation/Rewards/TaskTipAttributeCell.h"

#include "Config/Client.h"
#include "UI/Foundation/Rewards/RewardItems.h"

void TaskTipAttributeCell::setRewardInfo(int attribute, int64_t count)
{
    m_reward = {attribute, count};
    if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(attribute))
        ui.image("m_pImageIcon", icon->Icon);
    ui.show("Image_2", count > 0);
    ui.show("m_pTextItemmun", count > 0);
    ui.text("m_pTextItemmun", countOfReward(count));
}
