#pragma once
#include "Protocol/Message.h"

// 1950-1959: league members help with buildings and research

struct SLeagueHelpInfo { // a request for help
    uint64_t playerId = 0;
    std::string name;
    int32_t head = 0;
    uint8_t kind = 0; // 0: a building, 1: a research
    uint16_t building = 0, research = 0;
    uint16_t level = 0; // the current one
    uint16_t limit = 0, helped = 0;
    bool sameRequest(const SLeagueHelpInfo& o) const // whatever help it has had
    {
        return playerId == o.playerId && kind == o.kind && building == o.building && research == o.research &&
            level == o.level;
    }
};
struct SLeagueHelpFlagInfo {
    uint8_t kind = 0;
    uint16_t firstKey = 0, secondKey = 0;
    bool operator==(const SLeagueHelpFlagInfo&) const = default;
};

struct CMSG_SYNC_LEAGUE_HELP_COUNT_EX {
    uint16_t length = 0, id = 1950;
    int32_t count = 0; // requests that the player can still answer
};
struct CMSG_SYNC_LEAGUE_HELP {
    uint16_t length = 0, id = 1951;
    std::vector<SLeagueHelpInfo> requests;
};
struct CMSG_SYNC_OWNER_LEAGUE_HELP {
    uint16_t length = 0, id = 1952;
    std::vector<SLeagueHelpInfo> requests;
};
struct CMSG_QUERY_LEAGUE_HELP {
    uint16_t length = 0, id = 1953;
};
struct CMSG_SYNC_LEAGUE_HELP_COUNT {
    uint16_t length = 0, id = 1954;
    uint64_t playerId = 0;
    uint8_t kind = 0;
    uint16_t building = 0, research = 0, helped = 0;
};
struct CMSG_NOTIFY_BE_LEAGUE_HELP { // somebody helped the player
    uint16_t length = 0, id = 1955;
    std::string name;
    uint8_t kind = 0;
    uint16_t building = 0, research = 0, level = 0, ignoredWord = 0, helped = 0;
};
struct CMSG_HAND_LEAGUE_HELP {
    uint16_t length = 0, id = 1956;
    uint64_t playerId = 0; // 0: all requests
    uint8_t kind = 0;
    uint16_t building = 0;
    uint8_t research = 0; // the low byte of its id
};
struct CMSG_SYNC_LEAGUE_HELP_FLAG {
    uint16_t length = 0, id = 1957;
    std::vector<SLeagueHelpFlagInfo> flags;
};
struct CMSG_DEL_LEAGUE_HELP_FLAG {
    uint16_t length = 0, id = 1958;
    SLeagueHelpFlagInfo flag;
};
struct CMSG_SYNC_LEAGUE_HELP_REWARD_COUNT {
    uint16_t length = 0, id = 1959;
    int32_t count = 0; // today
};
