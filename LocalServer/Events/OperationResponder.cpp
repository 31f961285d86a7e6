// Points on the kingdom's map: camels, a giant, and the guest whom leagues call.
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Events/EventCalendar.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/MapBossMsg.h"

namespace {
struct Points { // the player's, by event and by what they are for
    std::map<uint32_t, std::map<uint32_t, int64_t>> own = {{1, {{1, 480}, {2, 140}}}, {2, {{1, 480}}}};

    static Points ofNewPlayer() { return {.own = {}}; }
};
} // namespace

void countCamel(LocalServer& server, int64_t points)
{
    server.data<Points>("Operation").own[1][1] += points;
}

static Responder operation([](LocalServer& server) {
    static constexpr std::pair<int, int> kEvents[] = {{1, 622}, {2, 642}}; // type: camels, a giant; event
    auto& own = server.data<Points>("Operation").own;
    for (const auto& [type, event] : kEvents)
        onNewRound(server, event, [&own, type] { own.erase(uint32_t(type)); });
    constexpr int kGuest = 646, kGuestType = 2;
    server.onEnter([&] {
        CMSG_SYNC_OPERATION_ACTION_CONFIG config{.camelConfigId = 1};
        for (const auto& [type, event] : kEvents) {
            const EventPeriod period = periodOf(server, event);
            config.actions.push_back(
                {.actionType = uint32_t(type), .beginTime = period.begin, .endTime = period.end});
        }
        server.push(config);
        const EventPeriod guest = periodOf(server, kGuest);
        server.push(CMSG_SYNC_LEAGUE_BOSS_ACTION_CONFIG{
            .actions = {
                {.bossId = kGuestType,
                 .beginTime = uint64_t(guest.begin),
                 .endTime = uint64_t(guest.end),
                 .openDuration = uint32_t(guest.end - guest.begin),
                 .closedDuration = 7 * 86400}}});
    });
    server.on<CMSG_QUERY_OPERATION_ACTION>([&](auto& request) {
        const auto& points = own[request.actionType];
        server.push(CMSG_SYNC_OPERATION_ACTION{
            .actionType = request.actionType,
            .score = 4'200,
            .rank = 3,
            .scoreGap = 640,
            .rankMinScore = 100,
            .pointScores = {{1, 3'900}, {3, 300}},
            .ownPointScores = {points.begin(), points.end()}});
    });
    server.on<CMSG_BOSS_INFO_REQUEST>(
        [&](auto&) { server.push(CMSG_BOSS_INFO_RETURN{.bossCount = 2, .endTime = server.now() + 5'400}); });
});
