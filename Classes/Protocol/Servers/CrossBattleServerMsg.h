/*
 * Loads players into a battle between servers and reports their losses afterwards. Losses nest
 * three deep: a message lists players, a player lists hero changes, and a change maps numbers to
 * 64-bit values.
 */
#pragma once
#include "Protocol/Message.h"

// 20800-20802: players and losses of a battle between servers

struct BattleHeroChangeInfo {
    int32_t valueA = 0, valueB = 0, valueC = 0, valueD = 0;
    std::map<int32_t, int64_t> values;
};

struct SMSG_LOAD_BATTLE_PLAYER_REQUEST {
    struct PlayerInfo {
        int64_t playerId = 0;
        int32_t valueA = 0;
    };
    uint16_t length = 0, id = 20800;
    int32_t valueA = 0;
    std::vector<PlayerInfo> players;
    int32_t valueB = 0, valueC = 0;
    uint8_t valueD = 0;
};
struct SMSG_LOAD_BATTLE_PLAYER_RESPONSE {
    uint16_t length = 0, id = 20801;
    int32_t valueA = 0, valueB = 0;
    bool flag = false;
    int16_t valueC = 0, valueD = 0;
    std::string text;
    void wire(auto& w)
    {
        // The flag travels as a byte, so the same method can write it and read it back.
        uint8_t flagByte = flag;
        w(length, id, valueA, valueB, flagByte, valueC, valueD, text);
        // On reading, 1 gives true, while 0 and 2 both give false; on writing, the byte is 0 or 1
        // and the flag stays as it was.
        flag = flagByte == 1; // other values do not count
    }
};
struct SMSG_CROSS_BATTLE_LOSS {
    struct PlayerLoss {
        int64_t playerId = 0;
        int32_t valueA = 0, valueB = 0;
        std::vector<BattleHeroChangeInfo> heroChanges;
    };
    uint16_t length = 0, id = 20802;
    std::vector<PlayerLoss> players;
    uint8_t valueA = 0, valueB = 0;
};
