#pragma once
#include "LocalServer/LocalServer.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/Map/MarchElements.h"

#include <set>

// The player's soldiers at home.
struct Soldiers {
    std::map<int32_t, int64_t> own = {{1002, 1200}, {2002, 600}, {4003, 900}, {8001, 150}}; // by soldier
    std::map<int32_t, SoldierProduceInfo> training; // by type, like the rest
    std::map<int32_t, int32_t> injured = {{1, 60}}, healing;
    int64_t healEndSec = 0;
    int64_t trained = 0;             // ever
    std::map<int32_t, int64_t> away; // on marches and patrols
    int64_t lastMealSec = 0;

    static Soldiers ofNewPlayer() { return {.own = {{1001, 60}, {4001, 170}}, .injured = {}}; }
};
// All of a type are alike: the best that its barracks train.
int32_t soldierOf(LocalServer& server, int32_t armyType);
// The player's heroes as they are now.
std::vector<SMarchArmyInfo> armiesOf(LocalServer& server, const std::vector<QueueHeroInfo>& troops);
int64_t powerOf(LocalServer& server, const std::vector<QueueHeroInfo>& troops); // as his screens count it
void tellSoldiers(LocalServer& server);
void raiseSoldiers(LocalServer& server);                           // they rise with their barracks
void muster(LocalServer& server, int32_t armyType, int64_t count); // they come home; below 0: they leave
// Of those who fell: how many the hospitals save, as far as they have beds. The others are dead.
int64_t bringFallen(LocalServer& server, int32_t armyType, int64_t count);
// Of those who fell at their own wall the hospitals take all whom they have beds for.
struct Fallen {
    int64_t wounded = 0, dead = 0;
};
Fallen carryHome(LocalServer& server, int32_t armyType, int64_t count);
std::vector<SMarchArmyInfo> garrisonAtHome(
    LocalServer& server); // his team on the wall, then who follows no hero
void countDead(LocalServer& server, int32_t soldier, int64_t count); // the county makes up for them
int64_t bedsOf(LocalServer& server);                                 // in all hospitals
int64_t largestArmy(LocalServer& server);                            // that one march takes
void joinAsAward(LocalServer& server, int32_t hero); // for a beaten monster; pieces, if he is there
bool hasHero(LocalServer& server, int32_t hero);
void teach(LocalServer& server, int32_t hero, int64_t experience); // as far as the hall of heroes allows
// For gold, until heroes with so much room for each type of army are full, as `others` may be already; he is told.
void hire(
    LocalServer& server, const std::map<int32_t, int64_t>& room,
    const std::map<int32_t, std::multiset<int64_t>>& others);
