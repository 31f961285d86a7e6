#pragma once
#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <iterator>

// What a march is for. Ways home have numbers from 100 on, see WaysHome.h. "Afar" is the kingdom next door.
enum EMarchType : uint8_t {
    kMarchScout,
    kMarchGather,
    kMarchMonster,
    kMarchAttack,
    kMarchTrade,
    kMarchReinforce, // a castle of the league
    kMarchRally,     // to where a rally gathers; the next number is the rally's attack
    kMarchRallyAttack,
    kMarchDefendDominion,
    kMarchDominionRally,
    kMarchDominionRallyAttack,
    kMarchCamp,
    kMarchInvaderRally = 17,
    kMarchInvaderRallyAttack,
    kMarchScoutInvader,
    kMarchCampAfar,
    kMarchGatherAfar,
    kMarchRallyAfar = 23,
    kMarchRallyAttackAfar,
    kMarchDominionRallyAfar,
    kMarchDominionRallyAttackAfar,
    kMarchAttackAfar,
    kMarchKnights = 29,
    kMarchPutUp, // a placement
    kMarchTakeDown,
    kMarchBoss,
    kMarchDriveCamel,
    kMarchCaravan, // the camels themselves
    kMarchDefendFort = 36,
    kMarchFortRally,
    kMarchFortRallyAttack,
    kMarchAnubisRally = 41,
    kMarchHolyMonster,
    kMarchAnubisRallyAttack,
    kMarchHome = 100
};

inline bool isOneOf(int kind, std::initializer_list<int> kinds)
{
    return std::ranges::count(kinds, kind) > 0;
}
inline bool isBuildUpJoinMarch(int kind)
{
    return isOneOf(kind, {6, 9, 14, 17, 37, 107, 110, 115, 116, 118, 123, 125, 127, 135});
}
inline bool isBuildUpAttackMarch(int kind)
{
    return isOneOf(kind, {7, 10, 15, 16, 18, 24, 26, 28, 38, 43});
}
inline bool isBuildUpMarch(int kind)
{
    return isBuildUpJoinMarch(kind) || isBuildUpAttackMarch(kind);
}
inline bool isBuildUpAttackMarchWithdraw(int kind)
{
    return isOneOf(kind, {107, 110, 115, 116, 118, 123, 125, 127, 135});
}
inline bool isDominionBuildUpMarch(int kind)
{
    return isOneOf(kind, {9, 10, 26, 110, 125});
}
inline int getBuildupMarchKind(int battleKind) // of a rally
{
    constexpr int kKinds[] = {6, 9, 6, 6, 6, 17, 6, 6, 6, 23, 25, 6, 6, 37, 41};
    return battleKind >= 0 && battleKind < int(std::size(kKinds)) ? kKinds[battleKind] : 6;
}
inline int getDefenceMarchKind(int battleKind) // to whom such a rally attacks
{
    constexpr int kKinds[] = {5, 8, 5, 5, 5, 17, 5, 5, 5, 5, 8, 5, 5, 36, 41};
    return battleKind >= 0 && battleKind < int(std::size(kKinds)) ? kKinds[battleKind] : 5;
}
