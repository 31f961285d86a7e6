/*
 * Holds four small messages keyed by a player: a validity is set and confirmed, attributes are
 * asked for, and a time is passed on. The confirmation returns the playerId without the validity.
 */
#pragma once
#include "Protocol/Message.h"

// 20161-20162, 20400-20401: player information, between servers

struct SMSG_SET_USER_INFO_VALIDITY_REQUEST {
    uint16_t length = 0, id = 20161;
    uint64_t playerId = 0;
    uint32_t validity = 0;
};
struct SMSG_SET_USER_INFO_VALIDITY_RETURN {
    uint16_t length = 0, id = 20162;
    uint64_t playerId = 0;
};
struct SMSG_GET_OTHER_EXTRA_ATTRIBUTE {
    uint16_t length = 0, id = 20400;
    uint64_t playerId = 0;
    uint32_t serverId = 0;
    uint64_t playerId2 = 0;
};
struct SMSG_UPDATE_CASTLE_WAR_TIMESTAMP {
    uint16_t length = 0, id = 20401;
    uint64_t playerId = 0;
    int64_t timestamp = 0;
};
