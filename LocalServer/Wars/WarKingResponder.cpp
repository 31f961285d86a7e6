#include "Base/DateTime.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "Protocol/Wars/WarKingMsg.h"

// The war of kings: three stages of a day each.
static constexpr uint32_t kKingWar = 629;
static constexpr int64_t kKingWarSec = 3 * kDaySec;

static Responder warKing([](LocalServer& server) {
    server.onEnter([&] {
        server.push(CMSG_SYNC_WAR_KING_ACTION_ID{
            .actions = {
                {.activityId = kKingWar,
                 .startTime = roundBeginOf(server, kKingWar, kKingWarSec),
                 .duration = kKingWarSec,
                 .interval = kWeekSec - kKingWarSec,
                 .stageLength = int32_t(kDaySec)}}});
    });
    server.on<CMSG_QUERY_WAR_KING_ACTION>([&](auto& request) {
        const int64_t passed = server.now() - roundBeginOf(server, kKingWar, kKingWarSec),
                      now = passed / kDaySec + 1;
        const int64_t score = request.stage < now ? 2'400 : request.stage == now ? 640 : 0;
        server.push(CMSG_SYNC_WAR_KING_ACTION{
            .activityId = kKingWar,
            .stage = int32_t(request.stage),
            .stageScore = score,
            .markPoints = score,
            .stageRank = score ? 7 : 0,
            .scoreToNextRank = score ? 160 : 100,
            .rankEntryScore = 100,
            .totalScore = 2'400 * (now - 1) + 640,
            .totalRank = 12,
            .taskMarks = {{1, score / 4}, {2, score / 4}, {3, score / 2}, {4, score / 4}}});
    });
    server.on<CMSG_WAR_KING_ACTION_RANK_RECORD_REQUEST>([&](auto& request) {
        CMSG_WAR_KING_ACTION_RANK_RECORD_RETURN answer{
            .activityId = request.activityId, .stage = request.stage};
        for (const auto* one : County::kAll)
            if (one->castle) answer.records.push_back({0, one->name, one->league.name});
        server.push(answer);
    });
});
