#pragma once
#include "Protocol/Message.h"

// 1650-1651: the league's news

struct LeagueLatestInfo {
    uint64_t newsTime = 0;
    uint8_t newsType = 0;
    std::string newsText; // JSON for most types
};

struct CMSG_LEAGUE_LATEST_REQUEST {
    uint16_t length = 0, id = 1650;
    uint64_t newsKey = 0; // 0: all
};
struct CMSG_LEAGUE_LATEST_RETURN {
    uint16_t length = 0, id = 1651;
    std::vector<LeagueLatestInfo> news;
};
