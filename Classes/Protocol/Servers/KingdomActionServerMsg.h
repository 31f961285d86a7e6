/*
 * Carries a kingdom event between servers: its state, requests for ranks and values, the matching
 * of servers and the final marks. Requests and answers often order their shared kinds of fields
 * differently, so an answer cannot be filled by copying a request's block.
 */
#pragma once
#include "Protocol/Events/CycleActionMsg.h"

// 22300-22315: the kingdom expedition, between servers

struct SMSG_SYNC_KINGDOM_ACTION_INFO {
    uint16_t length = 0, id = 22300;
    uint32_t number1 = 0;
    bool flag1 = false;
    uint64_t value1 = 0;
};
struct SMSG_REQUEST_KINGDOM_ACTION_RANK {
    uint16_t length = 0, id = 22301;
    uint32_t number1 = 0, number2 = 0;
    uint64_t value1 = 0, value2 = 0, value3 = 0;
};
struct SMSG_RESPONSE_KINGDOM_ACTION_RANK {
    uint16_t length = 0, id = 22302;
    // The answer begins with a 64-bit value, whereas the request 22301 begins with two 32-bit
    // numbers. Equal member names do not mean equal positions.
    uint64_t value1 = 0;
    uint32_t number1 = 0, number2 = 0;
    uint64_t value2 = 0, value3 = 0;
};
struct SMSG_KINGDOM_ACTION_RANK_RECORD_REQUEST {
    uint16_t length = 0, id = 22303;
    uint32_t number1 = 0, number2 = 0;
    uint64_t value1 = 0;
};
struct SMSG_KINGDOM_ACTION_RANK_RECORD_RETURN {
    uint16_t length = 0, id = 22304;
    uint32_t number1 = 0;
    uint64_t value1 = 0;
    std::vector<SCycleActionRankRecord> records;
};
struct SMSG_SYNC_KINGDOM_ACTION_RANK {
    uint16_t length = 0, id = 22305;
    uint32_t number1 = 0;
    // The second half of each pair is unsigned, while the ranks in 21844 use int32_t. A negative
    // number cannot be carried here.
    std::vector<std::pair<uint64_t, uint32_t>> ranks;
};
struct SMSG_KINGDOM_ACTION_VALUE_REQUEST {
    uint16_t length = 0, id = 22306;
    uint32_t number1 = 0;
    uint64_t value1 = 0;
};
struct SMSG_SYNC_KINGDOM_ACTION_VALUE {
    uint16_t length = 0, id = 22307;
    uint32_t number1 = 0;
    uint64_t value1 = 0, value2 = 0, value3 = 0, value4 = 0;
    uint8_t byte1 = 0;
    uint32_t number2 = 0;
};
struct SMSG_ADD_KINGDOM_ACTION_SERVER_VALUE {
    uint16_t length = 0, id = 22308;
    uint32_t number1 = 0;
    uint64_t value1 = 0;
};
struct SMSG_KINGDOM_ACTION_GEN_RESOURCE {
    uint16_t length = 0, id = 22309;
    uint8_t byte1 = 0;
};
struct SMSG_GS_LEAGUE_TOP10_POWER_REQUEST {
    // Nothing but the header: the id alone is the request.
    uint16_t length = 0, id = 22310;
};
struct SMSG_GS_LEAGUE_TOP10_POWER_RESPONSE {
    uint16_t length = 0, id = 22311;
    uint32_t number1 = 0;
    // One number and one 64-bit value come back, not a list.
    uint64_t value1 = 0;
};
struct SMSG_CROSS_BATTLE_MATCH_SERVER_ID_REQUEST {
    uint16_t length = 0, id = 22312;
    uint32_t number1 = 0, number2 = 0;
    uint64_t value1 = 0;
};
struct SMSG_CROSS_BATTLE_MATCH_SERVER_ID_RESPONSE {
    uint16_t length = 0, id = 22313;
    uint32_t number1 = 0;
    uint64_t value1 = 0;
    // Starts as false, so a positive answer has to be set explicitly.
    bool flag1 = false;
};
struct SMSG_SYNC_CROSS_BATTLE_MATCH_SERVERINFO {
    uint16_t length = 0, id = 22314;
    // Holds the whole table as number pairs, where 22313 answers for a single request.
    KeepMap<uint32_t, uint32_t> matchTable;
};
struct SMSG_SYNC_CROSS_CYCLE_ACTION_MARK {
    uint16_t length = 0, id = 22315;
    uint32_t number1 = 0;
    uint64_t value1 = 0;
    uint32_t number2 = 0, number3 = 0;
    uint64_t value2 = 0;
    uint8_t byte1 = 0;
    std::string text1, text2;
};
