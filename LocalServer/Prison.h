#pragma once
#include "LocalServer/LocalServer.h"

void capture(LocalServer& server, int64_t player); // his lord comes into the player's prison, unless he is there
