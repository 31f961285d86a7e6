/*
 * Schedule, league state, scores and rankings of an event fought in rounds. 1600 gives the
 * timetable, 1602 the league's own status within it, and 1605 asks for a start time that comes
 * back in 1606 and is also carried by 1611. The two ranking returns share one row type, whose
 * fields serve for players and leagues alike.
 */
#pragma once
#include "Protocol/Elements.h"

// 1600-1611: the league event against the black knights

struct SKnightActionRankData { // a player or a league
    int64_t id = 0;
    // First place is 0, so a rank shown to players needs 1 added.
    int32_t rank = 0; // from 0
    int32_t serverId = 0;
    int64_t score = 0;
    std::string name, leagueShortName, leagueName;
    int32_t iconId = 0; // a portrait or a flag
};

struct CMSG_SYNC_KNIGHT_ACTION_CONFIG {
    uint16_t length = 0, id = 1600;
    int32_t activityId = 0;
    int64_t firstRoundTime = 0, endTime = 0;
    int32_t roundDuration = 0, roundInterval = 0;
    int64_t extraTime = 0;
};
struct CMSG_KNIGHT_ACTION_REQUEST {
    uint16_t length = 0, id = 1601;
};
struct CMSG_KNIGHT_ACTION_RETURN {
    uint16_t length = 0, id = 1602;
    // A zero test is not enough: with a round that begins at 1000, a leftover 400 from an earlier
    // round also means that no time is set.
    int64_t battleOpenTime = 0; // before the round's begin: not set yet
    uint8_t leagueStatus = 0;
    int32_t defendCount = 0;
};
struct CMSG_KNIGHT_ACTION_DETAIL_REQUEST {
    uint16_t length = 0, id = 1603;
};
struct CMSG_KNIGHT_ACTION_DETAIL_RETURN {
    uint16_t length = 0, id = 1604;
    int32_t leagueRank = 0, personalRank = 0;
    int64_t leagueId = 0, playerId = 0, leagueScore = 0, personalScore = 0;
    int32_t defendCount = 0;
    std::vector<NumberValue64> leagueSources, personalSources;
};
struct CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_REQUEST {
    uint16_t length = 0, id = 1605;
    // Relative seconds, whereas the return answers with battleOpenTime, a point in time.
    int32_t delaySeconds = 0;
};
struct CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_RETURN {
    uint16_t length = 0, id = 1606;
    // The default means accepted, so a refusal has to be set explicitly.
    uint8_t result = 0; // 0: accepted
    int64_t battleOpenTime = 0;
};
struct CMSG_KNIGHT_ACTION_PLAYER_RANK_REQUEST {
    uint16_t length = 0, id = 1607;
};
struct CMSG_KNIGHT_ACTION_PLAYER_RANK_RETURN {
    uint16_t length = 0, id = 1608;
    std::vector<SKnightActionRankData> ranks;
};
struct CMSG_KNIGHT_ACTION_LEAGUE_RANK_REQUEST {
    uint16_t length = 0, id = 1609;
};
struct CMSG_KNIGHT_ACTION_LEAGUE_RANK_RETURN {
    uint16_t length = 0, id = 1610;
    std::vector<SKnightActionRankData> ranks;
};
struct CMSG_KNIGHT_ACTION_UPDATE_BEGIN_TIME {
    uint16_t length = 0, id = 1611;
    int64_t battleOpenTime = 0;
};
