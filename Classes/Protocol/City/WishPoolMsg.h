#pragma once
#include "Protocol/Message.h"

// 3750-3754: wishing for resources in the wishing pool

struct MSG_WISHINGPOOL_INFO {
    int32_t poolLevel = 0, freeWishes = 0;
    int32_t foodWishes = 0, woodWishes = 0, ironWishes = 0, silverWishes = 0, steelWishes = 0; // today
    int32_t foodGoldWishes = 0, woodGoldWishes = 0, ironGoldWishes = 0, silverGoldWishes = 0,
            steelGoldWishes = 0;
};

struct CMSG_WISHING {
    uint16_t length = 0, id = 3750;
    uint8_t wishKind = 0; // 1: for gold, 2: free
    uint8_t resourceType = 0;
};
struct CMSG_FREE_WISHES {
    uint16_t length = 0, id = 3751;
    uint8_t resourceType = 0;
    int32_t wishCount = 1;
};
struct CMSG_FREE_WISHES_RETURN {
    uint16_t length = 0, id = 3752;
    int32_t wishCount = 1;
    int64_t resourceAmount = 0;
};
struct CMSG_WISHING_RETURN {
    uint16_t length = 0, id = 3753;
    uint8_t wishResult = 0; // 0: failed, 1: normal, from 2: critical
};
struct CMSG_WISHINGPOOL_INFO {
    uint16_t length = 0, id = 3754;
    MSG_WISHINGPOOL_INFO info{.poolLevel = 1};
};
