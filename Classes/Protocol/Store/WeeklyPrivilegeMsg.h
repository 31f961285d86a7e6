#pragma once
#include "Protocol/Message.h"

// 4000-4001: the special gift of the week

struct CMSG_WEEKLY_SPECIAL_GIFT_REQUEST {
    uint16_t length = 0, id = 4000;
};
struct CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO {
    uint16_t length = 0, id = 4001;
    int32_t packTypeId = 0; // 0: none
    int64_t endTime = 0;
};
