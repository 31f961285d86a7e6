#pragma once
#include "Protocol/Message.h"

// 22200-22204: the monsters of holy places, between servers.
// Fields without a known meaning are named by their width: id 64 bits, value 16 or 32, flag 8.

struct SMSG_ATTACK_HOLY_PLACE_MONSTER {
    uint16_t length = 0, id = 22200;
    uint32_t value1 = 0;
    int64_t id1 = 0, objectId = 0;
    uint32_t dominionId = 0;
    uint16_t tileX = 0, tileY = 0;
    uint32_t value2 = 0;
    std::vector<uint32_t> values;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    int64_t id2 = 0;
};
struct SMSG_ATTACK_HOLY_PLACE_MONSTER_RESULT {
    uint16_t length = 0, id = 22201;
    int64_t id1 = 0;
    uint8_t flag = 0;
    int64_t id2 = 0;
    uint32_t value = 0;
    std::vector<uint32_t> values;
};
struct SMSG_DOMINION_REFRESH_MONSTER {
    uint16_t length = 0, id = 22202;
    int32_t dominionId = 0;
};
struct SMSG_ADD_HOLY_PLACE_MONSTER {
    uint16_t length = 0, id = 22203;
    uint8_t flag = 0;
    int64_t objectId = 0;
    int32_t dominionId = 0;
    uint16_t tileX = 0, tileY = 0;
    int32_t hpRate = 0;
    std::vector<uint32_t> values;
};
struct SMSG_DELETE_HOLY_PLACE_MONSTER {
    uint16_t length = 0, id = 22204;
    int64_t objectId = 0;
    uint16_t tileX = 0, tileY = 0;
};
