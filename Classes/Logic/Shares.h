#pragma once
#include "Base/Rate.h"
#include "Logic/PlayerUser.h"

// An amount with what the player's effects add to it.
inline int64_t withEffects(int64_t amount, std::initializer_list<int> effects)
{
    double rate = 1;
    for (const int effect : effects)
        rate += GetMainPlayer()->getEffectValue(effect) / 10'000.;
    return atRate(amount, rate);
}

// Of a field that brings this resource: what it grows, and what it has room for.
inline int64_t withHarvestEffects(int64_t amount, int resource)
{
    constexpr int kAll = 150; // those of each resource follow it
    if (resource < kAttrFood || resource > kAttrSilver) return withEffects(amount, {kAll});
    return withEffects(amount, {kAll, kAll + resource - kAttrFood + 1});
}
