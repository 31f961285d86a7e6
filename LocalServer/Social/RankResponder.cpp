#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Leagues.h"
#include "Protocol/Social/RankMsg.h"

enum { kPower = 1, kKills, kCastle, kWorldPower = 8, kHunt = 11, kScience };

// What a lord has in a list, by the level of his castle. The player has what he has.
static int64_t worth(int type, int castle, int number)
{
    switch (type) {
    case kCastle: return castle;
    case kScience: return castle * 6 + number % 5;
    case kHunt: return castle * 40 + number % 30;
    default: return castle * castle * 2100 + number * 137 % 1900;
    }
}

static int64_t ownWorth(LocalServer& server, int type)
{
    constexpr int kAttrPower = 12, kAttrKills = 13, kAttrHuntScore = 39;
    const int castle = levelOf(cityOf(server), 1);
    switch (type) {
    case kPower:
    case kWorldPower: return server.has(kAttrPower);
    case kKills: return server.has(kAttrKills);
    case kHunt: return server.has(kAttrHuntScore);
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
            {uint64_t(server.playerId), 1, 1, playerName(server), ownLeague(server).shortName, own});
    std::ranges::stable_sort(rows, std::greater{}, &RankInfo::value);
    return rows;
}

static Responder ranks([](LocalServer& server) {
    server.on<CMSG_RANK_INFO_REQUEST>([&](auto& request) {
        const bool ofLeagues = request.rankType == 5 || request.rankType == 6 || request.rankType == 9;
        CMSG_RANK_INFO_RETURN reply{.rankType = request.rankType, .ownRank = 2};
        if (ofLeagues) {
            static constexpr struct {
                uint64_t id;
                int flag, language;
                const char *leader, *name;
            } kLeagues[] = {
                {502, 0x12, 1, "Baron Grumbold", "The Sour Grapes"},
                {501, 0x31, 1, "Auntie Marrow", "The Crooked Spoon"},
                {503, 0x23, 14, "زامر ابن السبع آبار", "The Late Breakfast"},
                {504, 0x42, 1, "Nan Halfpenny", "Nine Left Boots"},
                {505, 0x14, 17, "Quiet Osric", "The Quiet Geese"},
            };
            int64_t value = 4'200'000;
            for (const auto& league : kLeagues) {
                value -= 310'000;
                if (request.language && request.language != league.language) continue;
                reply.ranks.push_back({league.id, league.flag, 1, league.leader, league.name, value});
                reply.languages.push_back(league.language);
            }
        } else {
            reply.ranks = rankLords(server, request.rankType);
            const auto own = std::ranges::find(reply.ranks, uint64_t(server.playerId), &RankInfo::id);
            reply.ownRank = own == reply.ranks.end() ? 0 : int(own - reply.ranks.begin()) + 1;
        }
        server.push(reply);
    });
    server.on<CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST>([&](auto&) {
        CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN reply;
        for (const auto* one : County::kAll)
            if (one->league.id == County::kSpoons.id)
                reply.members.push_back(
                    {uint64_t(one->id), one->castle * 5200, one->castle * 9100, one->castle * 800,
                     one->castle * (1200 + one->id % 3 * 90)});
        reply.members.push_back({uint64_t(server.playerId), 31'000, 58'000, 5'200, 7'400});
        server.push(reply);
    });
});
