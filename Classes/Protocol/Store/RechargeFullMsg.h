#pragma once
#include "Protocol/Message.h"

// 1250-1251: a timed goal of recharged gold

struct CMSG_UPDATE_FULL_RECHARGE_GOLD {
    uint16_t length = 0, id = 1250;
    int32_t gold = 0;
};
struct CMSG_SYNC_FULL_RECHARGE_INFO {
    uint16_t length = 0, id = 1251;
    int64_t endTime = 0;
    int32_t currentGold = 0, targetGold = 0;
    int32_t rewardKey = 0; // 0: no event
};
