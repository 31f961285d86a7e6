#pragma once
#include "Protocol/Map/MarchKinds.h"

// The ways home are numbered from 100 on, one for each of these kinds in their order. The others come home as one of them.
inline constexpr int kWaysOut[] = {0,  1,  2,  3,  4,  5,  6,  7,  8,  9,  10, 11, 12,
                                   13, 14, 15, 16, 17, 18, 20, 21, 22, 23, 24, 25, 26,
                                   27, 28, 29, 30, 31, 32, 33, 36, 37, 38, 39, 40, 42};

inline int getWayOut(int kind) // of a way home; any other is one itself
{
    const int way = kind - kMarchHome;
    return way < 0 ? kind : way < int(std::size(kWaysOut)) ? kWaysOut[way] : way;
}
inline int getWayHome(int kind)
{
    const int alike = kind == kMarchScoutInvader ? int(kMarchScout)
        : kind == kMarchAnubisRally              ? int(kMarchInvaderRally)
        : kind == kMarchAnubisRallyAttack        ? int(kMarchInvaderRallyAttack)
                                                 : kind;
    return kMarchHome + int(std::ranges::find(kWaysOut, alike) - std::begin(kWaysOut));
}
