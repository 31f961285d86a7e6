/*
 * Sends the progress and claimed tasks as a snapshot in 1550, then single steps of progress in
 * 1553. Tasks are claimed one by one with 1551, while the score reward has its own request and
 * flag.
 */
#pragma once
#include "Protocol/Elements.h"

// 1550-1555: the tasks of the seven-day king road

struct KingRoadTaskValue {
    uint32_t taskType = 0, taskSubType = 0;
    int64_t progress = 0;
};

struct CMSG_SYNC_KING_ROAD_QUEST_INFO {
    uint16_t length = 0, id = 1550;
    std::set<uint32_t> claimedTaskIds;
    int64_t beginTime = 0, endTime = 0;
    std::vector<KingRoadTaskValue> taskValues;
    uint8_t scoreRewardClaimed = 0;
};
struct CMSG_KING_ROAD_REWARD_REQUEST {
    uint16_t length = 0, id = 1551;
    uint32_t taskId = 0;
};
struct CMSG_KING_ROAD_REWARD_RETURN {
    uint16_t length = 0, id = 1552;
    int32_t taskId = 0;
};
struct CMSG_SYNC_KING_ROAD_ONE_QUEST_INFO {
    uint16_t length = 0, id = 1553;
    uint32_t taskType = 0;
    uint32_t taskSubType = 0; // 0: all of the type
    // With 40 in the snapshot and 5 here the progress is 45; storing the 5 instead would lose the
    // 40.
    int64_t progress = 0;     // added
};
struct CMSG_KING_ROAD_SCORE_REWARD_REQUEST {
    uint16_t length = 0, id = 1554;
    std::set<uint32_t> taskIds;
};
struct CMSG_KING_ROAD_SCORE_REWARD_RETURN {
    uint16_t length = 0, id = 1555;
    List32<NumberValue> rewards;
};
