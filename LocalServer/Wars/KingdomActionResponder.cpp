#include "Base/DateTime.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "Protocol/Wars/KingdomActionMsg.h"

// The expedition against the kingdom next door. It begins a day early: so it is soon in its last
// stage, in which players attack each other.
static constexpr int kExpedition = 631;
static constexpr int64_t kExpeditionSec = 3 * kDaySec;

static Responder kingdomAction([](LocalServer& server) {
    server.onEnter([&] {
        const int64_t begin = roundBeginOf(server, kExpedition, kExpeditionSec);
        const int64_t early = server.now() - begin >= kDaySec ? kDaySec : 0;
        server.push(CMSG_SYNC_KINGDOM_ACTION_CONFIG{
            .startTime = uint64_t(begin - early),
            .endTime = uint64_t(begin + 5 * kWeekSec),
            .activeLength = int32_t(kExpeditionSec),
            .pauseLength = int32_t(kWeekSec - kExpeditionSec)});
    });
    server.on<CMSG_MATCH_SERVER_INFO_REQUEST>([&](auto&) {
        constexpr uint32_t kNeighbour = 2;
        server.push(CMSG_MATCH_SERVER_INFO_RETURN{.matchServerId = kNeighbour});
    });
    server.on<CMSG_QUERY_KINGDOM_ACTION>([&](auto& request) {
        const auto share = uint64_t(request.stage);
        server.push(CMSG_SYNC_KINGDOM_ACTION{
            .stage = request.stage,
            .actionId = kExpedition,
            .score = 420 * share,
            .rank = uint32_t(9 - 2 * share),
            .leagueValue = 3'100 * share,
            .taskMarks = {{1, int64_t(60 * share)}, {4, int64_t(80 * share)}}});
    });
    server.on<CMSG_KINGDOM_ACTION_RANK_RECORD_REQUEST>([&](auto& request) {
        CMSG_KINGDOM_ACTION_RANK_RECORD_RETURN answer{.recordKey = request.recordKey};
        for (const auto* one : County::kAll)
            if (one->castle) {
                answer.records.push_back({0, one->name, one->league.name});
                answer.recordServers.push_back(1);
            }
        server.push(answer);
    });
    server.on<CMSG_KINGDOM_SERVER_ACTION_VALUE_REQUEST>([&](auto&) {
        server.push(CMSG_KINGDOM_SERVER_ACTION_VALUE_RETURN{.serverScore = 48'200, .serverValue = 46'900});
    });
});
