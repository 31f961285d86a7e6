#pragma once
#include "LocalServer/LocalServer.h"

// What events count, told by those who know it.
void countSpentGold(LocalServer& server, int64_t gold);
void countCamel(LocalServer& server, int64_t points); // that the player has led home
void countFood(LocalServer& server, int64_t amount);  // that his troops have gathered
void countBuilding(
    LocalServer& server, int64_t seconds); // a level that stands, by the time that it usually takes
void countForRace(LocalServer& server, int64_t points); // of the fastest builders
// For the races of the list, by what their pages name: food, seconds of building, soldiers, seconds of study, victories.
enum class Deed { Gather = 1, Build, Train, Study, BeatInvader };
void countDeed(LocalServer& server, Deed deed, int64_t amount);
void countHolyFight(LocalServer& server);               // against a guardian
