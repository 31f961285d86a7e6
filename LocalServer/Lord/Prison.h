#pragma once
#include "LocalServer/County.h"

// Whose castle was beaten comes into the player's prison, if there is a bed for him. He no longer holds the player's lord.
void capture(LocalServer& server, int64_t player);
std::string captorOf(LocalServer& server, int64_t player); // as "ABC,Lord"; empty: he is free
// The player's own lord goes to whom has taken his castle, if he is great enough, and pays him a share of his harvests.
void loseLord(LocalServer& server, const County::Resident& captor);
int64_t afterTax(LocalServer& server, int64_t harvest);
void loseGuests(LocalServer& server, const County::Resident& attacker); // to him
void letGuestEscape(
    LocalServer& server, const County::Resident& attacker); // to him, through a wall full of holes
void openPrison(LocalServer& server);                       // all go home
int bonusOfGuests(LocalServer& server);                     // to attacks, in hundredths of a percent
