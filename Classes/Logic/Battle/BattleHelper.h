#pragma once
#include "Engine/Core/Geometry.h"

#include <cstdint>
#include <string>

// Small rules that all of the battle shares. Kinds of strategies: 201 and 301 strike a place, 321 lays a trap, 401 builds.
constexpr int kBossSoldierType = 64, kTrapClass = 32, kTowerClass = 16, kTrapStrategy = 321;
constexpr bool IsValidEBattleSoldierType(int type)
{
    return type >= 1 && type <= kBossSoldierType;
}
constexpr bool IsTargetAcceptSoldierTyp(int target, int soldier)
{
    return target == 0 || target == soldier;
}
constexpr bool IsValidEBattleTrapType(int type)
{
    return type >= 321 && type <= 323;
}
constexpr bool IsMiceBuilding(int kind)
{
    return kind == 401;
}
constexpr bool IsMiceSkill(int kind)
{
    return kind == 201 || kind == 301;
}
constexpr bool IsMiceTrap(int kind)
{
    return kind == kTrapStrategy;
}
constexpr bool IsValidEBattleMiceType(int kind)
{
    return IsMiceBuilding(kind) || IsMiceSkill(kind) || IsMiceTrap(kind);
}
constexpr int EBattleMiceType_to_E_NMapObj(int kind) // the kind of object on the map; 0: none
{
    return IsMiceTrap(kind) ? 21 : IsMiceBuilding(kind) ? 18 : 0;
}

float CalculatePercent(float value, float total); // of nothing it is all; never below 0.01
// Who still lives never shows less than 0.1.
float getLeftHpPercent(int64_t amount, int64_t maximum);
std::string GetArmyTypeIcon(int armyType); // "": there is none
