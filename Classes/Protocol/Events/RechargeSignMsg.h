/*
 * Tracks the recharge days reached and whether each one's reward was taken, with a separate flag
 * for the final reward. A daily claim names its day, while the request and reply of 503 and 504
 * carry nothing but the header.
 */
#pragma once
#include "Protocol/Message.h"

// 500-505: a reward for every day with a recharge

struct ChargeDailyBase {
    uint8_t firstByte = 0, received = 0;
};

struct CMSG_CHARGE_DAILY_INFO {
    uint16_t length = 0, id = 500;
    int32_t activityId = 0;
    int64_t beginTime = 0, endTime = 0;
    uint8_t finalReceived = 0;
    List32<ChargeDailyBase> days; // reached so far
    List32<int32_t> todayGiftIds;
};
struct CMSG_CHARGE_DAILY_SING_REQUEST {
    uint16_t length = 0, id = 501;
    uint8_t day = 0;
};
struct CMSG_CHARGE_DAILY_SING_RETURN {
    uint16_t length = 0, id = 502;
    // As 0 means failure, it can never be the number of a real day.
    uint8_t day = 0; // 0: nothing was taken
};
struct CMSG_CHARGE_DAILY_REWARD_REQUEST {
    uint16_t length = 0, id = 503;
};
struct CMSG_CHARGE_DAILY_REWARD_RETURN {
    uint16_t length = 0, id = 504;
};
struct CMSG_ADD_CHARGE_DAILY_GIFT {
    uint16_t length = 0, id = 505;
    int32_t giftId = 0;
};
