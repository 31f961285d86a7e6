#pragma once
#include "LocalServer/LocalServer.h"

// For a work that is done. The game tells of both together, and not beside the number of the power as of other changes.
void praiseWork(LocalServer& server, int64_t power, int64_t lordExp);
int32_t titleOf(LocalServer& server); // that the player's deeds have brought him
