#pragma once
#include "Protocol/Map/WaysHome.h"

#include <vector>

// Carts are slower than all soldiers. These two go to the league's storehouse, with goods or for some.
enum { kMarchStore = 39, kMarchFetch };
inline bool isStoreCart(int kind) // on its way there, or back
{
    return isOneOf(getWayOut(kind), {kMarchStore, kMarchFetch});
}
inline bool isCart(int kind)
{
    return isStoreCart(kind) || getWayOut(kind) == kMarchTrade;
}

// The player's effects that make a march of this kind faster.
inline std::vector<int> speedEffectsOf(int kind)
{
    enum { kMarching = 1, kAfar, kAgainstInvaders = 13, kAgainstMonsters = 16 };
    if (kind < 1 || kind > 43 || isOneOf(kind, {19, 29, 30, 31, 34, 35, 37, 38, 39, 40})) return {};
    if ((kind >= 12 && kind <= 16) || (kind >= 20 && kind <= 28)) return {kMarching, kAfar};
    if (isOneOf(kind, {17, 18, 41, 43})) return {kMarching, kAgainstInvaders};
    if (isOneOf(kind, {kMarchMonster, kMarchHolyMonster})) return {kMarching, kAgainstMonsters};
    return {kMarching};
}
