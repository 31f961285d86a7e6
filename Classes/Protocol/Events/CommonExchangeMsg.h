/*
 * Lists the exchange events with their time windows, then lets the client ask for one event's
 * counts and trade in one of its exchanges. activityId ties these messages together, and
 * exchangeId picks the exchange within the event.
 */
#pragma once
#include "Protocol/Message.h"

// 650-654: events that exchange items for rewards

struct CommonExchangeInfo {
    int32_t activityId = 0;
    int64_t beginTime = 0, endTime = 0;
};
struct CommonExchangeCount {
    int32_t exchangeId = 0, count = 0;
};

struct CMSG_SYNC_COMMON_EXCHAGE_ACTIVITY_INFO {
    uint16_t length = 0, id = 650;
    std::vector<CommonExchangeInfo> exchanges;
};
struct CMSG_COMMON_EXCHAGE_COUNT_REQUEST {
    uint16_t length = 0, id = 651;
    int32_t activityId = 0;
};
struct CMSG_COMMON_EXCHAGE_COUNT_RETURN {
    uint16_t length = 0, id = 652;
    int32_t activityId = 0;
    // An exchange can stand in both lists, so look it up by exchangeId in each and not by a shared
    // index.
    std::vector<CommonExchangeCount> totalCounts, dailyCounts;
};
struct CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST {
    uint16_t length = 0, id = 653;
    int32_t activityId = 0, exchangeId = 0, count = 0;
};
struct CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN {
    uint16_t length = 0, id = 654;
    int32_t activityId = 0, exchangeId = 0, count = 0;
};
