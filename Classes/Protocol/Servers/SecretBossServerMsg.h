/*
 * Handles stakes of gold between servers: asking for the pool and its ranks, adding gold and
 * taking a share off. The mode goes along in all of them, and winnerKey names what was staked on.
 */
#pragma once
#include "Protocol/Events/SecretBossMsg.h"

// 21550-21554: the stakes on the relic boss, between servers

struct SMSG_STAKE_INFO_REQUEST {
    uint16_t length = 0, id = 21550;
    uint8_t mode = 0;
    int32_t displayNumber = 0;
    int64_t winnerKey = 0;
};
struct SMSG_STAKE_INFO_RETURN {
    uint16_t length = 0, id = 21551;
    uint8_t mode = 0;
    int64_t poolGold = 0, gold = 0;
    List32<StakeRankInfo> ranks;
};
struct SMSG_STAKE_DELETE_GOLD_PER_REQUEST {
    uint16_t length = 0, id = 21552;
    uint8_t mode = 0;
    StakeRankInfo rankInfo;
    std::pair<int32_t, int32_t> goldPerPair;
};
struct SMSG_STAKE_DELETE_GOLD_PER_RETURN {
    uint16_t length = 0, id = 21553;
    uint8_t mode = 0;
    int64_t winnerKey = 0, gold = 0;
    std::pair<int32_t, int32_t> goldPerPair;
    std::string playerName;
};
struct SMSG_STAKE_ADD_GOLD {
    uint16_t length = 0, id = 21554;
    int32_t displayNumber = 0;
    int64_t winnerKey = 0, gold = 0;
    // Stands last here, but directly after id in the other four records.
    uint8_t mode = 0;
};
