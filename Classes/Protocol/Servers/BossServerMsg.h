/*
 * Tells servers of bosses attacked, refreshed, created or removed; the last three use lists, so
 * one message covers several bosses.
 */
#pragma once
#include "Protocol/Message.h"

// 22000-22003: bosses on the map, between servers

struct SMSG_ATTACK_BOSS_RESULT {
    uint16_t length = 0, id = 22000;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint64_t value2 = 0;
};
struct SMSG_REFRESH_BOSS {
    uint16_t length = 0, id = 22001;
    SignedCount<std::vector<uint32_t>> bossValues;
};
struct SMSG_CREATE_BOSS {
    uint16_t length = 0, id = 22002;
    struct BoosInfo {
        uint32_t number1 = 0, number2 = 0;
        uint16_t short1 = 0, short2 = 0;
        uint64_t value1 = 0;
    };
    SignedCount<std::vector<BoosInfo>> bosses;
};
// Removal names a boss by its position alone, with x and y from 0 to 65535.
struct SMSG_DETELE_BOSS {
    uint16_t length = 0, id = 22003;
    struct BossPos {
        uint16_t x = 0, y = 0;
    };
    SignedCount<std::vector<BossPos>> positions;
};
