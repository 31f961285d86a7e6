#pragma once
#include "LocalServer/Map/Defence.h"

// What the player reads after his scouts and troops have been at a castle or dominion.
int64_t foodOfScout(LocalServer& server, int64_t target); // that he takes along
void reportScouting(LocalServer& server, const March& march);
void reportDefence(LocalServer& server, const County::Resident& attacker, const Defence& fight);
void reportRaid(LocalServer& server, const March& march, const County::Resident& who, const Raid& raid);
void reportSiege(
    LocalServer& server, const March& march, const Raid& raid); // of a dominion, of invaders or a guardian
