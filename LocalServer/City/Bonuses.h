#pragma once
#include "LocalServer/LocalServer.h"

// Bonuses that run for a while, by their buffs.
void beginBonus(LocalServer& server, int32_t buff, int32_t count = 1); // so many times as long
int64_t endOfBonus(LocalServer& server, int32_t buff);                 // 0: it does not run
void endShield(LocalServer& server);                                   // he breaks the peace himself
