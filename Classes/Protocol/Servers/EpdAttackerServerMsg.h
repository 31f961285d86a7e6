/*
 * Carries a question about an attack and its answer, which repeats the question's fields and puts
 * a text before the flag.
 */
#pragma once
#include "Protocol/Message.h"

// 20600-20601: who attacks a league, between servers

struct SMSG_EPD_ATTACKER_REQUEST {
    uint16_t length = 0, id = 20600;
    uint16_t epdWord = 0;
    uint64_t epdIdA = 0, epdIdB = 0;
    uint8_t epdFlag = 0;
};
struct SMSG_EPD_ATTACKER_RETURN {
    uint16_t length = 0, id = 20601;
    uint16_t epdWord = 0;
    uint64_t epdIdA = 0, epdIdB = 0;
    std::string epdText;
    uint8_t epdFlag = 0;
};
