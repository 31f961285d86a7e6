#pragma once
#include "Protocol/Message.h"

// 21400-21401: game events that are pushed to players, between servers

struct SMSG_GAME_EVENT_PUSH {
    uint16_t length = 0, id = 21400;
    uint64_t id1 = 0, id2 = 0;
    std::string text;
};
struct SMSG_PUSH_MSG {
    uint16_t length = 0, id = 21401;
    uint8_t flag = 0;
    uint64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
};
