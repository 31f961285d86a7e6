#pragma once
#include "LocalServer/LocalServer.h"

// The battle map of the leagues' war, on which the player's castle may stand.
bool tellBattlefield(LocalServer& server);               // what stands there; false: he is at home
void takeCity(LocalServer& server, int city);            // of the battle map; others are left alone
void countWarFight(LocalServer& server, int64_t beaten); // won against so many; at home it is worth nothing
// The same for the war for the emperor's crown, which can be watched from home, too.
bool tellEmperorMap(LocalServer& server, uint32_t viewed);
bool takeEmperorsCity(LocalServer& server, int city);        // false: it stands elsewhere
bool isEmperor(LocalServer& server);                         // the player
uint32_t courtOfficeOf(LocalServer& server, int64_t player); // the emperor's is 1; 0: none
void crownEmperor(LocalServer& server, int64_t player);
