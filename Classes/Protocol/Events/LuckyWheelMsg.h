#pragma once
#include "Protocol/Elements.h"

// 5550-5554: the three lucky wheels

struct WheelActivityInfo {
    int64_t beginTime = 0, endTime = 0;
    int32_t openDuration = 0, closedDuration = 0; // the cycle of wheel 2
    int32_t wheelType = 0, reservedValue = 0;
    int32_t roundIndex = 0; // the group of wheels 1 and 3
};
struct WheelTurnInfo {
    int32_t freeTurnsUsed = 0, discountTurnsUsed = 0, todayTurns = 0, turnedCount = 0;
    int32_t openedStages = 0; // bits
};

struct CMSG_SYNC_WHEEL_INFO {
    uint16_t length = 0, id = 5550;
    std::vector<WheelActivityInfo> wheels;
    std::map<int32_t, WheelTurnInfo> turnInfo; // by wheel type
};
struct CMSG_WHEEL_TURN_REQUEST {
    uint16_t length = 0, id = 5551;
    int32_t turns = 0, wheelType = 0;
    int32_t turnType = 0; // 0: normal, 1: free, 2: discounted
};
struct CMSG_WHEEL_TURN_RETURN {
    uint16_t length = 0, id = 5552;
    int32_t turns = 0, wheelType = 0;
    int32_t turnType = 0; // 0: normal, 1: free, 2: discounted
    std::vector<NumberValue> rewards;
};
struct CMSG_WHEEL_REWARD_REQUEST {
    uint16_t length = 0, id = 5553;
    int32_t stageBit = 0; // 1 << (stage - 1)
    int32_t wheelType = 0;
};
struct CMSG_WHEEL_REWARD_RETURN {
    uint16_t length = 0, id = 5554;
    int32_t stageBit = 0; // 1 << (stage - 1)
    int32_t wheelType = 0;
    uint8_t result = 1; // 0: opened
};
