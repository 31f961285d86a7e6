#include "UI/Foundation/Rewards/HeldRewards.h"

#include "Base/SSTimer.h"
#include "UI/Foundation/Rewards/RewardEffect.h"

HeldRewards::~HeldRewards()
{
    if (!m_rewards.empty()) // once the page has gone
        DelayCaller::callOnce([left = take()] { RewardEffect::singleton().showNewReward(left); }, 0);
}

void HeldRewards::show()
{
    if (!m_rewards.empty()) RewardEffect::singleton().showNewReward(take());
}
