/*
 * Carries the war king event's schedule, scores and rank records. Several events can be listed at
 * once in 5250, so each later message names its activityId, and the replies repeat the stage as
 * well.
 */
#pragma once
#include "Protocol/Message.h"

// 5250-5254: the war king event, whose rounds are cut into stages

struct TaskMark {
    uint32_t taskType = 0;
    int64_t taskMark = 0;
};
struct WarKingActionRankRecord {
    uint32_t recordValue = 0;
    std::string primaryText, secondaryText;
};

struct CMSG_SYNC_WAR_KING_ACTION_ID {
    uint16_t length = 0, id = 5250;
    struct SActionInfo {
        uint32_t activityId = 0;
        int64_t startTime = 0;
        uint32_t duration = 0, interval = 0; // of a round
        // Starts at 0, so check it before dividing a round by it; a duration of 300 and a
        // stageLength of 100 make three stages.
        int32_t stageLength = 0;
    };
    std::vector<SActionInfo> actions;
};
struct CMSG_QUERY_WAR_KING_ACTION {
    uint16_t length = 0, id = 5251;
    uint32_t activityId = 0;
    uint32_t stage = 0; // 0: the whole event
};
struct CMSG_SYNC_WAR_KING_ACTION {
    uint16_t length = 0, id = 5252;
    uint32_t activityId = 0;
    int32_t stage = 0;
    uint32_t extraInt = 0;
    int64_t stageScore = 0, markPoints = 0;
    // Places count from 1 here, unlike the world boss event, where 0 is the first place.
    int32_t stageRank = 0; // below 1: not ranked
    int64_t scoreToNextRank = 0;
    uint64_t rankEntryScore = 0;
    int64_t totalScore = 0;
    int32_t totalRank = 0;
    uint64_t extraLong1 = 0, extraLong2 = 0;
    std::vector<TaskMark> taskMarks;
};
struct CMSG_WAR_KING_ACTION_RANK_RECORD_REQUEST {
    uint16_t length = 0, id = 5253;
    uint32_t activityId = 0;
    int32_t stage = 0;
};
struct CMSG_WAR_KING_ACTION_RANK_RECORD_RETURN {
    uint16_t length = 0, id = 5254;
    uint32_t activityId = 0;
    int32_t stage = 0;
    std::vector<WarKingActionRankRecord> records;
};
