/*
 * Carries the stock of items and the requests that use, sell or combine them. Rewards of a use
 * come back as a list in 1455, while 1454 reports one soldier type with its amount.
 */
#pragma once
#include "Protocol/Elements.h"

// 1450-1458: the player's items and their use

struct CMSG_ITEM_INFO {
    uint16_t length = 0, id = 1450;
    List32<NumberValue> items;
};
struct CMSG_ITEM_USE {
    uint16_t length = 0, id = 1451;
    int32_t itemId = 0, count = 0;
};
struct CMSG_ITEM_USE_CHOOSE {
    uint16_t length = 0, id = 1452;
    int32_t itemId = 0, count = 0, option = 0; // the reward that the player chose
    uint8_t useAndGet = 0;
};
struct CMSG_ITEM_ADD_SOLDIER {
    uint16_t length = 0, id = 1453;
    int32_t itemId = 0, count = 0, soldierType = 0;
};
struct CMSG_ITEM_ADD_SOLDIER_SUC {
    uint16_t length = 0, id = 1454;
    int32_t itemId = 0, extraValue = 0, soldierType = 0;
    int64_t soldiers = 0;
};
struct CMSG_ITEM_USE_RESULT {
    uint16_t length = 0, id = 1455;
    struct Result {
        // Means nothing without kind: 5 is a resource if kind is 0, but an item if kind is 1.
        int32_t rewardId = 0;
        int8_t kind = 0; // 0 resource, 1 item, 2 lord equipment, ...
        int64_t amount = 0;
    };
    int32_t itemId = 0;
    List32<Result> rewards;
};
struct CMSG_ITEM_SELL {
    uint16_t length = 0, id = 1456;
    // The count width and the limit of 1000 entries are part of the layout, so both ends must
    // agree on them.
    Ruled<std::vector<NumberValue>, ListRule{.countWidth = 4, .readLimit = 1000}> items;
};
struct CMSG_ITEM_EQUIP_COMPLEX { // makes an item of its pieces
    uint16_t length = 0, id = 1457;
    int32_t itemId = 0, count = 0;
};
struct CMSG_ANSWER_USE_SPECIAL_ITEM {
    uint16_t length = 0, id = 1458;
    int32_t itemId = 0;
    uint8_t result = 0; // 0: used
};
