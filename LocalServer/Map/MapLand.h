#pragma once
#include "LocalServer/LocalServer.h"
#include "Protocol/Map/MapMsg.h"

// What stands and moves around the player whatever he does.
void tellOtherKingdom(LocalServer& server, uint32_t viewed);
void tellResidents(LocalServer& server);
void tellNeighbour(LocalServer& server);
void tellVisitors(LocalServer& server, const struct Travels& own);
void tellCannons(LocalServer& server); // they shoot at the king
void tellDominions(LocalServer& server);
void tellTrend(LocalServer& server);      // the battles for dominions
void tellOccupation(LocalServer& server); // of the dominions
void findOnMap(LocalServer& server, const CMSG_REQUEST_MONSTER_POS& request);
