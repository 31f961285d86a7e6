/*
 * Holds the rewards taken in each era as a set of ids; a claim and its reply both name one pair of
 * era and reward.
 */
#pragma once
#include "Protocol/Message.h"

// 130-132: the rewards of the conquered eras

struct CMSG_CONQUEST_ERA_INFO {
    uint16_t length = 0, id = 130;
    std::map<uint16_t, std::set<uint16_t>> claimedRewards; // by era
};
struct CMSG_CONQUEST_ERA_REWARD_REQUEST {
    uint16_t length = 0, id = 131;
    uint16_t eraId = 0, rewardId = 0;
};
struct CMSG_CONQUEST_ERA_REWARD_RETURN {
    uint16_t length = 0, id = 132;
    uint16_t eraId = 0, rewardId = 0;
};
