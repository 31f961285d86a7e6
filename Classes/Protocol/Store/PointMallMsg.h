/*
 * A purchase and a query for the shop's state, each a request followed by a return with the next
 * id; the purchase return repeats the three numbers that name the order.
 */
#pragma once
#include "Protocol/Message.h"

// 4860-4863: the shop that sells for reward points

struct CMSG_BUY_REWARD_POINT_SHOP_ITEM_REQUEST {
    uint16_t length = 0, id = 4860;
    int32_t goodsId = 0, shopId = 0, count = 0;
};
struct CMSG_BUY_REWARD_POINT_SHOP_ITEM_RETURN {
    uint16_t length = 0, id = 4861;
    // The default already means bought, so a refusal has to be set explicitly.
    uint8_t result = 0; // 0: bought
    int32_t goodsId = 0, shopId = 0, count = 0;
};
struct CMSG_REWARD_POINT_SHOP_ITEM_INFO_REQUEST {
    uint16_t length = 0, id = 4862;
};
struct CMSG_REWARD_POINT_SHOP_ITEM_INFO_RETURN {
    uint16_t length = 0, id = 4863;
    std::vector<std::pair<int32_t, int32_t>> boughtCounts; // goods, count
    int64_t beginTime = 0, endTime = 0;
};
