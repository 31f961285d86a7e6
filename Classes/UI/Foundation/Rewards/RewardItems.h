#pragma once
#include "UI/Foundation/Controls.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

template <class Items> // of a table or a message: an id and how many
Rewards toRewards(const Items& items)
{
    Rewards rewards;
    for (const auto& [id, count] : items)
        rewards.push_back({RewardInfo::Item, int(id), int64_t(count)});
    return rewards;
}
template <class Items, class Resources>
Rewards toRewards(const Items& items, const Resources& resources)
{
    Rewards rewards = toRewards(items);
    for (const auto& [id, amount] : resources)
        rewards.push_back({RewardInfo::Attribute, int(id), int64_t(amount)});
    return rewards;
}

// The picture of a reward, whatever it is, with its count if it has one. A tap tells what an item is. Null: its layout
// can't be read.
Ref<Widget> makeRewardItem(const RewardInfo& reward);

// The count in the corner of a picture, readable where the picture is scaled down.
TextInfo countOfReward(int64_t count);

// Rewards side by side, in as many lines as they need, in place of what the node held. Returns their height. Where there is
// no room for so many lines, they are smaller.
struct SRewardLines {
    float side = 96, gap = 10;
    int perLine = 5;
    bool centred = false;
    bool grows = false; // whoever shows them makes room for all lines
};
float showRewards(Node* holder, const Rewards& rewards, const SRewardLines& lines = {});

// One in each slot of a layout, "m_pItem%d" from `first` on; slots without a reward are hidden.
void showInSlots(Controls& ui, const char* slots, int count, const Rewards& rewards, int first = 1);
