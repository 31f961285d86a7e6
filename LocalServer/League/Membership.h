#pragma once
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"

// Who is in the player's league, and the ways into one.
SLeagueMemberInfo describeMember(LocalServer& server, uint64_t id, uint32_t rank);
SLeagueInfo describeOwnLeague(LocalServer& server);
void tellLeague(LocalServer& server);
void setRank(LocalServer& server, uint64_t id, uint32_t rank); // 0: he leaves
bool admit(LocalServer& server, uint64_t id);                  // false: all chairs are taken
bool joinLeague(LocalServer& server, uint64_t id);             // false: the same, or there is none
void welcomeToFirstLeague(LocalServer& server);                // with gold
inline std::set<uint64_t>& refusedLeagues(LocalServer& server) // they don't ask again
{
    return server.data<std::set<uint64_t>>("RefusedLeagues");
}
void inviteFrom(LocalServer& server, std::initializer_list<size_t> leagues); // their places in the list
