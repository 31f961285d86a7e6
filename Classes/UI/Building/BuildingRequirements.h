#pragma once
#include "UI/Foundation/Growth/NeedRow.h"

struct LevelUpInfo;

SNeed needOfBuilding(int kind, int level);            // one of that level, wherever it stands
SNeed needOfItem(int item, int count);                // of the bag
std::vector<SNeed> needsOf(const LevelUpInfo& level); // of a building's next level, a free builder among them
