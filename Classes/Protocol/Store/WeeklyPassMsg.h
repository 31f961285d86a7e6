/*
 * Messages of a levelled event with rewards, donations and an extra unlock, tied together by the
 * actionId that nearly all of them carry. 5650 lists the actions with their times, 5652 gives the
 * player's full state in one of them, and the later returns update parts of that state: taken
 * gears, level and experience, or unlock flags.
 */
#pragma once
#include "Protocol/Message.h"

// 5650-5661: the super championship, which players know as the weekly pass

struct SuperChampionshipActionInfo {
    int32_t actionId = 0;
    uint64_t beginTime = 0, endTime = 0;
};

struct CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG {
    uint16_t length = 0, id = 5650;
    std::vector<SuperChampionshipActionInfo> actions;
};
struct CMSG_SUPERCHAMPIONSHIP_ACTION_REQUEST {
    uint16_t length = 0, id = 5651;
    int32_t actionId = 0;
};
struct CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN {
    uint16_t length = 0, id = 5652;
    int32_t actionId = 0, level = 0, levelExp = 0, exp = 0, unlockFlags = 0;
    // A level whose first and third gears were taken holds 4 + 1 = 5, and 7 means all three; note
    // that the first gear has the highest bit.
    std::map<int32_t, int32_t> takenRewards; // gears by level; bits: 4 first, 2 second, 1 third
};
struct CMSG_SUPERCHAMPIONSHIP_REWARD_REQUEST {
    uint16_t length = 0, id = 5653;
    int32_t actionId = 0;
    uint8_t takeAll = 0; // 1: the rewards of every level
    int32_t level = 0;
};
struct CMSG_SUPERCHAMPIONSHIP_REWARD_RETURN {
    uint16_t length = 0, id = 5654;
    int32_t actionId = 0;
    uint8_t takeAll = 0;
    // For a single level this has to be read together with level, as the state in 5652 keeps the
    // gears under that key.
    int32_t level = 0, takenGears = 0;
};
struct CMSG_SUPERCHAMPIONSHIP_DONATE_REQUEST {
    uint16_t length = 0, id = 5655;
    int32_t actionId = 0;
    uint32_t count = 0;
    uint8_t batch = 0;
};
struct CMSG_SUPERCHAMPIONSHIP_DONATE_RETURN {
    uint16_t length = 0, id = 5656;
    int32_t actionId = 0;
    uint8_t result = 0; // 1: refused
    // Here exp stands before levelExp, while 5652 and 5661 have them the other way round. All are
    // int32_t, so a positional copy would swap them without an error.
    int32_t level = 0, exp = 0, levelExp = 0, critMultiplier = 0;
};
struct CMSG_SYNC_SUPERCHAMPIONSHIP_GIFT_ID {
    uint16_t length = 0, id = 5657;
    int32_t actionId = 0, unlockFlags = 0;
};
struct CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_REQUEST {
    uint16_t length = 0, id = 5658;
    int32_t actionId = 0;
};
struct CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_RETURN {
    uint16_t length = 0, id = 5659;
    int32_t actionId = 0;
    uint8_t result = 0;
    int32_t unlockFlags = 0;
};
struct CMSG_SUPERCHAMPIONSHIP_SHOWACTION_REQUEST {
    uint16_t length = 0, id = 5660;
    int32_t actionId = 0;
};
struct CMSG_SUPERCHAMPIONSHIP_SHOWACTION_RETURN {
    uint16_t length = 0, id = 5661;
    int32_t actionId = 0, level = 0, levelExp = 0, exp = 0, unlockFlags = 0;
};
