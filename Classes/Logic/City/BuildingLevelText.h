#pragma once
#include "Config/Text.h"
#include "Logic/City/CMainCityBuilding.h"

// A building's level as players read it: those above the usual ones are stars.
inline std::string getBuildingLvString(int level)
{
    return level > kHonourLevel ? tr("build_lv_star_text", level - kHonourLevel) : std::to_string(level);
}
