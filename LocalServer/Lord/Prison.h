#pragma once
#include "LocalServer/LocalServer.h"

// His lord comes into the player's prison, if there is a bed for him.
void capture(LocalServer& server, int64_t player);
void openPrison(LocalServer& server); // all go home
