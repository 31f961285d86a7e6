#pragma once
#include "Config/Building.h"
#include "LocalServer/LocalServer.h"
#include "Protocol/City/BuildingMsg.h"

// The player's buildings, for all who answer for them.
struct Building {
    int16_t kind = 0, level = 1;
    int8_t state = 0;
    int64_t endSec = 0, collectedSec = 0;
    int8_t areaState = 0; // of a hold
};
struct City {
    std::map<int16_t, Building> buildings; // by position
    int8_t openAreas = 1;
    int64_t hireEndSec = 0;              // of the second builder; 0: he has his first day still before him
    std::array<int16_t, 2> workPlaces{}; // of the builders; 0: idle
};
// Attributes that grow with all that is built, learnt and trained.

int levelOfScience(LocalServer& server, int science);
bool hasShield(LocalServer& server);        // nobody may attack it
std::string skinOnMap(LocalServer& server); // its number, one for the server, its end; empty: it wears none
void takeOffLentSkin(LocalServer& server);  // if its time is over, or the post that it belongs to
int levelsOfSciences(LocalServer& server);  // of all together
int researchesOf(LocalServer& server);      // that have a level
int64_t powerOfSciences(LocalServer& server);
bool hasSkin(LocalServer& server, int32_t skin);
City& cityOf(LocalServer& server); // a new player's has its first buildings

inline int levelOf(const City& city, int kind) // the highest; 0: there is none
{
    int level = 0;
    for (const auto& [position, building] : city.buildings)
        if (building.kind == kind && building.state != 1) level = std::max<int>(level, building.level);
    return level;
}

inline int countOf(const City& city, int kind)
{
    return int(std::ranges::count_if(city.buildings, [=](const auto& each) {
        return each.second.kind == kind && each.second.state != 1;
    }));
}

inline int castleOf(LocalServer& server)
{
    return levelOf(cityOf(server), 1);
}

int heroesInOwnRally(LocalServer& server); // that the war hall lets join

int64_t produced(
    LocalServer& server, int what, double usual);       // by fields and holds, with the player's effects
int32_t stored(LocalServer& server, const Building& b); // in a field, since the last time

inline MSG_BUILDING_INFO tell(LocalServer& server, int16_t position, const Building& b)
{
    return {
        .position = position,
        .kind = b.kind,
        .level = b.level,
        .storedAmount = stored(server, b),
        .outputStartTime = b.collectedSec,
        .secondsLeft = b.state ? int32_t(std::max<int64_t>(0, b.endSec - server.now())) : 0,
        .state = b.state,
        .areaState = b.areaState};
}

void villageWon(LocalServer& server, int village); // a hold, or what happened there
