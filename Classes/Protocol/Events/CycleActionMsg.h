#pragma once
#include "Protocol/Elements.h"

// 700-705: events that come round again and again

struct CycleActionRankRecord { // one row of a rank history
    uint32_t entryId = 0;
    std::string playerName, leagueName;
};
struct SCycleActionRankRecord {
    uint32_t entryId = 0;
    std::string playerName, leagueName;
    uint32_t serverId = 0;
};
using ClientCycleActionRankRecord = SCycleActionRankRecord; // a row with its server, as the client keeps it
// The marks that one kind of task earns.
struct SCycleActionMarkRuleConfig {
    std::map<uint32_t, int32_t> ruleValues;
};

struct CMSG_QUERY_CYCLE_ACTION {
    uint16_t length = 0, id = 700;
    uint32_t activityId = 0;
};
struct CMSG_SYNC_CYCLE_ACTION {
    uint16_t length = 0, id = 701;
    struct SMarkAwardInfo { // for reaching so many points
        uint32_t markThreshold = 0;
        std::vector<NumberValue> items;
    };
    struct STopAwardInfo { // for the places from rankFrom up to, but without, rankTo
        uint32_t rankFrom = 0, rankTo = 0;
        std::vector<NumberValue> items;
    };
    uint32_t activityId = 0;
    int64_t score = 0, markScore = 0;
    int32_t rank = 0; // below 1: not ranked
    int64_t scoreGap = 0;
    std::vector<uint32_t> tasks; // the kinds that earn points
    std::vector<SMarkAwardInfo> markAwards;
    std::vector<STopAwardInfo> topAwards;
    std::vector<std::pair<uint32_t, int64_t>> taskValues; // kind, progress in 1/10,000
    std::vector<std::string> markAwardGroups;             // a decimal number for each mark award
    int64_t rankMinScore = 0;
};
struct CMSG_SYNC_CYCLE_ACTION_ID {
    uint16_t length = 0, id = 702;
    struct SActionInfo { // also how the client describes the rounds of its other timed events
        uint32_t activityId = 0;
        uint8_t globalAction = 0; // 1: ranked across servers
        int64_t firstRoundTime = 0;
        int64_t endTime = 0; // only set by the client, for events with a fixed window
        int64_t roundDuration = 0, roundInterval = 0;
        std::vector<uint32_t> startNoticeMinutes, endNoticeMinutes;
        std::vector<SCycleActionMarkRuleConfig> markRules; // for the task kinds 1, 2, ...
        uint32_t actionParam = 0;
        int64_t serverAgeRequired = 0; // seconds
        void wire(auto& w)
        {
            w(activityId, globalAction, firstRoundTime, roundDuration, roundInterval, startNoticeMinutes,
              endNoticeMinutes, markRules, actionParam, serverAgeRequired);
        }
    };
    std::vector<SActionInfo> actions;
    std::vector<uint8_t> leagueActivity; // for each action: 1 when leagues compete; may be shorter
    void wire(auto& w)
    {
        w(length, id, actions);
        w.count(leagueActivity);
        w.each(leagueActivity, [&](uint8_t& flag) {
            bool on = flag;
            w(on);
            flag = on;
        });
    }
};
struct CMSG_CYCLE_ACTION_RANK_RECORD_REQUEST {
    uint16_t length = 0, id = 703;
    uint32_t activityId = 0;
};
struct CMSG_CYCLE_ACTION_RANK_RECORD_RETURN {
    uint16_t length = 0, id = 704;
    uint32_t activityId = 0;
    std::vector<CycleActionRankRecord> records; // best first
    std::vector<uint32_t> serverIds;            // of the records; may be shorter
};
struct CMSG_GLOBAL_CYCLE_ACTION_RANK_RECORD_REQUEST {
    uint16_t length = 0, id = 705;
    uint32_t activityId = 0;
};
