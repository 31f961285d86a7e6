#include "LocalServer/Events/Contests.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Events/SpecialEventMsg.h"

// Those that have no messages of their own, and what counts in them.
enum { kHarvestRace = 601, kThrone = 645, kUncles = 647 };
static constexpr int kListed[] = {kHarvestRace, kThrone, kUncles};
static constexpr int kHelpingHands = 602, kHunt = 656; // bonuses for all

static std::vector<int> deedsOf(int event)
{
    switch (event) {
    case kThrone: return {int(Deed::Dominions)};
    case kUncles: return {int(Deed::Invaders)};
    default: return {int(Deed::Food), int(Deed::Building), int(Deed::Training), int(Deed::Study)};
    }
}

static Contest contestOf(LocalServer& server, int event)
{
    enum { kRuby = 10601, kHarvestCloth = 10906 }; // the cloth dresses a castle
    const int32_t best = event == kHarvestRace ? kHarvestCloth : kRuby;
    return {
        .id = event,
        .event = event,
        .period = periodOf(server, event),
        .deeds = deedsOf(event),
        .boxes =
            {{3'000, {{10001, 2}, {10002, 2}}},
             {10'000, {{10004, 5}, {10101, 5}}},
             {20'000, {{10009, 1}, {10102, 2}}},
             {50'000, {{10009, 3}, {best, 1}, {10008, 5}}}},
        .places = {
            {1, 2, {{10601, 5}, {10009, 10}, {10005, 10}, {10701, 10}}},
            {2, 3, {{10601, 3}, {10009, 6}, {10005, 6}, {10701, 6}}},
            {3, 4, {{10601, 2}, {10009, 4}, {10005, 4}, {10701, 4}}},
            {4, 11, {{10601, 1}, {10009, 2}, {10701, 2}}},
            {11, 51, {{10009, 1}, {10701, 1}}}}};
}

static const ContestSource s_listed([](LocalServer& server) {
    std::vector<Contest> all;
    for (const int event : kListed)
        all.push_back(contestOf(server, event));
    return all;
});

static Responder cycleAction([](LocalServer& server) {
    server.onEnter([&] {
        CMSG_SYNC_CYCLE_ACTION_ID list;
        for (const int event : kListed) {
            const EventPeriod period = periodOf(server, event);
            list.actions.push_back(
                {.activityId = uint32_t(event),
                 .firstRoundTime = period.begin,
                 .roundDuration = period.end - period.begin,
                 .roundInterval = kEventCycleSec - (period.end - period.begin),
                 .startNoticeMinutes = {5, 0},
                 .endNoticeMinutes = {10, 0}});
        }
        server.push(list);
        CMSG_QUERY_SPECIAL_EVENT_RETURN bonuses;
        for (const int event : {kHelpingHands, kHunt}) {
            const EventPeriod period = periodOf(server, event);
            bonuses.events.push_back({uint32_t(event), period.begin, period.end});
        }
        server.push(bonuses);
    });
    server.on<CMSG_QUERY_CYCLE_ACTION>([&](auto& request) {
        const Contest contest = contestOf(server, int(request.activityId));
        const Standing own = standingOf(server, contest.id);
        CMSG_SYNC_CYCLE_ACTION answer{
            .activityId = request.activityId,
            .score = own.points,
            .markScore = own.points,
            .rank = own.place,
            .scoreGap = own.gap,
            .tasks = {contest.deeds.begin(), contest.deeds.end()},
            .rankMinScore = kLeastPoints};
        for (const auto& [points, prizes] : contest.boxes) // the highest first
            answer.markAwards.insert(answer.markAwards.begin(), {uint32_t(points), prizes});
        for (const auto& [first, end, prizes] : contest.places)
            answer.topAwards.push_back({uint32_t(first), uint32_t(end), prizes});
        for (const auto& [deed, points] : own.byDeed)
            answer.taskValues.push_back({uint32_t(deed), points * 10'000});
        server.push(answer);
    });
    const auto tellBest = [&](uint32_t event) { // so far
        CMSG_CYCLE_ACTION_RANK_RECORD_RETURN answer{
            .activityId = event, .records = bestOf(server, int32_t(event))};
        answer.serverIds.assign(answer.records.size(), homeServer(server));
        server.push(answer);
    };
    server.on<CMSG_CYCLE_ACTION_RANK_RECORD_REQUEST>(
        [tellBest](auto& request) { tellBest(request.activityId); });
    server.on<CMSG_GLOBAL_CYCLE_ACTION_RANK_RECORD_REQUEST>(
        [tellBest](auto& request) { tellBest(request.activityId); });
});
