/*
 * Passes a member's gifts and the state of the energy boxes as plain packets: a full list, single
 * additions, and requests to claim one gift, all gifts or a box.
 */
#pragma once
#include "Protocol/Elements.h"

// 1900-1907: the gifts and energy boxes of league members

struct LEAGUE_GIFT_DATA {
    uint64_t giftId = 0;
    std::string originName;
    int32_t source = 0; // below 1,000,000 a gift pack
    int32_t giftKind = 0, itemId = 0, itemCount = 0;
};

struct CMSG_SYS_LEAGUE_GIFT_INFO {
    uint16_t length = 0, id = 1900;
    // With boxes 1 and 3 waiting the mask is 1 + 4 = 5.
    uint32_t energyBoxMask = 0; // bit n-1: box n waits
    List32<LEAGUE_GIFT_DATA> gifts;
};
struct CMSG_ADD_LEAGUE_GIFT {
    uint16_t length = 0, id = 1901;
    LEAGUE_GIFT_DATA gift;
};
struct CMSG_RECEIVE_LEAGUE_GIFT_REQUEST {
    uint16_t length = 0, id = 1902;
    uint64_t giftId = 0;
};
struct CMSG_RECEIVE_LEAGUE_GIFT_RETURN {
    uint16_t length = 0, id = 1903;
    uint64_t giftId = 0;
};
struct CMSG_RECEIVE_ALL_LEAGUE_GIFT_REQUEST {
    uint16_t length = 0, id = 1904;
};
struct CMSG_RECEIVE_ALL_LEAGUE_GIFT_RETURN {
    uint16_t length = 0, id = 1905;
};
struct CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST {
    uint16_t length = 0, id = 1906;
    // The number of the box, not its bit: box 3 is sent as 3, although the mask holds it as 4.
    uint32_t energyBoxId = 0; // from 1
};
struct CMSG_SYS_LEAGUE_GIFT_BINARY {
    uint16_t length = 0, id = 1907;
    uint32_t energyBoxMask = 0;
    List32<NumberValue> rewards;
};
