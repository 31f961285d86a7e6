#pragma once
#include "Protocol/ChatElements.h"

// A partner of private conversations.
struct ContactInfo {
    uint64_t un64PlayerId = 0, un64Unread = 0;
    int32_t nServerId = 0;
    std::string strPlayerName, strPlayerLeagueName;
    int32_t nHead = 0;
    int8_t cVip = 0;
};

inline bool isWorldChannel(ChatChannel channel)
{
    return channel == eCC_World || channel == eCC_World_Map1 || channel == eCC_World_Map2;
}
inline bool isLeagueChannel(ChatChannel channel)
{
    return channel == eCC_League || channel == eCC_League_Map2;
}
