#pragma once
#include "Protocol/Message.h"

// 4400-4405: hidden soldiers on patrol

struct CMSG_SYNC_PATROL_INFO {
    uint16_t length = 0, id = 4400;
    int16_t level = 0;
    int64_t endTime = 0; // 0: no patrol
    Map8<int32_t, int64_t> soldiers;
};
struct CMSG_PATROL_REQUEST {
    uint16_t length = 0, id = 4401;
    Map8<int32_t, int64_t> soldiers;
};
struct CMSG_PATROL_RETURN {
    uint16_t length = 0, id = 4402;
    uint8_t result = 0; // 1: started
    int16_t level = 0;
    int64_t endTime = 0;
    Map8<int32_t, int64_t> soldiers;
};
struct CMSG_CANCEL_PATROL_REQUEST {
    uint16_t length = 0, id = 4403;
};
struct CMSG_CANCEL_PATROL_RETURN {
    uint16_t length = 0, id = 4404;
    uint8_t result = 0; // 1: cancelled
};
struct CMSG_PATROL_END {
    uint16_t length = 0, id = 4405;
};
