/*
 * Brings the state of the recharge rewards in 2750 and lets a gift be added with 2751. Of the
 * three claims, 2752 and 2754 carry nothing but the header, while 2753 picks a reward by index.
 */
#pragma once
#include "Protocol/Message.h"

// 2750-2754: rewards for the first recharges

struct CMSG_NOVICE_RECHARG_REWARD_INFO {
    uint16_t length = 0, id = 2750;
    struct REWARD_INFO {
        uint8_t firstByte = 0, secondByte = 0;
    };
    uint64_t u64Field = 0;
    uint8_t firstByte = 0;
    std::vector<REWARD_INFO> rewardInfos;
    std::vector<int32_t> i32List;
    uint8_t lastByte = 0;
};
struct CMSG_ADD_NOVICE_RECHARG_REWARD_GIFT {
    uint16_t length = 0, id = 2751;
    uint32_t u32Field = 0;
    uint8_t firstByte = 0;
};
struct CMSG_RECEIVE_NOVICE_RECHARG_REWARD {
    uint16_t length = 0, id = 2752;
};
struct CMSG_RECEIVE_INDEX_NOVICE_RECHARG_REWARD {
    uint16_t length = 0, id = 2753;
    // Index 0 is also the default, so a request left unfilled asks for it.
    uint8_t index = 0;
};
struct CMSG_RECEIVE_RECHARG_REWARD {
    uint16_t length = 0, id = 2754;
};
