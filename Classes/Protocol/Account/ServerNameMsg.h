#pragma once
#include "Protocol/Message.h"

// 2650, 2850-2852: moving to another server, and the name and flag of the own one

struct CMSG_PLAYER_MIGRATE_RESULT {
    uint16_t length = 0, id = 2650;
    uint8_t migrateResult = 255; // 0: the player is on the new server
};
struct CMSG_CHANGE_SERVER_NAME_REQUEST {
    uint16_t length = 0, id = 2850;
    std::string serverName;
};
struct CMSG_CHANGE_SERVER_FLAG_REQUEST {
    uint16_t length = 0, id = 2851;
    int32_t bannerId = 0;
};
struct CMSG_SYNC_SERVER_NAME_FLAG_SET_TIME { // of the last change, 0: never
    uint16_t length = 0, id = 2852;
    int64_t nameSetTime = 0, flagSetTime = 0;
};
