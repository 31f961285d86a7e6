#pragma once
#include "Protocol/Message.h"

// 250-256: gold invested in the bank

struct CMSG_INVEST_REQUEST {
    uint16_t length = 0, id = 250;
    int32_t goldAmount = 0;
    uint8_t planIndex = 0;
};
struct CMSG_INVEST_RETURN {
    uint16_t length = 0, id = 251;
    int32_t goldAmount = 0;
    uint8_t planIndex = 0;
    int64_t investEndTime = 0;
};
struct CMSG_INVEST_CANCEL_REQUEST {
    uint16_t length = 0, id = 252;
};
struct CMSG_INVEST_CANCEL_RETURN {
    uint16_t length = 0, id = 253;
    int32_t goldReturned = 0;
};
struct CMSG_INVEST_EARN_REQUEST {
    uint16_t length = 0, id = 254;
};
struct CMSG_INVEST_EARN_RETURN {
    uint16_t length = 0, id = 255;
    int32_t goldEarned = 0;
};
struct CMSG_INVEST_INFO {
    uint16_t length = 0, id = 256;
    int32_t goldAmount = 0; // 0: no investment is running
    uint8_t planIndex = 0;
    int64_t investEndTime = 0;
    int16_t bankLevel = 0;
};
