#pragma once
#include "Base/NumberValue.h"
#include "Logic/Bag/ItemManager.h"

// What the player got: items and resources with their numbers, as tables and messages list them. Whatever page is
// open, it shows once; who got nothing sees nothing. Only what has a show of its own, like a wheel, isn't told here.
using GainList = std::vector<NumberValue>;

template <class Items = GainList, class Resources = GainList>
void tellGains(const Items& items, const Resources& resources = {}, bool inDialog = true)
{
    SRewards gains{.inDialog = inDialog};
    for (const auto& [id, count] : items)
        gains.rewards.push_back({SRewards::Item, int(id), int64_t(count)});
    for (const auto& [id, amount] : resources)
        gains.rewards.push_back({SRewards::Attribute, int(id), int64_t(amount)});
    if (!gains.rewards.empty()) ItemManager::singleton().rewardsCame(gains);
}

// The same for small things: they fly past, no dialog has to be closed.
template <class Items = GainList, class Resources = GainList>
void flyGains(const Items& items, const Resources& resources = {})
{
    tellGains(items, resources, false);
}
