#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "Protocol/Events/RushRankMsg.h"

static Responder rushRank([](LocalServer& server) {
    constexpr int kFastestBuilder = 644;
    constexpr uint32_t kRace = 1;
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
        CMSG_SYNC_RUSH_ACTION answer{
            .rushIndex = request.rushIndex,
            .score = 8'450,
            .rank = 4,
            .scoreGap = 1'150,
            .rankMinScore = 500};
        int64_t score = 14'700;
        const auto add = [&](int64_t id, const std::string& name, const County::League& league) {
            const auto rank = uint32_t(answer.ranks.size());
            answer.ranks.push_back(
                {.id = id, .rank = rank, .score = score, .name = name, .leagueName = league.shortName});
            score -= rank == 2 ? 1'150 : 2'550;
        };
        for (const auto* one : County::kAll) {
            if (answer.ranks.size() == 3)
                add(server.playerId, playerName(server), County::kSpoons), score = 7'900;
            add(one->id, one->name, one->league);
            score = std::max<int64_t>(score, 500);
        }
        server.push(answer);
    });
});
