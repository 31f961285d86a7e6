/*
 * Works out percentages with a lower bound, so that a small rest doesn't look like nothing, and
 * finds the pictures of army types.
 */
#include "Logic/Battle/BattleHelper.h"

#include <algorithm>
#include <cmath>

float CalculatePercent(float value, float total)
{
    if (std::abs(total) < 0.000001f || value >= total) return 100;
    return std::max(0.01f, value * 100 / total);
}

float getLeftHpPercent(int64_t amount, int64_t maximum)
{
    if (maximum <= 0 || amount <= 0) return 0;
    // 1 of 10000 would be 0.01 and is raised to 0.1.
    return std::max(0.1f, float(double(amount) * 100 / double(maximum)));
}

std::string GetArmyTypeIcon(int armyType)
{
    const bool known = armyType == 1 || armyType == 2 || armyType == 4 || armyType == 8 || armyType == 16;
    return known ? "pmrt_new/ui3/battle/battle_army_" + std::to_string(armyType) + ".png" : "";
}
