/*
 * Passes an invitation and later news about the invited player between servers: gold charged, a
 * higher city level, a new name. Every message starts its payload with the same two 64-bit values,
 * and what follows depends on the event.
 */
#pragma once
#include "Protocol/Message.h"

// 22250-22254: invitations through the social network, between servers

struct SMSG_FB_INVITE_REQUEST {
    uint16_t length = 0, id = 22250;
    uint64_t value1 = 0, value2 = 0;
    uint32_t number1 = 0, number2 = 0, number3 = 0;
    std::string text1;
};
struct SMSG_FB_INVITE_RESP {
    uint16_t length = 0, id = 22251;
    uint64_t value1 = 0, value2 = 0;
    uint8_t byte1 = 0;
};
struct SMSG_INVITER_CHARGE_GOLD {
    uint16_t length = 0, id = 22252;
    uint64_t value1 = 0, value2 = 0;
    uint32_t number1 = 0, number2 = 0;
};
struct SMSG_INVITER_CITY_LEVELUPGRADE {
    uint16_t length = 0, id = 22253;
    uint64_t value1 = 0, value2 = 0;
    uint32_t cityLevel = 0;
};
struct SMSG_INVITER_CHANGE_NAME {
    uint16_t length = 0, id = 22254;
    uint64_t value1 = 0, value2 = 0;
    uint32_t number1 = 0;
    std::string name;
};
