#pragma once
#include "Protocol/Elements.h"

#include <vector>

// What buildings and heroes bring at each level.
const std::vector<int>* buffsOf(int kind, int level);          // effects; null: there is no such level
std::vector<NumberValue> getSpecHeroSkill(int hero, int star); // skills and their levels
