/*
 * A purchase and a query for what was already bought, each a request and its return; the counts
 * sit in a map, so an entry has one count at most.
 */
#pragma once
#include "Protocol/Message.h"

// 5100-5103: the VIP shop

struct CMSG_VIP_SHOP_BUY_REQUEST {
    uint16_t length = 0, id = 5100;
    int32_t shopId = 0, count = 0;
};
struct CMSG_VIP_SHOP_BUY_RETURN {
    uint16_t length = 0, id = 5101;
    int32_t shopId = 0, count = 0;
};
struct CMSG_VIP_SHOP_ITEM_INFO_REQUEST {
    uint16_t length = 0, id = 5102;
};
struct CMSG_VIP_SHOP_ITEM_INFO_RETURN {
    uint16_t length = 0, id = 5103;
    std::map<uint32_t, int32_t> boughtCounts; // this week, by shop entry
};
