#pragma once
#include "LocalServer/LocalServer.h"

// What events count, told by those who know it.
void countSpentGold(LocalServer& server, int64_t gold);
void countCamel(LocalServer& server, int64_t points); // that the player has led home
void countBuilding(LocalServer& server);              // that has risen by a level
void countHolyFight(LocalServer& server);             // against a guardian
