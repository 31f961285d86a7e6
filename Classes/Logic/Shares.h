#pragma once
#include "Logic/PlayerUser.h"

// An amount with what the player's effects add to it, in whole numbers as the server counts: 5% more than 7,000 would be
// 7,349 in a float.
inline int64_t withEffects(int64_t amount, std::initializer_list<int> effects)
{
    int64_t share = 10'000;
    for (const int effect : effects)
        share += GetMainPlayer()->getEffectValue(effect);
    return amount * share / 10'000;
}

// Of a field that brings this resource: what it grows, and what it has room for.
inline int64_t withHarvestEffects(int64_t amount, int resource)
{
    constexpr int kAll = 150; // those of each resource follow it
    if (resource < kAttrFood || resource > kAttrSilver) return withEffects(amount, {kAll});
    return withEffects(amount, {kAll, kAll + resource - kAttrFood + 1});
}
