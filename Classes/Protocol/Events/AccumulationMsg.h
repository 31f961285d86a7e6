#pragma once
#include "Protocol/Message.h"

// 50-57: rewards for accumulated recharges (type 1), spent gold (2) and recharges on a new server (3)

struct CMSG_ACCUMULATION_INFO { // in a reward mask, bit n-1 is set once box n has been taken
    uint16_t length = 0, id = 50;
    List32<int32_t> rechargeGiftIds;
    int32_t rechargeRewardMask = 0, rechargeActivityId = 0;
    int64_t rechargeBeginTime = 0, rechargeEndTime = 0;
    int64_t consumedGold = 0;
    int32_t consumptionRewardMask = 0, consumptionActivityId = 0;
    int64_t consumptionBeginTime = 0, consumptionEndTime = 0;
    List32<int32_t> newServerGiftIds;
    int32_t newServerRewardMask = 0, newServerActivityId = 0;
    int64_t newServerBeginTime = 0, newServerEndTime = 0;
};
struct CMSG_ADD_ACCUMULATION_GIFT {
    uint16_t length = 0, id = 51;
    int32_t giftId = 0;
};
struct CMSG_ADD_ACCUMULATION_GIFT_NEW_SERVER {
    uint16_t length = 0, id = 52;
    int32_t giftId = 0;
};
struct CMSG_SYS_ACCUMULATION_GOLD_CONSUMPTION {
    uint16_t length = 0, id = 53;
    int64_t consumedGold = 0;
};
struct CMSG_RECEIVE_ACCUMULATION_REWARD_REQUEST {
    uint16_t length = 0, id = 54;
    uint8_t activityType = 0, boxIndex = 0; // box from 1
};
struct CMSG_RECEIVE_ACCUMULATION_REWARD_RETURN {
    uint16_t length = 0, id = 55;
    uint8_t activityType = 0;
    int32_t boxIndex = 0; // 0 or less: nothing was given
};
struct CMSG_ACCUMULATION_RANK_REQUEST {
    uint16_t length = 0, id = 56;
    int32_t rankId = 0;
};
struct CMSG_ACCUMULATION_RANK_RETURN {
    uint16_t length = 0, id = 57;
    int32_t rankId = 0;
    int64_t myScore = 0;
    int32_t myRank = 0; // from 1; 0 or less: not on the list
    int64_t scoreGap = 0, rankThreshold = 0;
};
