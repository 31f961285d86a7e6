/*
 * Keeps the league contest in step between servers: state and start of the activity, scores,
 * ranks, match groups and rewards. Servers ask with the request records and get lists back, while
 * the SYNC records have no request beside them except for the action info, which can also be asked
 * for by serverId.
 */
#pragma once
#include "Protocol/Wars/MobilizationMsg.h"

// 21250-21261: the mobilization, between servers

struct MobilizationLeagueInfo {
    int64_t leagueId = 0, score = 0;
    int32_t serverId = 0;
    uint8_t leagueLevel = 0;
    std::string leagueName, leagueShortName;
};
struct LeagueMatchInfo {
    int64_t leagueId = 0;
    int32_t groupId = 0;
    uint8_t leagueLevel = 0;
};

struct SMSG_SYNC_AS_HEARTBEAT {
    uint16_t length = 0, id = 21250;
    uint8_t status = 0;
    int32_t serverId = 0;
};
struct SMSG_SYNC_MOBILIZATION_ACTION_INFO {
    uint16_t length = 0, id = 21251;
    int32_t activityId = 0;
    bool opened = false;
    int64_t beginTime = 0;
};
struct SMSG_REQUEST_MOBILIZATION_ACTION_INFO {
    uint16_t length = 0, id = 21252;
    int32_t serverId = 0;
};
// Sends one league's score with its names. leagueLevel has 32 bits here but 8 in
// MobilizationLeagueInfo and LeagueMatchInfo, so copying it over cuts off higher bits: 300 would
// become 44.
struct SMSG_SYNC_MOBILIZATION_ACTION_MARK {
    uint16_t length = 0, id = 21253;
    int32_t activityId = 0;
    int64_t leagueId = 0;
    int32_t serverId = 0, leagueLevel = 0;
    int64_t score = 0;
    std::string leagueName, leagueShortName;
    int32_t iconId = 0;
};
struct SMSG_MOBILIZATION_ACTION_RANK_REQUEST {
    uint16_t length = 0, id = 21254;
    int32_t history = 0, serverId = 0;
    int64_t leagueId = 0;
    int32_t leagueLevel = 0;
};
// Repeats history, leagueId and serverId of the request, in another order and without leagueLevel.
struct SMSG_MOBILIZATION_ACTION_RANK_RETURN {
    uint16_t length = 0, id = 21255;
    int32_t history = 0;
    int64_t leagueId = 0;
    int32_t serverId = 0;
    std::vector<MobilizationActionRankRecord> ranks;
};
struct SMSG_GS_LEAGUE_MOBILIZATION_REQUEST {
    uint16_t length = 0, id = 21256;
};
struct SMSG_GS_LEAGUE_MOBILIZATION_RESPONSE {
    uint16_t length = 0, id = 21257;
    std::vector<MobilizationLeagueInfo> leagues;
};
struct SMSG_MOBILIZATION_MATCH_INFO_REQUEST {
    uint16_t length = 0, id = 21258;
    int32_t serverId = 0;
};
struct SMSG_MOBILIZATION_MATCH_INFO_RESPONSE {
    uint16_t length = 0, id = 21259;
    std::vector<LeagueMatchInfo> matches;
};
struct SMSG_SYNC_MOBILIZATION_REWARD_CONFIG {
    uint16_t length = 0, id = 21260;
    // As a map it holds each 8-bit key once, in rising order, so at most 256 reward lists fit.
    std::map<uint8_t, std::vector<NumberValue>> rewards;
};
struct SMSG_SYNC_MOBILIZATION_ACTION_RANK {
    uint16_t length = 0, id = 21261;
    std::vector<std::pair<int64_t, int32_t>> ranks; // league, its place
    // Sets drop duplicates and sort the ids, unlike ranks above, which keeps the order it was
    // filled in.
    std::set<uint64_t> idSetA, idSetB, idSetC;
};
