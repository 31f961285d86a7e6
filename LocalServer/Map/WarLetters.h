#pragma once
#include "LocalServer/LocalServer.h"

struct March;

// What the player reads after his scouts and troops have been at a castle or dominion.
int64_t foodOfScout(const LocalServer& server, int64_t target); // that he takes along
void reportScouting(LocalServer& server, const March& march);
void reportVictory(LocalServer& server, const March& march, int64_t food); // that was carried home
