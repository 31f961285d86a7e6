#pragma once
#include <cstdint>

// Questions about the map that menus and items ask before the player acts.
struct MapRules {
    static bool checkPlacable(int x, int y);   // nothing stands on the tile
    static bool checkBlackBlock(int x, int y); // nobody may take it
    static int64_t OpenHolyTime(int dominion);  // seconds until the holy place opens; 0: it is open, or is none
    static bool isInBuildUpAttack();
    static bool canUseShield();            // no march of his stands in its way
    static bool checkAndNoticeShieldUse(); // the same for a shield item; tells why not
};
