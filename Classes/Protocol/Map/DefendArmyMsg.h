#pragma once
#include "Protocol/Message.h"

// 1000-1005: armies of others that defend a city or join a rally

struct CMSG_KICK_DEFEND_ARMY {
    uint16_t length = 0, id = 1000;
    int64_t playerId = 0;
    int16_t armyNumber = 0; // among the armies of that player
};
struct CMSG_KICK_BUILDUP_ARMY {
    uint16_t length = 0, id = 1001;
    int64_t battleId = 0, playerId = 0;
};
struct CMSG_KICK_DOMINION_DEFEND_ARMY {
    uint16_t length = 0, id = 1002;
    int32_t dominionId = 0;
    int64_t playerId = 0;
    int16_t armyNumber = 0;
};
struct CMSG_REQUEST_BUILDUP_BATTLE_MOVE_TIME {
    uint16_t length = 0, id = 1003;
    int64_t battleId = 0;
};
struct CMSG_RESPONSE_BUILDUP_BATTLE_MOVE_TIME {
    uint16_t length = 0, id = 1004;
    int64_t battleId = 0;
    std::vector<std::pair<int64_t, int32_t>> arriveTimes; // by player; the other lists follow their order
    std::vector<int32_t> startTimes;
    std::vector<int16_t> extraValues;
};
struct CMSG_SYNC_DEFEND_VERSION {
    uint16_t length = 0, id = 1005;
    int32_t version = 0;
};
