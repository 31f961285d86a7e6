/*
 * Holds the kingdom expedition's messages as plain records, each led by its length and message id.
 * The replies 5204 and 5206 repeat the stage or recordKey that 5203 and 5205 ask with, so an
 * answer can be matched to its question.
 */
#pragma once
#include "Protocol/Events/CycleActionMsg.h"

// 5200-5208: the kingdom expedition, in which servers are matched with each other

struct CMSG_MATCH_SERVER_INFO_REQUEST {
    uint16_t length = 0, id = 5200;
    uint32_t activityId = 0;
};
struct CMSG_MATCH_SERVER_INFO_RETURN {
    uint16_t length = 0, id = 5201;
    // Fields pass one after another without padding: 2 + 2 + 4 + 1 = 9 bytes here, so sizeof is no
    // measure of the message.
    uint32_t matchServerId = 0; // 0: none
    bool matchPending = false;
};
struct CMSG_SYNC_KINGDOM_ACTION_CONFIG {
    uint16_t length = 0, id = 5202;
    uint32_t configValue = 0;
    uint64_t startTime = 0, endTime = 0;
    int32_t activeLength = 0, pauseLength = 0;
    uint32_t configValue2 = 0;
    uint64_t configValue3 = 0;
};
struct CMSG_QUERY_KINGDOM_ACTION {
    uint16_t length = 0, id = 5203;
    uint32_t stage = 0;
};
struct CMSG_SYNC_KINGDOM_ACTION {
    uint16_t length = 0, id = 5204;
    uint32_t stage = 0, actionId = 0;
    uint64_t score = 0, stageValue = 0;
    uint32_t rank = 0;
    uint64_t leagueValue = 0;
    std::vector<NumberValue64> taskMarks;
    uint64_t stageValue2 = 0;
};
struct CMSG_KINGDOM_ACTION_RANK_RECORD_REQUEST {
    uint16_t length = 0, id = 5205;
    uint32_t recordKey = 0;
};
struct CMSG_KINGDOM_ACTION_RANK_RECORD_RETURN {
    uint16_t length = 0, id = 5206;
    uint32_t recordKey = 0;
    std::vector<CycleActionRankRecord> records;
    // Check the index before pairing the two lists: with three records and two servers, records[2]
    // has no server.
    std::vector<uint32_t> recordServers; // of the records; may be shorter
};
struct CMSG_KINGDOM_SERVER_ACTION_VALUE_REQUEST {
    uint16_t length = 0, id = 5207;
};
struct CMSG_KINGDOM_SERVER_ACTION_VALUE_RETURN {
    uint16_t length = 0, id = 5208;
    uint64_t serverScore = 0, serverValue = 0;
    uint32_t serverValue2 = 0;
};
