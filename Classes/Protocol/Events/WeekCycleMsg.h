#pragma once
#include "Protocol/Elements.h"

// 5000-5003: the weekly task event

struct CMSG_SYNC_WEEK_CYCLE_ACTION {
    uint16_t length = 0, id = 5000;
    uint32_t cycleId = 0;
    int64_t beginTime = 0, endTime = 0;
    uint32_t themeId = 0; // 0: follows from the cycle
    uint32_t cycleParam = 0;
    std::set<int32_t> claimedTaskIds;
    std::map<int32_t, std::map<int32_t, int32_t>> taskProgress; // by task kind and condition key
};
struct CMSG_WEEK_CYCLE_AWARD_REQUEST {
    uint16_t length = 0, id = 5001;
    uint32_t taskId = 0;
};
struct CMSG_WEEK_CYCLE_AWARD_RETURN {
    uint16_t length = 0, id = 5002;
    uint32_t taskId = 0;
    List32<NumberValue> rewards;
};
struct CMSG_SYNC_WEEK_CYCLE_ONE_QUEST_INFO {
    uint16_t length = 0, id = 5003;
    uint32_t taskKind = 0;
    uint32_t conditionKey = 0; // 0: all tasks of the kind
    int64_t progressDelta = 0;
};
