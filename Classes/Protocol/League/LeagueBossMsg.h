#pragma once
#include "Protocol/Message.h"

// 4650-4651: items that summon a league boss on the map

struct CMSG_LEAGUE_BOSS_ITEM_USE_REQUEST {
    uint16_t length = 0, id = 4650;
    uint32_t itemId = 0;
    uint16_t posX = 0, posY = 0;
};
struct CMSG_LEAGUE_BOSS_ITEM_USE_RETURN {
    uint16_t length = 0, id = 4651;
    uint32_t ignoredValue = 0;
    uint8_t ignoredByte = 0;
    uint16_t posX = 0, posY = 0;
    uint32_t bossKey = 0;
};
