#pragma once
#include "Engine/Widgets/FittingList.h"
#include "UI/Foundation/Rewards/RewardItems.h"

// Rewards in a window that is only as high as they need.
inline void showRewardsInWindow(Node* holder, const Rewards& rewards, SRewardLines lines)
{
    if (!holder || rewards.empty()) return;
    lines.grows = true;
    const float height = showRewards(holder, rewards, lines);
    growInWindow(*holder, height - holder->getContentSize().h);
    showRewards(holder, rewards, lines); // from its upper edge
}
