/*
 * Carries the wish lamp's state and the three requests that act on it, each with a reply that has
 * a result byte. 4452 and 4454 bring a reward list along, 4456 only the result.
 */
#pragma once
#include "Protocol/Elements.h"

// 4450-4456: the daily wish lamp

struct CMSG_SYNC_WISHMASTER_INFO {
    uint16_t length = 0, id = 4450;
    int32_t taskProgress = 0;
    uint8_t reservedByte = 0;
    int64_t rewardBeginTime = 0; // 0: none chosen
    int32_t wishCount = 0;
    std::vector<NumberValue> offeredRewards, chosenRewards;
};
struct CMSG_WIPE_WISHMASTER_REQUEST {
    uint16_t length = 0, id = 4451;
};
struct CMSG_WIPE_WISHMASTER_RETURN {
    uint16_t length = 0, id = 4452;
    uint8_t result = 0; // 0: nothing changes
    std::vector<NumberValue> offeredRewards;
};
struct CMSG_CHOOSE_WISHMASTER_REWARD_REQUEST {
    uint16_t length = 0, id = 4453;
    // Positions and not item ids, so they only make sense against the offered list they were
    // picked from.
    std::vector<uint8_t> chosenIndexes; // in offeredRewards
};
struct CMSG_CHOOSE_WISHMASTER_REWARD_RETURN {
    uint16_t length = 0, id = 4454;
    uint8_t result = 0; // 0: nothing changes
    std::vector<NumberValue> chosenRewards;
};
struct CMSG_GET_WISHMASTER_REWARD_REQUEST {
    uint16_t length = 0, id = 4455;
};
struct CMSG_GET_WISHMASTER_REWARD_RETURN {
    uint16_t length = 0, id = 4456;
    uint8_t result = 0; // 0: nothing changes
};
