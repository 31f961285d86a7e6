#pragma once
#include "LocalServer/LocalServer.h"
#include "Protocol/Map/MarchElements.h"
#include "Protocol/Map/PveElements.h"

// What the campaign and the boss of the kingdom share: battles that the player's device fights.

// The heroes whom he leads into one, each with the player's best soldiers of his kind.
std::vector<PVEHeroArmyInfo> enlist(const std::vector<QueueHeroInfo>& heroes);
bool& isBattleReported(LocalServer& server); // the last one: who comes back needn't go on with it
