#pragma once
#include "Logic/Activity/Wars/LeagueWar.h"

// The war of the leagues without a buff.
class COverlordActivityManager final : public LeagueWarManager<COverlordActivityManager> {
public:
    COverlordActivityManager() : LeagueWarManager(Plain) {}
};
