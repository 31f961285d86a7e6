/*
 * Runs two turntables with separate counters through the same kinds of message. 2350 holds the
 * next times and lucky value of both, and each turn reply brings its rewards with a new lucky
 * value.
 */
#pragma once
#include "Protocol/Message.h"

// 2350-2354: the lucky turntable, for everybody and for new servers

struct LuckyTurnTableReward {
    uint8_t rewardType = 0; // 7: more times at the next turn
    int32_t rewardId = 0, rewardCount = 0;
};

struct CMSG_SYNC_LUCKY_TURNTABLE_INFO {
    uint16_t length = 0, id = 2350;
    int32_t nextTimes = 0, luckyValue = 0, nextTimesNewServer = 0, luckyValueNewServer = 0;
    int64_t beginTime = 0, endTime = 0;
};
struct CMSG_LUCKY_TURNTABLE_TURN_REQUEST {
    uint16_t length = 0, id = 2351;
    int32_t turns = 0;
};
struct CMSG_LUCKY_TURNTABLE_TURN_RETURN {
    uint16_t length = 0, id = 2352;
    int32_t turns = 0;
    std::vector<LuckyTurnTableReward> rewards;
    int32_t luckyValue = 0;
};
struct CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_REQUEST {
    uint16_t length = 0, id = 2353;
    int32_t turns = 0;
};
struct CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_RETURN {
    uint16_t length = 0, id = 2354;
    int32_t turns = 0;
    std::vector<LuckyTurnTableReward> rewards;
    // Belongs to luckyValueNewServer of 2350; as the fields match those of 2352, the id alone
    // tells the two apart.
    int32_t luckyValue = 0;
};
