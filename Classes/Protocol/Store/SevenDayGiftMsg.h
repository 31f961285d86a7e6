#pragma once
#include "Protocol/Message.h"

// 2400-2404: a gift that pays out on seven days, and its newer edition

struct CMSG_LUXURY_REWARD_INFO {
    uint16_t length = 0, id = 2400;
    int32_t takenDays = 0; // bit d - 1: the reward of day d
    int64_t buyTime = 0;   // 0: not bought
};
struct CMSG_RECEIVE_LUXURY_REWARD {
    uint16_t length = 0, id = 2401;
    int32_t day = 0; // 1 to 7
};
struct CMSG_LUXURY_NEW_REWARD_INFO {
    uint16_t length = 0, id = 2402;
    int32_t takenDays = 0; // bit d - 1: the reward of day d
    int64_t buyTime = 0;   // 0: not bought
};
struct CMSG_RECEIVE_LUXURY_NEW_REWARD {
    uint16_t length = 0, id = 2403;
    int32_t day = 0; // 1 to 7
};
struct CMSG_LUXURY_NEW_CONFIG_INFO {
    uint16_t length = 0, id = 2404;
    int64_t beginTime = 0;
    int32_t openDuration = 0, closedDuration = 0, serverOpenDelay = 0;
};
