#pragma once
#include "LocalServer/LocalServer.h"

// his lord comes into the player's prison, unless he is there
void capture(LocalServer& server, int64_t player);
void openPrison(LocalServer& server); // all go home
