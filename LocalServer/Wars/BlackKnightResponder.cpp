#include "Base/DateTime.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "Protocol/Wars/BlackKnightMsg.h"

// The black knights. Once they have begun, the league holds a wave every half minute.

namespace {
struct Knights {
    int64_t start = 0;
};
} // namespace
static constexpr int kKnights = 621, kWaveSec = 30, kWaves = 20;

static Responder blackKnight([](LocalServer& server) {
    auto& own = server.data<Knights>("BlackKnight");
    const auto waves = [&] {
        return own.start && own.start <= server.now()
            ? int32_t(std::min<int64_t>(kWaves, (server.now() - own.start) / kWaveSec))
            : 0;
    };
    const auto tellStart = [&server, &own, waves] {
        server.push(CMSG_KNIGHT_ACTION_RETURN{
            .battleOpenTime = own.start, .leagueStatus = 1, .defendCount = waves()});
    };
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, kKnights);
        server.push(CMSG_SYNC_KNIGHT_ACTION_CONFIG{
            .activityId = kKnights,
            .firstRoundTime = period.begin - 4 * kWeekSec,
            .endTime = period.begin + 100 * kWeekSec,
            .roundDuration = int32_t(2 * 86'400),
            .roundInterval = int32_t(12 * 86'400)});
    });
    server.on<CMSG_KNIGHT_ACTION_REQUEST>([tellStart](auto&) { tellStart(); });
    server.on<CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_REQUEST>([&, tellStart](auto& request) {
        own.start = server.now() + request.delaySeconds;
        server.push(CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_RETURN{.result = 0, .battleOpenTime = own.start});
        server.later(double(request.delaySeconds) + kWaveSec, tellStart);
    });
    server.on<CMSG_KNIGHT_ACTION_DETAIL_REQUEST>([&, waves](auto&) {
        const int64_t held = waves();
        server.push(CMSG_KNIGHT_ACTION_DETAIL_RETURN{
            .leagueRank = 2,
            .personalRank = 4,
            .leagueScore = 340 + 40 * held,
            .personalScore = 60 + 10 * held,
            .defendCount = int32_t(held),
            .leagueSources = {{28, 340 + 40 * held}},
            .personalSources = {{29, 60 + 10 * held}}});
    });
    server.on<CMSG_KNIGHT_ACTION_PLAYER_RANK_REQUEST>([&](auto&) {
        CMSG_KNIGHT_ACTION_PLAYER_RANK_RETURN answer;
        const auto add = [&](int64_t id, const std::string& name, const County::League& league, int head) {
            const auto rank = int32_t(answer.ranks.size());
            answer.ranks.push_back({id, rank, 1, 220 - 25 * rank, name, league.shortName, league.name, head});
        };
        for (const auto* one : County::kAll) {
            if (answer.ranks.size() == 3) add(server.playerId, playerName(server), County::kSpoons, 1);
            if (one->castle) add(one->id, one->name, one->league, one->head);
        }
        server.push(answer);
    });
    server.on<CMSG_KNIGHT_ACTION_LEAGUE_RANK_REQUEST>([&](auto&) {
        CMSG_KNIGHT_ACTION_LEAGUE_RANK_RETURN answer;
        for (const auto* league : {&County::kGrapes, &County::kSpoons}) {
            const auto rank = int32_t(answer.ranks.size());
            answer.ranks.push_back(
                {league->id, rank, 1, 480 - 140 * rank, "", league->shortName, league->name,
                 int32_t(flagOf(server, league->id))});
        }
        server.push(answer);
    });
});
