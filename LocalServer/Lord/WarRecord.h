#pragma once
#include "LocalServer/LocalServer.h"

// What the player's soldiers have done, as his lord's details tell. Whom they beat is an attribute, kAttrKills.
struct WarRecord {
    uint32_t won = 31, lost = 6, heldOff = 12, wallsLost = 1, fallen = 900, scouted = 9, healed = 350;

    static WarRecord ofNewPlayer() { return {0, 0, 0, 0, 0, 0, 0}; }
};
inline WarRecord& warRecordOf(LocalServer& server)
{
    return server.data<WarRecord>("WarRecord");
}
