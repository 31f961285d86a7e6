#pragma once
#include "LocalServer/County.h"
#include "Protocol/League/LeagueElements.h"

// The leagues that can be found in the county, by their place in the list, and their people.
enum LeagueRank : uint32_t { kApplicant = 1, kMember = 2, kDeputy = 16, kLeader = 32 };
inline constexpr uint64_t kFirstLeague = 501; // ids
inline constexpr uint32_t kMostMembers = 50;

size_t countKnownLeagues();
SLeagueInfo describeKnown(LocalServer& server, size_t index); // its number is 0 if there is none
std::map<uint64_t, uint32_t> membersOf(size_t index);         // and their ranks
bool isNameTaken(const std::string& name, uint64_t own = 0);  // by another league; short ones, too
inline bool isFull(const SLeagueInfo& league)
{
    return league.memberCount >= league.maxMemberCount;
}

County::League findLeague(LocalServer& server, int64_t id); // its number is 0 if there is none (any more)

struct Person {
    std::string name;
    uint32_t head = 0;
    int castle = 0; // its level
    uint16_t x = 0, y = 0;
};
Person findPerson(uint64_t id); // anybody but the player
bool isLady(int head);          // that of a hero
// What he has come to, by his castle; a little more each day since the player came.
uint64_t powerOf(LocalServer& server, uint64_t person);
int64_t beatenBy(LocalServer& server, uint64_t person); // enemies
std::vector<uint64_t> wanderers();                      // who have no league, and would like one
std::vector<uint64_t> loners();                         // who would not
