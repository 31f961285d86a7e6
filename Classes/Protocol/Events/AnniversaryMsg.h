#pragma once
#include "Protocol/Message.h"

// 150-157: donations that reveal the anniversary's pictures. A reply without its result has failed.

struct CMSG_ANNIVERSARY_DONATE_INFO_REQUEST {
    uint16_t length = 0, id = 150;
};
struct CMSG_SYNC_ANNIVERSARY_DONATE_INFO {
    uint16_t length = 0, id = 151;
    int64_t beginTime = 0, donateEndTime = 0;
    int32_t completedPhotos = 0;
    int64_t donatedValue = 0; // towards the current picture
    int32_t rewardMask = 0, shareMask = 0, donateTotal = 0;
};
struct CMSG_ANNIVERSARY_DONATE_REQUEST {
    uint16_t length = 0, id = 152;
    int32_t donateCount = 0;
};
struct CMSG_ANNIVERSARY_DONATE_RETURN {
    uint16_t length = 0, id = 153;
    int32_t donateCount = 0;
    uint8_t result = 1; // 0: done
    int32_t completedPhotos = 0;
    int64_t donatedValue = 0;
};
struct CMSG_ANNIVERSARY_DONATE_REWARD_REQUEST {
    uint16_t length = 0, id = 154;
    int32_t boxFlag = 0; // bit n-1 for box n
};
struct CMSG_ANNIVERSARY_DONATE_REWARD_RETURN {
    uint16_t length = 0, id = 155;
    int32_t boxFlag = 0;
    uint8_t result = 1; // 0: done
};
struct CMSG_ANNIVERSARY_SHARE_REWARD_REQUEST {
    uint16_t length = 0, id = 156;
    int32_t boxFlag = 0;
};
struct CMSG_ANNIVERSARY_SHARE_REWARD_RETURN {
    uint16_t length = 0, id = 157;
    int32_t boxFlag = 0;
    uint8_t result = 1; // 0: done
};
