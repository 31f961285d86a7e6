#pragma once
#include "Engine/Core/Geometry.h"
#include "Logic/RunningJob.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Map/MarchMsg.h"

// A march as the server told it, and where it is by now.
struct ModelMarchInfo : SMarchSyncInfo {
    int64_t receivedMs = 0; // local time
    std::vector<SMarchArmyInfo> armies;
    std::vector<SMarchArmyInfoGroup> groups; // of a rally: one for each who takes part, the owner first
    bool isConfirmed = true;
    int server = 0; // of an own march: where it is

    float getPastTime() const; // seconds
    float getTotalTime() const;
    RunningJob job() const;
    float getShare() const; // of the way, 0 to 1
    Vec2 source() const { return {float(srcTileX), float(srcTileY)}; }
    Vec2 destination() const { return {float(destTileX), float(destTileY)}; }
    Vec2 getTile() const { return source() + (destination() - source()) * getShare(); }
    bool isGoingHome() const { return marchType >= kMarchHome; }
    bool comesFromDefence() const { return marchType == kMarchHome + 8; } // of a dominion
    int64_t targetId() const; // a player, an object or a dominion; 0: unknown
};
