#pragma once
#include "LocalServer/League/Empire.h"

// The Sour Grapes are on their way to the fort of the player's league.
struct FortSiege {
    int64_t fort = 0, gatheredSec = 0, arriveSec = 0;
    static constexpr int kLords = 4; // each as strong as the baron
};
FortSiege& siegeOfFort(LocalServer& server);
const LeagueFort* besiegedFort(LocalServer& server); // null: nobody comes
