/*
 * Carries a league boss through its life: a request to create it and the answer, then messages to
 * add, update and delete it. The last three share one run of fields, from value1 to value2. Add
 * puts byte1 before it and number2 and bossValues behind it, update adds only number2, and delete
 * stops at value2.
 */
#pragma once
#include "Protocol/Message.h"

// 22100-22104: league bosses, between servers

struct SMSG_LEAGUE_BOSS_CREATE_REQUEST {
    uint16_t length = 0, id = 22100;
    uint64_t value1 = 0;
    uint32_t number1 = 0, number2 = 0;
    uint16_t short1 = 0, short2 = 0;
    uint32_t number3 = 0;
};
struct SMSG_LEAGUE_BOSS_CREATE_RETURN {
    uint16_t length = 0, id = 22101;
    uint64_t value1 = 0;
    uint32_t number1 = 0, number2 = 0;
    uint8_t byte1 = 0;
    uint16_t short1 = 0, short2 = 0;
};
struct SMSG_ADD_LEAGUE_BOSS {
    uint16_t length = 0, id = 22102;
    uint8_t byte1 = 0;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint16_t short1 = 0, short2 = 0;
    uint64_t value2 = 0;
    uint32_t number2 = 0;
    std::vector<uint32_t> bossValues;
};
struct SMSG_UPDATE_LEAGUE_BOSS {
    uint16_t length = 0, id = 22103;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint16_t short1 = 0, short2 = 0;
    uint64_t value2 = 0;
    uint32_t number2 = 0;
};
struct SMSG_DELETE_LEAGUE_BOSS {
    uint16_t length = 0, id = 22104;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint16_t short1 = 0, short2 = 0;
    uint64_t value2 = 0;
};
