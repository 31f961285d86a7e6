#include "Config/Xml/Rush.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "Protocol/Events/RushRankMsg.h"

namespace {
struct Race {
    int64_t points = 0;
};
constexpr int kFastestBuilder = 644;
} // namespace

void countForRace(LocalServer& server, int64_t points)
{
    if (isRunning(server, kFastestBuilder)) server.data<Race>("Race").points += points;
}

static CMSG_SYNC_RUSH_ACTION describeRace(LocalServer& server, int64_t points, const EventPeriod& period)
{
    constexpr int64_t kLeast = 500; // on the list
    CMSG_SYNC_RUSH_ACTION answer{
        .score = points, .rank = -1, .scoreGap = kLeast - points, .rankMinScore = kLeast};
    auto& ranks = answer.ranks;
    for (int64_t score = 14'700; const auto* one : County::kAll) {
        const int64_t now = soFar(server, period, score);
        if (now >= kLeast)
            ranks.push_back(
                {.id = one->id, .score = now, .name = one->name, .leagueName = tagOf(server, *one)});
        score = std::max(kLeast, score - 2'200);
    }
    if (points >= kLeast)
        ranks.push_back(
            {.id = server.playerId,
             .score = points,
             .name = playerName(server),
             .leagueName = ownLeague(server).shortName});
    std::ranges::stable_sort(ranks, std::greater(), &SRushActionRankData::score);
    for (size_t i = 0; i < ranks.size(); ++i) {
        ranks[i].rank = uint32_t(i);
        if (ranks[i].id != server.playerId) continue;
        answer.rank = int32_t(i) + 1;
        answer.scoreGap = i ? ranks[i - 1].score - points : 0;
    }
    return answer;
}

static Responder rushRank([](LocalServer& server) {
    constexpr uint32_t kRace = 1;
    auto& own = server.data<Race>("Race");
    payPlace(server, kFastestBuilder, [&] {
        Prizes gifts;
        const int place = describeRace(server, own.points, {}).rank;
        const auto* race = Rush_eventXml::singleton().getCellByIndex(0);
        const auto* rewards = race ? Rush_event_rewardXml::singleton().getHeadByKey(race->Reward) : nullptr;
        for (size_t i = 0; rewards && i < rewards->getDataArr().size(); ++i)
            if (const auto* row = rewards->getDataArr()[i];
                row->Rank.first <= place && place <= row->Rank.second)
                append(gifts, row->ItemReward);
        return gifts;
    });
    onNewRound(server, kFastestBuilder, [&] { own = {}; });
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
        CMSG_SYNC_RUSH_ACTION answer = describeRace(server, own.points, periodOf(server, kFastestBuilder));
        answer.rushIndex = request.rushIndex;
        server.push(answer);
    });
});
