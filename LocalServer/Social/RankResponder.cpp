#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/WarRecord.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Social/RankMsg.h"

enum { kPower = 1, kKills, kCastle, kWorldPower = 8, kHunt = 11, kScience };

// What a lord has in a list, by the level of his castle. The player has what he has.
static int64_t worth(int type, int castle, int number)
{
    switch (type) {
    case kCastle: return castle;
    case kScience: return castle * 6 + number % 5;
    case kHunt: return castle * 40 + number % 30;
    case kPower:
    case kWorldPower: return int64_t(powerOfCastle(int(castle)));
    default: return castle * castle * 2100 + number * 137 % 1900;
    }
}

static int64_t ownWorth(LocalServer& server, int type)
{
    constexpr int kAttrPower = 12, kAttrHuntScore = 39;
    const int castle = levelOf(cityOf(server), 1);
    switch (type) {
    case kPower:
    case kWorldPower: return server.has(kAttrPower);
    case kKills: return server.has(kAttrBeaten);
    case kHunt: return server.has(kAttrHuntScore);
    case kScience: return levelsOfSciences(server);
    default: return worth(type, castle, 0);
    }
}

static std::vector<RankInfo> rankLords(LocalServer& server, int type)
{
    static constexpr struct {
        const char* name;
        int castle;
    } kStrangers[] = {{"Wat the Tall", 12}, {"Maud of the Mill", 11}, {"Sir Late", 9},   {"Nan Halfpenny", 8},
                      {"Big Tobbin", 7},    {"Quiet Osric", 7},       {"Ada Ember", 6},  {"Old Crumb", 5},
                      {"Hob Halfway", 5},   {"The Other Pike", 4},    {"Tib Thimble", 3}};
    std::vector<RankInfo> rows;
    for (const auto* one : County::kAll)
        if (one->castle)
            rows.push_back(
                {uint64_t(one->id), one->head, 1, one->name, one->league.shortName,
                 worth(type, one->castle, int(one->id))});
    for (int i = 0; i < int(std::size(kStrangers)); ++i)
        rows.push_back(
            {uint64_t(3001 + i), 11 + i, 1, kStrangers[i].name, "", worth(type, kStrangers[i].castle, i)});
    if (const int64_t own = ownWorth(server, type))
        rows.push_back(
            {uint64_t(server.playerId), playerHead(server), 1, playerName(server),
             ownLeague(server).shortName, own});
    std::ranges::stable_sort(rows, std::greater{}, &RankInfo::value);
    return rows;
}

int placeAmongLords(LocalServer& server, int type)
{
    const auto rows = rankLords(server, type);
    const auto own = std::ranges::find(rows, uint64_t(server.playerId), &RankInfo::id);
    return own == rows.end() ? 0 : int(own - rows.begin()) + 1;
}

namespace {
struct Work { // the player's for his league
    int64_t fightsAll = 31'000, resourcesAll = 58'000, fightsWeek = 5'200, resourcesWeek = 7'400;

    static Work ofNewPlayer() { return {0, 0, 0, 0}; }
};
} // namespace

void countWork(LocalServer& server, LeagueWork kind, int64_t points)
{
    if (!ownLeague(server).id) return;
    auto& own = server.data<Work>("LeagueWork");
    const bool fights = kind == LeagueWork::Fights;
    (fights ? own.fightsAll : own.resourcesAll) += points;
    (fights ? own.fightsWeek : own.resourcesWeek) += points;
}

static Responder ranks([](LocalServer& server) {
    auto& work = server.data<Work>("LeagueWork");
    server.onNewWeek([&] { work.fightsWeek = work.resourcesWeek = 0; });
    onNewLeague(server, [&] { work = Work::ofNewPlayer(); });
    server.on<CMSG_RANK_INFO_REQUEST>([&](auto& request) {
        const bool ofLeagues = request.rankType == 5 || request.rankType == 6 || request.rankType == 9;
        CMSG_RANK_INFO_RETURN reply{.rankType = request.rankType, .ownRank = 2};
        if (ofLeagues) {
            constexpr uint64_t kFirstLeader = 9000;
            const uint64_t ours = ownLeague(server).id;
            std::vector<SLeagueInfo> leagues;
            if (ours) leagues.push_back(describeLeagueOf(server, uint64_t(server.playerId)));
            for (uint64_t leader = kFirstLeader;; ++leader) {
                const SLeagueInfo league = describeLeagueOf(server, leader);
                if (!league.leagueId) break;
                if (league.leagueId != ours) leagues.push_back(league);
            }
            std::ranges::stable_sort(leagues, std::greater{}, &SLeagueInfo::power);
            reply.ownRank = 0;
            for (const SLeagueInfo& league : leagues) {
                if (request.language && request.language != int(league.language)) continue;
                const auto value = int64_t(request.rankType == 6 ? league.power / 20 : league.power);
                reply.ranks.push_back(
                    {league.leagueId, int(league.bannerId), 1, league.leaderName, league.leagueName, value});
                reply.languages.push_back(int(league.language));
                if (league.leagueId == ours) reply.ownRank = int(reply.ranks.size());
            }
        } else {
            reply.ranks = rankLords(server, request.rankType);
            reply.ownRank = placeAmongLords(server, request.rankType);
        }
        server.push(reply);
    });
    server.on<CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST>([&](auto&) {
        CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN reply;
        for (const auto* one : County::kAll)
            if (isSpoon(server) && one->league.id == County::kSpoons.id)
                reply.members.push_back(
                    {uint64_t(one->id), one->castle * 5200, one->castle * 9100, one->castle * 800,
                     one->castle * (1200 + one->id % 3 * 90)});
        if (!isSpoon(server))
            for (const auto& [member, rank] : ownLeague(server).ranks) // they are new
                if (rank > 1 && int64_t(member) != server.playerId) reply.members.push_back({member});
        reply.members.push_back(
            {uint64_t(server.playerId), work.fightsAll, work.resourcesAll, work.fightsWeek,
             work.resourcesWeek});
        server.push(reply);
    });
});
