#pragma once
#include "LocalServer/LocalServer.h"
#include "Protocol/MapMsg.h"

// What stands and moves around the player whatever he does.
void tellOtherKingdom(LocalServer& server, uint32_t viewed);
void tellResidents(LocalServer& server);
void tellNeighbour(LocalServer& server);
void tellVisitors(LocalServer& server);
void tellDominions(LocalServer& server);
void tellOccupation(LocalServer& server); // of the dominions
void findOnMap(LocalServer& server, const CMSG_REQUEST_MONSTER_POS& request);
