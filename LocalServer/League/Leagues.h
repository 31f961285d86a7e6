#pragma once
#include "Engine/Core/Json.h"
#include "LocalServer/LocalServer.h"

// The league that the player is in, as its members have made it.
struct OwnLeague {
    static constexpr uint64_t kPlayer = 1001; // who he is in these first values
    uint64_t id = 501, leader = 1002;         // 0: none
    std::string name = "The Crooked Spoon", shortName = "SPN",
                declaration = "We cook, we build, we wash up. In this order.",
                notice = "Stones for Ferry Gate, please. Two each.";
    uint32_t language = 1, flag = 0x11;
    uint8_t autoJoin = 0;
    uint16_t joinLevel = 1; // newcomers find their first friends here
    uint64_t joinPower = 0, money = 12'500;
    std::map<uint64_t, uint32_t> ranks = { // members; 1: he asks to become one
        {1001, 16}, {1002, 32}, {1003, 16}, {1004, 8}, {1005, 8}, {1006, 4}, {1007, 4}, {1008, 2}, {2002, 1}};
    std::map<uint8_t, uint64_t> advisers = {{0, 1003}, {2, 1005}};
    std::map<uint64_t, std::pair<uint32_t, uint32_t>> posts = {
        {1001, {4001, 1}}, {1004, {3, 1}}}; // in dominions
    uint32_t energy = 640;                  // for the next box
    uint8_t box = 1;                        // the last one that was filled
    std::map<std::pair<uint32_t, uint32_t>, int64_t>
        warmPosts; // given lately: until then nobody else gets them

    static OwnLeague ofNewPlayer()
    {
        return {
            .id = 0,
            .leader = 0,
            .name = {},
            .shortName = {},
            .money = 0,
            .ranks = {},
            .advisers = {},
            .posts = {},
            .energy = 0};
    }
};
OwnLeague& ownLeague(LocalServer& server);
inline bool isSpoon(LocalServer& server) // the player: what others have, he sees with them only
{
    return ownLeague(server).id == 501;
}
bool mayDecide(LocalServer& server); // the player, for his league: he leads it, or is a deputy
// What belongs to a league, and not to the player: `begin` makes it anew when he is in another one.
void onNewLeague(
    LocalServer& server, std::function<void()> begin, std::function<void()> tell = [] {});
struct SLeagueInfo;
struct SLeagueMemberInfo;
SLeagueMemberInfo describePlayer(LocalServer& server, uint64_t id); // anybody, also who is not on the map
SLeagueInfo describeLeagueOf(LocalServer& server, uint64_t player); // its number is 0 if he has none
// Two others of the player's league, or as many as there are: those whose turn it is, or is today.
std::vector<uint64_t> companionsOf(LocalServer& server, int64_t turn);
std::vector<uint64_t> companionsOf(LocalServer& server);
uint32_t flagOf(LocalServer& server, int64_t league);
enum class LeagueNews : uint8_t { Joined = 1, Left = 2, Studied = 5, Study = 14, Build = 23, Remove = 24 };
void addNews(LocalServer& server, LeagueNews kind, const std::map<std::string, Json::Value>& words);
void tellEnergy(LocalServer& server);                // for the boxes of gifts
void earnHonour(LocalServer& server, int64_t usual); // more of it, while an event says so
enum class LeagueWork { Fights, Resources };
void countWork(LocalServer& server, LeagueWork kind, int64_t points); // the player's

// The league hears of the work that the player has begun; whoever helps shortens it by so many seconds.
struct SLeagueHelpInfo;
void askLeague(LocalServer& server, SLeagueHelpInfo work, std::function<void(int64_t seconds)> shorten);
// After a login, with what it has heard of before.
void awaitHelp(LocalServer& server, SLeagueHelpInfo work, std::function<void(int64_t seconds)> shorten);
void thankLeague(LocalServer& server, const SLeagueHelpInfo& work); // it is done

// The wars and rallies of the league. One is called by a friend; the player's troops may join it.
inline constexpr int64_t kFriendsRally = 601;
struct SLeagueBattlePlayerInfo;
std::vector<SLeagueBattlePlayerInfo> friendsInRally(LocalServer& server); // who has called it comes first
int64_t endOfFriendsRally(LocalServer& server);                           // then they set off
void tellWars(LocalServer& server);
enum class WarSide { Attack, Defence }; // the player's league's
void rememberWar(LocalServer& server, const std::string& enemy, WarSide side, bool isWon, int64_t sec);
