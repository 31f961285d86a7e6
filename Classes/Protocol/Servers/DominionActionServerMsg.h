/*
 * Asks another server for the scores, history or king of its royal city war. The three requests
 * share one layout and differ by id; the returns carry serverId and playerId behind lists or
 * strings of varying length, so these have to be read first.
 */
#pragma once
#include "Protocol/Wars/DominionActionMsg.h"

// 20350-20355: the war for the royal city of another server, between servers; the player is the one who asks

struct SMSG_QUERY_SERVER_DOMINION_ACTION_INTEGRAL_REQUEST {
    uint16_t length = 0, id = 20350;
    int32_t serverId = 0;
    int64_t playerId = 0;
};
struct SMSG_QUERY_SERVER_DOMINION_ACTION_INTEGRAL_RETURN {
    uint16_t length = 0, id = 20351;
    List32<Integral_Data> entries;
    int32_t serverId = 0;
    int64_t playerId = 0;
};
struct SMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_REQUEST {
    uint16_t length = 0, id = 20352;
    int32_t serverId = 0;
    int64_t playerId = 0;
};
struct SMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_RETURN {
    uint16_t length = 0, id = 20353;
    uint8_t lastBatch = 0;
    List32<History_Data> entries;
    int32_t serverId = 0;
    int64_t playerId = 0;
};
struct SMSG_QUERY_SERVER_KING_INFO_REQUEST {
    uint16_t length = 0, id = 20354;
    int32_t serverId = 0;
    int64_t playerId = 0;
};
struct SMSG_QUERY_SERVER_KING_INFO_RETURN {
    uint16_t length = 0, id = 20355;
    // kingLordId has 32 bits and playerId 64, so one cannot stand in for the other; the king's
    // fields describe the answer, playerId the asker.
    int32_t kingLordId = 0, leagueFlag = 0;
    std::string kingName, spareText, leagueName;
    int32_t serverId = 0;
    int64_t playerId = 0;
};
