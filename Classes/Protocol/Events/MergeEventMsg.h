/*
 * Sends the event's window and its reward entries separately, then lets the client claim one entry
 * by its reward id.
 */
#pragma once
#include "Protocol/Message.h"

// 5750-5753: the event of merged servers

struct MergeEventEntry {
    int32_t rewardId = 0, progress = 0, state = 0;
};

struct CMSG_SYNC_MERGE_EVNET_ACTION {
    uint16_t length = 0, id = 5750;
    // Keyed by rewardId, the same id that 5752 claims and 5753 returns, so a reply leads straight
    // to its entry.
    Keyed<MergeEventEntry, &MergeEventEntry::rewardId, ListRule{.countWidth = 1}> entries;
};
struct CMSG_SYNC_MERGE_EVNET_ACTION_CONFIG {
    uint16_t length = 0, id = 5751;
    int32_t activityId = 0, eventType = 0;
    int64_t beginTime = 0, endTime = 0;
};
struct CMSG_MERGE_EVNET_REWARD_REQUEST {
    uint16_t length = 0, id = 5752;
    int32_t rewardId = 0;
};
struct CMSG_MERGE_EVNET_REWARD_RETURN {
    uint16_t length = 0, id = 5753;
    int32_t rewardId = 0;
    uint8_t result = 0;
};
