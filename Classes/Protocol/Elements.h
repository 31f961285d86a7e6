#pragma once
#include "Base/NumberValue.h"
#include "Protocol/Message.h"

// Elements that messages of many features carry

struct SServerInfo { // one server of the server list
    uint32_t serverId = 0;
    uint8_t viewLocked = 0, bannerId = 0; // locked: its map cannot be looked at
    std::string serverName, kingName;
    int64_t openTime = 0;
};
struct ServerOnlineInfo {
    uint32_t serverId = 0, onlineNum = 0;
};
