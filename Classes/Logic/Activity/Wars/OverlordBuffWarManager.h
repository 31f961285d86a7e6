#pragma once
#include "Logic/Activity/Wars/LeagueWar.h"

// The war of the leagues in which the cities give buffs.
class OverlordBuffWarManager final : public LeagueWarManager<OverlordBuffWarManager> {
public:
    OverlordBuffWarManager() : LeagueWarManager(WithBuff) {}
    static LeagueWar& getInstance(int kind);
    static LeagueWar& getBattleInstance(); // the one that is fought now
    static int getTypeOnMap();             // of the cities where the player stands; 0: no buff war
    static bool isShowGuide();             // nobody has looked at the buff on this device
    static void finishGuide();
};

inline OverlordBuffWarManager& weatherWar()
{
    return OverlordBuffWarManager::singleton();
}
