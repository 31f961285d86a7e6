#pragma once
#include "UI/Foundation/Growth/NeedRow.h"

struct LevelUpInfo;

SNeed needOfBuilding(int kind, int level); // one of that level, wherever it stands
// Of a building's next level, a free builder among them
std::vector<SNeed> needsOf(int kind, const LevelUpInfo& level);
