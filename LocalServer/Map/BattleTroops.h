#pragma once
#include "LocalServer/LocalServer.h"
#include "Protocol/Map/MarchElements.h"
#include "Protocol/Map/PveElements.h"

// What the campaign and the boss of the kingdom share: battles that the player's device fights.

// His heroes as they are now, each with the soldiers that he leads into one.
std::vector<PVEHeroArmyInfo> enlist(LocalServer& server, const std::vector<QueueHeroInfo>& heroes);
bool& isBattleReported(LocalServer& server); // the last one: who comes back needn't go on with it
