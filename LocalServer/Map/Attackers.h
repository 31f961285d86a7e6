#pragma once
#include "LocalServer/LocalServer.h"

// Now and then a lord of another league marches against the player's castle: once a day at most, and never under a shield.
// His lookout sees them from the first step.
struct Attackers {
    int64_t who = 0, startSec = 0, endSec = 0; // of the march that is on its way; 0: none is
    uint16_t toX = 0, toY = 0;
    bool isGoingHome = false;
    int64_t times = 0;                 // that somebody has come
    int64_t booty = 0;                 // food that the last ones took
    std::map<int64_t, int64_t> fights; // when, and against whom; the last ones
    std::set<int64_t> lost;            // when
    int32_t sizePercent = 100;         // of the garrison of such a castle
    bool isKnown = false;              // the player: who has just come has a shield at first
};
inline Attackers& attackersOf(LocalServer& server)
{
    return server.data<Attackers>("Attackers");
}
void tellAttackers(LocalServer& server); // to who looks at the map
void tellTower(LocalServer& server);     // of the castle, which is out of their reach during a war
