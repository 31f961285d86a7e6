#pragma once
#include "Engine/Core/Geometry.h"

// Questions about the map that menus and items ask before the player acts.
struct MapRules {
    static bool checkPlacable(int x, int y);   // nothing stands on the tile
    static bool checkBlackBlock(int x, int y); // nobody may take it
    static bool isInBuildUpAttack();
    static bool canUseShield();            // no march of his stands in its way
    static bool checkAndNoticeShieldUse(); // the same for a shield item; tells why not
};
