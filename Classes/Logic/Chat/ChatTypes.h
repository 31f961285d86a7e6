#pragma once
#include "Protocol/Social/ChatElements.h"

// A partner of private conversations.
struct ContactInfo {
    uint64_t un64PlayerId = 0, un64Unread = 0;
    int32_t nServerId = 0;
    std::string strPlayerName, strPlayerLeagueName;
    int32_t nHead = 0;
    int8_t cVip = 0;
};

// Who says a line with a horn wants more to hear it: it runs across the screen, too.
enum class ChatHorn { None, Local, Global };

inline constexpr uint64_t kSystemSender = ~uint64_t(0); // the game itself, in a line of its own
inline constexpr int kSystemHead = -1;

inline bool isWorldChannel(ChatChannel channel)
{
    return channel == eCC_World || channel == eCC_World_Map1 || channel == eCC_World_Map2;
}
inline bool isLeagueChannel(ChatChannel channel)
{
    return channel == eCC_League || channel == eCC_League_Map2;
}
