#pragma once
#include "Protocol/Message.h"

// 100-101: which analytics events have been reported for the player

struct AF_INFO {
    int32_t eventId = 0, value = 0; // the progress reported, 0: none
};

struct CMSG_AF_INFO {
    uint16_t length = 0, id = 100;
    List32<AF_INFO> events;
};
struct CMSG_ADD_AF_OPERATE {
    uint16_t length = 0, id = 101;
    int32_t eventId = 0, value = 0;
};
