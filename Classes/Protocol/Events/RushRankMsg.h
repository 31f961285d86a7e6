/*
 * Sends the list of races with their windows in 5700, then answers a query for one rushIndex with
 * the player's own standing and the ranking.
 */
#pragma once
#include "Protocol/Message.h"

// 5700-5702: timed ranking races

struct SRushActionRankData {
    int64_t id = 0;
    uint32_t rank = 0, entryId = 0;
    int64_t score = 0;
    std::string name, leagueName;
};

struct CMSG_SYNC_RUSH_ACTION_CONFIG {
    uint16_t length = 0, id = 5700;
    struct SActionInfo {
        uint32_t rushIndex = 0;
        int64_t beginTime = 0, endTime = 0;
        std::set<int32_t> eventTypes; // whose points count
    };
    std::vector<SActionInfo> actions;
};
struct CMSG_QUERY_RUSH_ACTION {
    uint16_t length = 0, id = 5701;
    uint32_t rushIndex = 0;
};
struct CMSG_SYNC_RUSH_ACTION {
    uint16_t length = 0, id = 5702;
    uint32_t rushIndex = 0;
    int64_t score = 0;
    // By this rule 0 still counts as ranked, so a test for "rank > 0" would drop it.
    int32_t rank = 0; // below 0: not ranked
    int64_t scoreGap = 0, rankMinScore = 0;
    std::vector<SRushActionRankData> ranks; // best first
};
