#pragma once
#include "Protocol/Message.h"

// 20692-20693: may a player enter the league battle, between servers

struct SMSG_LEAGUE_BATTLE_ENTER_CHECK_REQUEST {
    uint16_t length = 0, id = 20692;
    uint32_t number1 = 0;
    uint64_t value1 = 0, value2 = 0;
};
struct SMSG_LEAGUE_BATTLE_ENTER_CHECK_RETURN {
    uint16_t length = 0, id = 20693;
    uint64_t value1 = 0;
};
