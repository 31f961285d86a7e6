/*
 * Lets the client look up a boss, hit it once or ten times, and view the prize pool with its
 * winners. Nearly every message carries the mode, because the two bosses run side by side, and a
 * reply must be applied to the boss of its own mode. Both attack replies return the boss id and
 * its remaining hit points along with the rewards.
 */
#pragma once
#include "Protocol/Elements.h"

// 3350-3359: the relic boss; mode 0 is the normal one, 1 the elite one

struct StakeRankInfo { // a winner of the prize pool
    int64_t winnerKey = 0, gold = 0;
    int32_t displayNumber = 0;
    std::string playerName;
};

struct CMSG_SECRET_BOSS_REQUEST {
    uint16_t length = 0, id = 3350;
    uint8_t mode = 0;
};
struct CMSG_SECRET_BOSS_RETURN {
    uint16_t length = 0, id = 3351;
    uint8_t mode = 0;
    int32_t bossId = 0;
    int64_t bossHp = 0, leaveTime = 0;
    // Counts upwards as free tries are spent, so what is left is the daily allowance minus this.
    int32_t freeTimes = 0; // used today
};
struct CMSG_ATTACK_SECRET_BOSS_REQUEST {
    uint16_t length = 0, id = 3352;
    uint8_t mode = 0;
};
struct CMSG_ATTACK_SECRET_BOSS_RETURN {
    uint16_t length = 0, id = 3353;
    uint8_t mode = 0;
    int32_t bossId = 0;
    int64_t bossHp = 0;
    List32<NumberValue> rewards;
};
struct CMSG_ATTACK_SECRET_BOSS_TEN_REQUEST {
    uint16_t length = 0, id = 3354;
    uint8_t mode = 0;
};
// Has the same fields as 3353, with the rewards of the ten attacks in one list.
struct CMSG_ATTACK_SECRET_BOSS_TEN_RETURN {
    uint16_t length = 0, id = 3355;
    uint8_t mode = 0;
    int32_t bossId = 0;
    int64_t bossHp = 0;
    List32<NumberValue> rewards;
};
struct CMSG_SECRET_REWARD_INFO_REQUEST {
    uint16_t length = 0, id = 3356;
    uint8_t mode = 0;
};
struct CMSG_SECRET_REWARD_INFO_RETURN {
    uint16_t length = 0, id = 3357;
    uint8_t mode = 0;
    int64_t poolGold = 0;
    List32<StakeRankInfo> ranks;
};
struct CMSG_SECRET_WIN_BIG_REWARD {
    uint16_t length = 0, id = 3358;
    uint8_t mode = 0;
    int64_t gold = 0;
};
struct CMSG_SECRET_BOSS_LEAVE {
    uint16_t length = 0, id = 3359;
    uint8_t mode = 0;
};
