#include "UI/Foundation/Rewards/HeldRewards.h"

#include "Logic/Bag/GainTips.h"
#include "UI/Foundation/Rewards/TellReward.h"

void needNoTip(const Rewards& rewards, int sign)
{
    for (const RewardInfo& reward : rewards)
        if (reward.type == RewardInfo::Item) GainTips::singleton().areShown(reward.id, sign * reward.count);
}

HeldRewards::~HeldRewards()
{
    if (!m_rewards.empty()) // once the page has gone
        DelayCaller::callOnce([left = take()] { tellReward(left); }, 0);
}

void HeldRewards::hold(const Rewards& rewards)
{
    m_rewards.insert(m_rewards.end(), rewards.begin(), rewards.end());
    needNoTip(rewards);
}

Rewards HeldRewards::take()
{
    needNoTip(m_rewards, -1);
    return std::exchange(m_rewards, {});
}

void HeldRewards::show()
{
    if (!m_rewards.empty()) tellReward(take());
}
