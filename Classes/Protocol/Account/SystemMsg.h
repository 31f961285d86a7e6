#pragma once
#include "Protocol/Message.h"

// 2, 3450-3457, 3700: keep-alive, server time, notices

struct CMSG_KEEPLIVE {
    uint16_t length = 0, id = 2;
};
struct CMSG_SYSTEM_MESSAGE {
    uint16_t length = 0, id = 3450;
    int32_t messageId = 0; // its text and kind stand in the client's message table
    std::string params;
};
struct CMSG_KEEP_LIVE_TEST { // the server returns it unchanged
    uint16_t length = 0, id = 3451;
    uint64_t clientTimeMs = 0;
};
struct CMSG_SYN_SERVER_TIME { // the server returns it with its time
    uint16_t length = 0, id = 3452;
    uint64_t clientTimeMs = 0;
    int64_t serverTime = 0;
};
struct CMSG_SERVER_MAINTAIN {
    uint16_t length = 0, id = 3453;
};
struct RewardBoxItem {
    int32_t itemId = 0, count = 0;
};
struct CMSG_REWARD_BOX {
    uint16_t length = 0, id = 3454;
    List32<RewardBoxItem> rewards;
};
struct CMSG_NPC_HELP_REQUEST {
    uint16_t length = 0, id = 3455;
    uint8_t helpType = 0;
};
struct CMSG_NPC_HELP_RETURN {
    uint16_t length = 0, id = 3456;
    uint8_t helpType = 0;
};
struct CMSG_TIME_REFRESH {
    uint16_t length = 0, id = 3457;
    uint8_t refreshType = 0;
};
struct CMSG_WEB_PLACARD { // a notice for the marquee
    uint16_t length = 0, id = 3700;
    uint8_t repeatCount = 0;
    std::string text;
};
