#pragma once
#include "LocalServer/LocalServer.h"

// Whose castle was beaten comes into the player's prison, if there is a bed for him. He no longer holds the player's lord.
void capture(LocalServer& server, int64_t player);
std::string captorOf(LocalServer& server, int64_t player); // as "ABC,Lord"; empty: he is free
void openPrison(LocalServer& server);                      // all go home
int bonusOfGuests(LocalServer& server);                    // to attacks, in hundredths of a percent
