#pragma once
#include "LocalServer/LocalServer.h"

// What events count, told by those who know it.
void countSpentGold(LocalServer& server, int64_t gold);
void countCamel(LocalServer& server, int64_t points); // that the player has led home
void countBlows(LocalServer& server, int64_t blows);  // that the giant on the map has felt
void countFood(LocalServer& server, int64_t amount);  // that his troops have gathered
void countBuilding(
    LocalServer& server, int64_t seconds); // a level that stands, by the time that it usually takes
void countForRace(LocalServer& server, int64_t points); // of the fastest builders
void countHolyFight(LocalServer& server);               // against a guardian

// The league's common tasks, as league_event_task.xml numbers them: the one that the player has taken counts.
enum class CommonTask { Food = 1, Monsters, Research, Buildings, Wood, Help, Soldiers };
void countForTask(LocalServer& server, CommonTask task, int64_t amount);
void countHarvest(LocalServer& server, int resource, int64_t amount); // from the city or the map
