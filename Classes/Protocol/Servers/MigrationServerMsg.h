/*
 * Moves a player to another server through pairs of request and result: the migration itself,
 * making a player invalid, a check beforehand and a rank query. Each result has the id directly
 * after its request, such as 21204 and 21205.
 */
#pragma once
#include "Protocol/Message.h"

// 21200-21207: players who move to another server, between servers

struct SMSG_PLAYER_MIGRATE {
    uint16_t length = 0, id = 21200;
    // Nested because it serves only as the entry of records below.
    struct MigrateRecord {
        std::string text;
        uint16_t value = 0;
    };
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint16_t value2 = 0, value3 = 0;
    std::vector<MigrateRecord> records;
};
struct SMSG_PLAYER_MIGRATE_RESULT {
    uint16_t length = 0, id = 21201;
    int32_t result = -1; // -1: not set
};
struct SMSG_PLAYER_INVALID {
    uint16_t length = 0, id = 21202;
    uint64_t id1 = 0;
    uint32_t value = 0;
};
struct SMSG_PLAYER_INVALID_RESULT {
    uint16_t length = 0, id = 21203;
    uint64_t id1 = 0;
};
struct SMSG_PLAYER_MIGRATE_CHECK {
    uint16_t length = 0, id = 21204;
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint16_t value2 = 0;
};
// Does not repeat id1 of the check, so the receiver needs another way to know the player. A result
// still at -1 means that nobody filled it in.
struct SMSG_PLAYER_MIGRATE_CHECK_RESULT {
    uint16_t length = 0, id = 21205;
    int32_t result = -1; // -1: not set
    uint32_t value = 0;
    uint16_t value2 = 0;
};
struct SMSG_PLAYER_MIGRATE_GET_RANK {
    uint16_t length = 0, id = 21206;
    uint64_t id1 = 0;
};
struct SMSG_PLAYER_MIGRATE_GET_RANK_RESULT {
    uint16_t length = 0, id = 21207;
    uint32_t value = 0;
    uint64_t id1 = 0;
};
