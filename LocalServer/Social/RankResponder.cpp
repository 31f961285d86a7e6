#include "LocalServer/County.h"
#include "LocalServer/League/Leagues.h"
#include "Protocol/Social/RankMsg.h"

// Each list has 25 rows; the player stands at 14.
static constexpr int kRows = 25, kOwnRank = 14, kHunt = 11;

static RankInfo describe(LocalServer& server, int rank)
{
    static constexpr const char* kStrangers[] = {"Wat the Tall",  "Maud of the Mill", "Sir Late",
                                                 "Nan Halfpenny", "Big Tobbin",       "Quiet Osric",
                                                 "Ada Ember",     "Old Crumb",        "The Other Pike"};
    const int64_t value = 900'000 - rank * 31'000;
    if (rank == kOwnRank)
        return {
            .id = uint64_t(server.playerId),
            .iconId = 1,
            .serverId = 1,
            .name = playerName(server),
            .leagueText = "SPN",
            .value = value};
    constexpr int kKnown = int(std::size(County::kAll));
    if (rank <= kKnown) {
        const auto& one = *County::kAll[rank - 1];
        return {uint64_t(one.id), one.head, 1, one.name, one.league.shortName, value};
    }
    const int number = rank - kKnown - 1;
    const std::string name = kStrangers[number % int(std::size(kStrangers))];
    return {
        uint64_t(3000 + rank),
        11 + rank % 12,
        1,
        number < int(std::size(kStrangers)) ? name : name + " II",
        "",
        value};
}

// Of the soft hunt: the player stands where his own best score belongs.
static void rankHunters(LocalServer& server, CMSG_RANK_INFO_RETURN& reply)
{
    constexpr int kHuntScore = 39;
    for (auto& row : reply.ranks)
        row.value = row.id == uint64_t(server.playerId) ? server.has(kHuntScore) : row.value / 1500;
    std::ranges::stable_sort(reply.ranks, std::greater{}, &RankInfo::value);
    const auto own = std::ranges::find(reply.ranks, uint64_t(server.playerId), &RankInfo::id);
    reply.ownRank = server.has(kHuntScore) ? int(own - reply.ranks.begin()) + 1 : 0;
    if (!reply.ownRank) reply.ranks.erase(own);
}

static Responder ranks([](LocalServer& server) {
    server.on<CMSG_RANK_INFO_REQUEST>([&](auto& request) {
        const bool ofLeagues = request.rankType == 5 || request.rankType == 6 || request.rankType == 9;
        CMSG_RANK_INFO_RETURN reply{.rankType = request.rankType, .ownRank = ofLeagues ? 2 : kOwnRank};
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
            for (int rank = 1; rank <= kRows; ++rank)
                reply.ranks.push_back(describe(server, rank));
        }
        if (request.rankType == kHunt) rankHunters(server, reply);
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
