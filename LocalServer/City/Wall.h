#pragma once
#include "LocalServer/LocalServer.h"

// What protects the player's castle beside his soldiers.
double wallOf(LocalServer& server); // from 0, nothing stands, to 1, when it is whole
bool isWallOnFire(LocalServer& server);
void setWallOnFire(LocalServer& server); // after it has been taken; once nothing stands, the castle moves

struct SprungTrap {
    int32_t id = 0, broken = 0, left = 0;
    int64_t caught = 0; // attackers
};
std::vector<SprungTrap> springTraps(LocalServer& server, int64_t attackers); // half of those that snap break
