#pragma once
#include <cstdint>

// Who on the map belongs to the player's league.
struct MapFriends {
    static bool isInLeague();
    static bool isOwnLeague(int64_t league);
    static bool isMember(int64_t player);
    static bool ownsDominion(int id);
    static bool ownsBuildingAt(int x, int y);
    static bool isLeader();
    static bool mayBuild();  // for his league
    static bool isOfficer(); // his rank leads the league's wars
    // of the league's rules; a refusal is told if asked for
    static bool mayRally(int kind, int64_t target, bool tells);
};
