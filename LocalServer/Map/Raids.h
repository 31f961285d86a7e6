#pragma once
#include "LocalServer/County.h"
#include "LocalServer/Map/Travels.h"

// An attack on a neighbour's castle. The stronger side wins, and the stronger the other one is, the more fall.
struct Raid {
    struct Side {
        int64_t soldiers = 0, wounded = 0, dead = 0;
        double strength = 0;
    };
    Side ours, theirs;
    std::vector<QueueHeroInfo> survivors; // of ours, by hero
    int64_t food = 0, sec = 0;            // that they bring; when
    bool isWon() const { return ours.strength > theirs.strength; }
};
Raid raidOf(LocalServer& server, const March& march, const County::Resident& who);

// What waits there, as scouts see it: the higher the castle, the more.
std::vector<SMarchArmyInfo> garrisonOf(const County::Resident& who);
double strengthOf(const SMarchArmyInfo& army);
inline int64_t storesOf(const County::Resident& who) // food
{
    return 1'000 * who.castle;
}
