/*
 * Passes timed actions and their ranks between servers. actionType is the key that begin, end,
 * score and rank messages share; the activityId appears only in the nested action info. Scores go
 * out with the player and server they belong to, and rank queries come back under the same player
 * and type.
 */
#pragma once
#include "Protocol/Events/CycleActionMsg.h"

// 21300-21310: operation actions, between servers

struct SOperationActionInfoBase {
    uint32_t actionType = 0, activityId = 0;
    int64_t beginTime = 0;
    bool globalAction = false;
};

struct SMSG_SYNC_OPERATION_ACTION_INFO {
    uint16_t length = 0, id = 21300;
    std::vector<SOperationActionInfoBase> actions;
};
struct SMSG_SYNC_OPERATION_ACTION_RANK {
    uint16_t length = 0, id = 21301;
    uint32_t actionType = 0;
    // A list and not a map, so the order of the entries is kept and can itself stand for the
    // place.
    std::vector<std::pair<int64_t, uint32_t>> ranks; // player, server
};
struct SMSG_OPERATION_ACTION_END {
    uint16_t length = 0, id = 21302;
    uint32_t actionType = 0;
};
struct SMSG_OPERATION_ACTION_BEGIN {
    uint16_t length = 0, id = 21303;
    uint32_t actionType = 0;
    int64_t beginTime = 0;
};
struct SMSG_REQUEST_OPERATION_ACTION_RANK {
    uint16_t length = 0, id = 21304;
    uint32_t actionType = 0, serverId = 0;
    int64_t playerId = 0, score = 0, markScore = 0;
};
// Repeats player and type of the request but not its serverId; rank and scoreGap are what it adds.
struct SMSG_RESPONSE_OPERATION_ACTION_RANK {
    uint16_t length = 0, id = 21305;
    int64_t playerId = 0;
    uint32_t actionType = 0, rank = 0;
    int64_t score = 0, scoreGap = 0;
};
struct SMSG_SYNC_OPERATION_ACTION_MARK {
    uint16_t length = 0, id = 21306;
    uint32_t actionType = 0;
    int64_t playerId = 0;
    uint32_t serverId = 0, rank = 0;
    int64_t score = 0;
    // A byte here, while SOperationActionInfoBase has a bool of the same name.
    uint8_t globalAction = 0;
    std::string playerName, leagueName;
};
struct SMSG_OPERATION_ACTION_RANK_RECORD_REQUEST {
    uint16_t length = 0, id = 21307;
    uint32_t actionType = 0, serverId = 0;
    int64_t playerId = 0;
};
struct SMSG_OPERATION_ACTION_RANK_RECORD_RETURN {
    uint16_t length = 0, id = 21308;
    uint32_t actionType = 0;
    int64_t playerId = 0;
    std::vector<SCycleActionRankRecord> records;
};
struct SMSG_SYNC_SINGLE_OPERATION_ACTION_INFO {
    uint16_t length = 0, id = 21309;
    // Separate from the globalAction inside action: setting one leaves the other unchanged, so a
    // sender has to fill both.
    uint8_t globalAction = 0;
    SOperationActionInfoBase action;
};
// Belongs to no action type; it only names an object and a dominion.
struct SMSG_SYNC_DRIVE_ENTER_DOMINION {
    uint16_t length = 0, id = 21310;
    int64_t objectId = 0;
    uint32_t dominionId = 0;
};
