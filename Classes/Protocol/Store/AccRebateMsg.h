/*
 * Claiming sends 5600 without naming a stage; 5601 names the stage and its rewards, and 5602
 * brings the points.
 */
#pragma once
#include "Protocol/Elements.h"

// 5600-5602: the rebate for accumulated recharges

struct CMSG_RECHARGE_GIFT_REWARD_REQUEST {
    uint16_t length = 0, id = 5600;
};
struct CMSG_RECHARGE_GIFT_REWARD_RETURN {
    uint16_t length = 0, id = 5601;
    int32_t stageId = 0;
    List32<NumberValue> rewards;
};
struct CMSG_RECHARGE_GIFT_POINT {
    uint16_t length = 0, id = 5602;
    int32_t points = 0;
};
