/*
 * Keeps cycle actions in step between servers: their settings, scores, ranks and end. 20300 and
 * 20309 ask for one player and are answered by 20302 and 20310, while 20303 asks about an
 * activity. The sync messages carry scores, ranks and settings without naming an asker.
 */
#pragma once
#include "Protocol/Events/CycleActionMsg.h"

// 20300-20310: cycle actions, between servers

struct SActionAwardInfo {
    // A span of places shares one list of items, so places 4 to 10 need a single entry.
    uint32_t rankFrom = 0, rankTo = 0;
    std::vector<NumberValue> items;
};
struct SCycleActionInfoBase {
    uint32_t activityId = 0, actionType = 0;
    int64_t firstRoundTime = 0;
    uint8_t globalAction = 0;
    std::vector<SActionAwardInfo> markAwards, topAwards;
    std::vector<uint32_t> tasks;
    uint32_t actionParam = 0;
};

struct SMSG_REQUEST_CYCLE_ACTION_RANK {
    uint16_t length = 0, id = 20300;
    uint32_t activityId = 0, serverId = 0;
    int64_t playerId = 0, score = 0, markScore = 0;
};
struct SMSG_SYNC_CYCLE_ACTION_MARK {
    uint16_t length = 0, id = 20301;
    uint32_t activityId = 0;
    int64_t playerId = 0;
    uint32_t serverId = 0, rank = 0;
    int64_t score = 0;
    uint8_t globalAction = 0;
    std::string playerName, leagueName;
};
struct SMSG_RESPONSE_CYCLE_ACTION_RANK {
    uint16_t length = 0, id = 20302;
    int64_t playerId = 0;
    uint32_t activityId = 0, rank = 0;
    int64_t score = 0, scoreGap = 0;
};
struct SMSG_REQUEST_CYCLE_ACTION_INFO {
    uint16_t length = 0, id = 20303;
    uint32_t activityId = 0;
};
struct SMSG_SYNC_CYCLE_ACTION_RANK {
    uint16_t length = 0, id = 20304;
    uint32_t activityId = 0;
    // The pair holds no place, so the order of the list is all that can tell it; sorting by player
    // id would lose it.
    std::vector<std::pair<int64_t, uint32_t>> ranks; // player, server
    std::vector<SActionAwardInfo> topAwards;
};
struct SMSG_SYNC_CYCLE_ACTION_INFO {
    uint16_t length = 0, id = 20305;
    std::vector<SCycleActionInfoBase> actions;
};
struct SMSG_SYNC_SINGLE_CYCLE_ACTION_INFO {
    uint16_t length = 0, id = 20306;
    // globalAction is found here and again inside action; setting one does not set the other.
    uint8_t globalAction = 0;
    SCycleActionInfoBase action;
};
struct SMSG_SYNC_HEARTBEAT {
    uint16_t length = 0, id = 20307;
    uint8_t globalAction = 0;
    uint32_t serverId = 0;
};
struct SMSG_GLOBAL_CYCLE_ACTION_END {
    uint16_t length = 0, id = 20308;
    uint32_t activityId = 0, serverId = 0;
};
struct SMSG_GLOBAL_CYCLE_ACTION_RANK_RECORD_REQUEST {
    uint16_t length = 0, id = 20309;
    uint32_t activityId = 0, serverId = 0, entryId = 0;
    int64_t playerId = 0;
};
// Returns activityId and playerId but not the serverId and entryId of 20309, which the asker has
// to remember.
struct SMSG_GLOBAL_CYCLE_ACTION_RANK_RECORD_RETURN {
    uint16_t length = 0, id = 20310;
    uint32_t activityId = 0;
    int64_t playerId = 0;
    std::vector<SCycleActionRankRecord> records;
};
