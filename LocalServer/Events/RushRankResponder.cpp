#include "LocalServer/County.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "Protocol/Events/RushRankMsg.h"

namespace {
struct Race {
    int64_t points = 8'450;

    static Race ofNewPlayer() { return {.points = 0}; }
};
constexpr int kFastestBuilder = 644;
} // namespace

void countForRace(LocalServer& server, int64_t points)
{
    if (periodOf(server, kFastestBuilder).begin <= server.now()) server.data<Race>("Race").points += points;
}

static Responder rushRank([](LocalServer& server) {
    constexpr uint32_t kRace = 1;
    auto& own = server.data<Race>("Race");
    onNewRound(server, kFastestBuilder, [&] { own = Race::ofNewPlayer(); });
    server.reached = [&, next = server.reached](int type, int what, int value) {
        next(type, what, value);
        constexpr int kMonster = 57;
        if (type == kMonster) countForRace(server, 5);
    };
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, kFastestBuilder);
        server.push(CMSG_SYNC_RUSH_ACTION_CONFIG{
            .actions = {
                {.rushIndex = kRace,
                 .beginTime = period.begin,
                 .endTime = period.end,
                 .eventTypes = {1, 2, 4}}}});
    });
    server.on<CMSG_QUERY_RUSH_ACTION>([&](auto& request) {
        constexpr int64_t kLeast = 500; // on the list
        CMSG_SYNC_RUSH_ACTION answer{
            .rushIndex = request.rushIndex,
            .score = own.points,
            .rank = -1,
            .scoreGap = kLeast - own.points,
            .rankMinScore = kLeast};
        auto& ranks = answer.ranks;
        for (int64_t score = 14'700; const auto* one : County::kAll) {
            ranks.push_back(
                {.id = one->id, .score = score, .name = one->name, .leagueName = one->league.shortName});
            score = std::max(kLeast, score - 2'200);
        }
        if (own.points >= kLeast)
            ranks.push_back(
                {.id = server.playerId,
                 .score = own.points,
                 .name = playerName(server),
                 .leagueName = ownLeague(server).shortName});
        std::ranges::stable_sort(ranks, std::greater(), &SRushActionRankData::score);
        for (size_t i = 0; i < ranks.size(); ++i) {
            ranks[i].rank = uint32_t(i);
            if (ranks[i].id != server.playerId) continue;
            answer.rank = int32_t(i) + 1;
            answer.scoreGap = i ? ranks[i - 1].score - own.points : 0;
        }
        server.push(answer);
    });
});
