#pragma once
#include "Protocol/Message.h"

// 600-602, 950, 3400-3402: items that switch on a buff of the city, the buffs that run, the player's effects

struct StatusInfo { // a buff that runs
    int32_t buffId = 0, value = 0, secondsLeft = 0, extraValue = 0;
};
struct StatusInfoEx { // a buff item that cannot be used yet
    int32_t coolDownId = 0, secondsLeft = 0;
};

struct CMSG_CITY_BUFF_USE {
    uint16_t length = 0, id = 600;
    uint8_t buffId = 0;
    int32_t itemId = 0, count = 1;
};
struct CMSG_CITY_BUFF_GET_USE { // buys the item and uses it
    uint16_t length = 0, id = 601;
    uint8_t buffId = 0;
    int32_t itemId = 0, count = 1;
};
struct CMSG_CITY_BUFF_GET_USE_RETURN {
    uint16_t length = 0, id = 602;
    uint8_t result = 0; // 2: too little gold, 3: not in the dark land
};
struct CMSG_EFFECT_INFO {
    uint16_t length = 0, id = 950;
    std::map<int32_t, int32_t> effects;
};
struct CMSG_STATUS_INFO {
    uint16_t length = 0, id = 3400;
    std::vector<StatusInfo> buffs;
};
struct CMSG_STATUS_TIP {
    uint16_t length = 0, id = 3401;
    int32_t itemId = 0;
};
struct CMSG_STATUS_EXTRA_INFO {
    uint16_t length = 0, id = 3402;
    std::vector<StatusInfoEx> coolDowns;
};
