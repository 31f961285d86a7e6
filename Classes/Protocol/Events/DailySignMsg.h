/*
 * Covers three features that share little but the id range: the month's sign-in calendar, rewards
 * for time online and boxes for VIPs. The calendar (3202) and the player's place in it (3203) come
 * separately, so signIndex in the one refers to days listed in the other. The replies for online
 * rewards and VIP boxes bring the granted items with them, while the one for signing has just a
 * number.
 */
#pragma once
#include "Protocol/Elements.h"

// 3200-3213: monthly sign-in, online rewards and VIP boxes

struct SignConfigInfo { // a day of the month
    int32_t day = 0, appendCost = 0, itemId = 0, itemCount = 0, resourceType = 0, resourceCount = 0;
    int32_t vipLevel = 0, vipMultiple = 0; // 0: no multiple
};

struct CMSG_MONTH_REFRESH_REQUEST {
    uint16_t length = 0, id = 3200;
};
struct CMSG_DAY_REFRESH_REQUEST {
    uint16_t length = 0, id = 3201;
};
struct CMSG_SYN_SIGN_CONFIG {
    uint16_t length = 0, id = 3202;
    std::vector<SignConfigInfo> days;
};
struct CMSG_SYN_SIGN_INFO {
    uint16_t length = 0, id = 3203;
    uint8_t todaySigned = 0;
    int32_t signIndex = 0; // the last signed day
    int32_t appendTimes = 0;
    uint8_t canAppendSign = 0;
    int32_t signParamA = 0, signParamB = 0;
    uint8_t needRequestConfig = 0;
};
struct CMSG_SIGN_REQUEST {
    uint16_t length = 0, id = 3204;
};
struct CMSG_APPEND_SIGN_REQUEST {
    uint16_t length = 0, id = 3205;
};
struct CMSG_SIGN_REWARD_SUCCESS {
    uint16_t length = 0, id = 3206;
    int32_t successParam = 0;
};
struct CMSG_NEW_ONLINE_REWARD_REQUEST {
    uint16_t length = 0, id = 3207;
};
struct CMSG_NEW_SYN_ONLINE_INFO {
    uint16_t length = 0, id = 3208;
    int32_t onlineRewardIndex = 0; // -1: none left
    int32_t remainSeconds = 0;
};
struct CMSG_NEW_ONLINE_REWARD_SUCCESS {
    uint16_t length = 0, id = 3209;
    int32_t successParam = 0;
    List32<NumberValue> rewards;
};
struct CMSG_VIP_BOX_INFO_REQUEST {
    uint16_t length = 0, id = 3210;
};
struct CMSG_VIP_BOX_INFO_RETURN {
    uint16_t length = 0, id = 3211;
    int32_t receivedMask = 0, lastBoxId = 0;
    // This is a point in time, whereas remainSeconds in 3208 is a span; the two cannot be counted
    // down in the same way.
    int64_t coolEndTime = 0;
};
struct CMSG_OPEN_VIP_BOX {
    uint16_t length = 0, id = 3212;
    // Box 3 goes out as 1 << 2 = 4, not as 3.
    int32_t boxMask = 0; // 1 << (box - 1)
};
struct CMSG_OPEN_VIP_BOX_RETURN {
    uint16_t length = 0, id = 3213;
    int32_t boxMask = 0; // 1 << (box - 1)
    int64_t coolEndTime = 0;
    // The default 1 keeps an unfilled reply from counting as opened.
    uint8_t result = 1; // 0: opened
    List32<NumberValue> rewards;
};
