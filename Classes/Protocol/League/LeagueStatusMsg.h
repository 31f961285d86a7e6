#pragma once
#include "Protocol/Message.h"

// 5450-5452: buffs that a league gives to the cities of its members

struct LeagueStatusInfo {
    int32_t buffId = 0;
    int64_t value = 0, endTime = 0;
};

struct CMSG_LEAGUE_STATUS_REQUEST {
    uint16_t length = 0, id = 5450;
};
struct CMSG_LEAGUE_STATUS_RETURN {
    uint16_t length = 0, id = 5451;
    std::vector<LeagueStatusInfo> buffs;
};
struct CMSG_LEAGUE_UPDATE_STATUS_RETURN {
    uint16_t length = 0, id = 5452;
    LeagueStatusInfo buff;
    uint32_t ignoredValue = 0;
    uint8_t ignoredByte = 0;
};
