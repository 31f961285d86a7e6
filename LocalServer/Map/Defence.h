#pragma once
#include "LocalServer/City/Wall.h"
#include "LocalServer/Map/Raids.h"

// A fight at the player's castle: his team on the wall, all who are at home, guests and traps against who has come.
struct Defence {
    Raid raid; // the player's troops are "ours"
    std::vector<SprungTrap> traps;
    bool isHeld() const { return raid.isWon(); }
};
double mostDefenders(LocalServer& server); // the strength that it could have, if all were at home
// The fallen lie in the hospitals. For want of beds some die, but never more than the county makes up for.
Defence defendCastle(LocalServer& server, const std::vector<SMarchArmyInfo>& attackers);
