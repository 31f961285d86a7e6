#pragma once
#include "Protocol/Message.h"

// 3950-3953: the skins of the player's castle

struct CMSG_CHANGE_SKIN_REQUEST {
    uint16_t length = 0, id = 3950;
    int32_t skinId = 0;
};
struct CMSG_CHANGE_SKIN_RETURN {
    uint16_t length = 0, id = 3951;
    int32_t skinId = 0;
    uint8_t result = 0; // 0: changed
};
struct CMSG_SYNC_SKIN_INFO {
    uint16_t length = 0, id = 3952;
    std::set<int32_t> skinIds;
};
struct CMSG_USE_SKIN_SUCESS { // a skin won with an item
    uint16_t length = 0, id = 3953;
    int32_t skinId = 0;
};
