#pragma once
#include "Protocol/Message.h"

// 4700-4706: holy places, their monsters and their event

struct SHolyPlaceMonsterSyncInfoBase {
    int64_t objectId = 0;
    int32_t dominionId = 0; // the holy place that it guards
    uint16_t tileX = 0, tileY = 0;
    int32_t hpRate = 0; // hundredths of a percent
};

struct CMSG_QUERY_HOLY_PLACE_ACTION_INFO {
    uint16_t length = 0, id = 4700;
};
struct CMSG_SYNC_HOLY_PLACE_ACTION_INFO {
    uint16_t length = 0, id = 4701;
    struct Score {
        uint32_t scoreKey = 0;
        int64_t points = 0;
    };
    int32_t personalBoxMask = 0, leagueBoxMask = 0, kingdomBoxMask = 0; // boxes that were received
    int32_t kingdomScore = 0;
    std::vector<Score> personalScores, leagueScores;
};
struct CMSG_HOLY_PLACE_MONSTER_SYNC {
    uint16_t length = 0, id = 4702;
    std::vector<SHolyPlaceMonsterSyncInfoBase> monsters;
    uint32_t serverId = 0;
};
struct CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST {
    uint16_t length = 0, id = 4703;
    int32_t scoreType = 0; // 1 personal, 2 league, 3 kingdom
    int32_t boxFlag = 0;   // its bit in the mask
};
struct CMSG_HOLY_PLACE_ACTION_REWARD_RETURN {
    uint16_t length = 0, id = 4704;
    int32_t scoreType = 0, boxFlag = 0;
    uint8_t result = 1; // 0: granted
};
struct CMSG_HOLY_PLACE_POS_REQUEST {
    uint16_t length = 0, id = 4705;
};
struct CMSG_HOLY_PLACE_POS_RETURN {
    uint16_t length = 0, id = 4706;
    int32_t dominionId = 1;
};
