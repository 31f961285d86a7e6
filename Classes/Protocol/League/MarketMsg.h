#pragma once
#include "Protocol/Elements.h"

// 2600-2601: resources sent to other members of the league

struct MSG_MARKET_INFO {
    int64_t targetId = 0;
    uint32_t supportCount = 0;
};

struct CMSG_MARKET_INFO {
    uint16_t length = 0, id = 2600;
    std::vector<MSG_MARKET_INFO> entries;
};
struct CMSG_MARKET_SUPPORT {
    uint16_t length = 0, id = 2601;
    int64_t targetId = 0;
    uint16_t supportCount = 0; // with this one
    List1000<NumberValue> resources;
};
