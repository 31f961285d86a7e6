/*
 * Status, purchase notice and box opening for a pack that the whole server buys together. 5150
 * carries the full state, 5151 only the two counters that a purchase changes, and the other four
 * ids form two request and return pairs.
 */
#pragma once
#include "Protocol/Message.h"

// 5150-5155: a pack whose purchases open boxes for the whole server

struct CMSG_SYNC_GROUP_GIFT_ACTION_INFO {
    uint16_t length = 0, id = 5150;
    int64_t beginTime = 0, endTime = 0, serverBuyTimes = 0;
    int32_t extraValue = 0, openedBoxMask = 0, todayBuyTimes = 0;
    bool bought = false;
};
struct CMSG_SYNC_GROUP_GIFT_BUY_SUC {
    uint16_t length = 0, id = 5151;
    int64_t serverBuyTimes = 0;
    int32_t todayBuyTimes = 0;
};
struct CMSG_GROUP_GIFT_REWARD_REQUEST {
    uint16_t length = 0, id = 5152;
    // Box 0 is asked for as 1 and box 3 as 8.
    int32_t boxMask = 0; // 1 << box, from 0
};
struct CMSG_GROUP_GIFT_REWARD_RETURN {
    uint16_t length = 0, id = 5153;
    int32_t boxMask = 0; // 1 << box, from 0
    // Starts at 1, so a return that was not filled in does not pass for an opened box.
    uint8_t result = 1;  // 0: opened
};
struct CMSG_GROUP_GIFT_SERVER_BUY_TIMES_REQUEST {
    uint16_t length = 0, id = 5154;
};
struct CMSG_GROUP_GIFT_SERVER_BUY_TIMES_RETURN {
    uint16_t length = 0, id = 5155;
    int64_t serverBuyTimes = 0;
};
