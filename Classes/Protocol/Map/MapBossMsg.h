#pragma once
#include "Protocol/Message.h"

// 3900-3903: the bosses that an event puts on the world map

struct SBossSyncInfoBase {
    int64_t objectId = 0;
    uint32_t bossLevel = 0;
    uint16_t tileX = 0, tileY = 0;
    uint32_t hp = 0;
    int64_t endTime = 0;
};

struct CMSG_BOSS_SYNC {
    uint16_t length = 0, id = 3900;
    std::vector<SBossSyncInfoBase> bosses;
    uint32_t serverId = 0;
};
struct CMSG_BOSS_POS_RETURN { // 0, 0: there is none
    uint16_t length = 0, id = 3901;
    uint16_t tileX = 0, tileY = 0;
};
struct CMSG_BOSS_INFO_REQUEST {
    uint16_t length = 0, id = 3902;
};
struct CMSG_BOSS_INFO_RETURN {
    uint16_t length = 0, id = 3903;
    uint32_t bossCount = 0;
    int64_t endTime = 0;
};
