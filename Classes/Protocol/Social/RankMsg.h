#pragma once
#include "Protocol/Message.h"

// 3100-3103: the rank lists, the contributions of league members

struct RankInfo { // one row: a player or a league
    uint64_t id = 0;
    int32_t iconId = 0, serverId = 0; // a portrait or a flag
    std::string name, leagueText;
    int64_t value = 0;
};
struct MSGC_CONTRIBUTE_DATA {
    uint64_t playerId = 0;
    int64_t warfareAll = 0, resourceAll = 0, warfareWeek = 0, resourceWeek = 0;
};

struct CMSG_RANK_INFO_REQUEST {
    uint16_t length = 0, id = 3100;
    int32_t rankType = 0, language = 0; // 0: all languages
};
struct CMSG_RANK_INFO_RETURN {
    uint16_t length = 0, id = 3101;
    int64_t ignoredValue = 0;
    int32_t rankType = 0, ownRank = 0; // from 1; 0: not on the list
    int64_t ownValue = 0;
    std::vector<RankInfo> ranks;
    std::vector<int32_t> languages; // of the rows
};
struct CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST {
    uint16_t length = 0, id = 3102;
};
struct CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN {
    uint16_t length = 0, id = 3103;
    std::vector<MSGC_CONTRIBUTE_DATA> members;
};
