/*
 * Two plain packets, a purchase by shop id and its answer.
 */
#pragma once
#include "Protocol/Message.h"

// 2100-2101: the league shop

struct CMSG_LEAGUE_SHOP_BUY {
    uint16_t length = 0, id = 2100;
    uint32_t shopId = 0;
};
struct CMSG_LEAGUE_SHOP_BUY_RETURN {
    uint16_t length = 0, id = 2101;
    int32_t shopId = 0;
};
