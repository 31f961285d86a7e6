#pragma once
#include "Protocol/Message.h"

// 4100: subscriptions and the rebate for accumulated recharges

struct CMSG_SYNC_SUBSCRIPTION_INFO {
    uint16_t length = 0, id = 4100;
    Map32<int32_t, int64_t> subscriptions; // product, end
    int32_t rebateStageId = 0, rebatePoints = 0;
};
