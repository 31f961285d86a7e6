#pragma once
#include "Protocol/Elements.h"

// 5300-5305: rewards for the sum of all research levels; flag 1 is the free reward, 2 the paid one

struct CMSG_SYNC_SCIENCE_GROW_INFO {
    uint16_t length = 0, id = 5300;
    uint8_t stage = 0;
    Map32<int32_t, uint8_t> takenRewards; // flags by reward level
    Set32<uint8_t> boughtStages;
};
struct CMSG_SYNC_SCIENCE_GROW_GIFT_INFO {
    uint16_t length = 0, id = 5301;
    uint8_t boughtStage = 0;
};
struct CMSG_GET_SCIENCE_GROW_AWARD_REQUEST {
    uint16_t length = 0, id = 5302;
    uint8_t stage = 0;
    int32_t rewardLevel = 0;
    uint8_t rewardFlags = 0;
};
struct CMSG_GET_SCIENCE_GROW_AWARD_RETURN {
    uint16_t length = 0, id = 5303;
    int32_t rewardLevel = 0;
    uint8_t rewardFlags = 0, stage = 0;
    List32<NumberValue> items;
};
struct CMSG_GET_ALL_SCIENCE_GROW_AWARD_REQUEST {
    uint16_t length = 0, id = 5304;
};
struct CMSG_GET_ALL_SCIENCE_GROW_AWARD_RETURN {
    uint16_t length = 0, id = 5305;
    uint8_t rewardFlags = 0, stage = 0; // the flags hold for every level listed
    Set32<int32_t> rewardLevels;
    List32<NumberValue> items;
};
