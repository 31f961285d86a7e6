/*
 * Brings the windows of drop events, the items dropped at a building and the plans for merging
 * servers.
 */
#pragma once
#include "Protocol/Elements.h"

// 3300-3302: item drop events and server merges

struct MergeServerActionData {
    int64_t beginTime = 0, endTime = 0;
    std::set<int32_t> serverIds;
    uint32_t noticeNumber = 0, tipDays = 0;
    int64_t firstNoticeTime = 0, secondNoticeTime = 0;
};

struct CMSG_QUERY_SPECIAL_EVENT_RETURN {
    uint16_t length = 0, id = 3300;
    struct SpecialEventInfo {
        uint32_t groupId = 0;
        int64_t beginTime = 0, endTime = 0;
    };
    std::vector<SpecialEventInfo> events;
};
struct CMSG_SPECIAL_EVENT_DROP {
    uint16_t length = 0, id = 3301;
    uint16_t buildingId = 0; // from which the items fly
    List32<NumberValue> drops;
};
struct CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG {
    uint16_t length = 0, id = 3302;
    std::map<int32_t, MergeServerActionData> merges;
    // The wire holds id and window for each merge, then id and notice data for each. Merges 3 and
    // 7 travel as 3, 7, 3, 7, so both loops must stay separate.
    void wire(auto& w) // in two passes over the merges, each with their ids
    {
        std::vector<int32_t> ids;
        // When writing, this fixes the count and order; when reading into an empty map, the ids
        // come from the wire.
        for (auto& [mergeId, merge] : merges)
            ids.push_back(mergeId);
        w(length, id);
        w.count(ids);
        w.each(ids, [&](int32_t& mergeId) {
            w(mergeId);
            // Stops before merges[mergeId] can add an entry under an id that was not read
            // properly.
            if (!w.ok()) return;
            auto& merge = merges[mergeId];
            w(merge.beginTime, merge.endTime, merge.serverIds);
        });
        w.each(ids, [&](int32_t& mergeId) {
            w(mergeId);
            if (!w.ok()) return;
            // Finds the merge by the id just read, so the second pass need not follow the order of
            // the first.
            auto& merge = merges[mergeId];
            w(merge.noticeNumber, merge.tipDays, merge.firstNoticeTime, merge.secondNoticeTime);
        });
    }
};
