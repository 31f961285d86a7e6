#pragma once
#include "Protocol/Message.h"

// 2300-2302: the lucky shop with its scratch card

struct CMSG_SYNC_LUCKY_SHOP_INFO {
    uint16_t length = 0, id = 2300;
    int64_t resetTime = 0;
    int32_t luckyValue = 0, itemsId = 0;
    int32_t stateFlags = 0; // bit 0: scratched, bit 1: complete
    int32_t luckyRank = 0;  // in hundredths
    int32_t identifier = 0;
};
struct CMSG_LUCKY_SHOP_SCRATCH_CARD {
    uint16_t length = 0, id = 2301;
};
struct CMSG_SYNC_LUCKY_SHOP_FLAG {
    uint16_t length = 0, id = 2302;
    int32_t stateFlags = 0; // bit 0: scratched, bit 1: complete
};
