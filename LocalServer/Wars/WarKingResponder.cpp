#include "Base/DateTime.h"
#include "Config/Xml/KingdomWar.h"
#include "LocalServer/Wars/Stages.h"
#include "Protocol/Wars/WarKingMsg.h"

// The war of kings: three stages of a day each.
static constexpr uint32_t kKingWar = 629;
static constexpr int64_t kKingWarSec = 3 * kDaySec;
static constexpr int32_t kWholeWar = stageId(kKingWar, 0); // the places over all stages

static const ContestSource s_kings([](LocalServer& server) {
    const auto* row = King_eventXml::singleton().getCellByKey(int(kKingWar));
    if (!row) return std::vector<Contest>();
    const int64_t begin = roundBeginOf(server, kKingWar, kKingWarSec);
    auto stages = stagesOf(
        kKingWar, begin, {row->stage1_action, row->stage2_action, row->stage3_action}, [](int stage) {
            const int group = stageId(kKingWar, stage);
            return std::pair(
                King_rewardXml::singleton().getHeadByKey(group),
                King_rank_stageXml::singleton().getHeadByKey(group));
        });
    Contest whole{.id = kWholeWar, .event = kKingWar, .period = {begin, begin + kKingWarSec}};
    whole.places = placesOf(King_rank_stageXml::singleton().getHeadByKey(kWholeWar));
    for (Contest& stage : stages)
        stage.whole = kWholeWar, whole.best += bestIn(stage);
    stages.insert(stages.begin(), whole); // a new round begins before its stages do
    return stages;
});

static Responder warKing([](LocalServer& server) {
    auto& past = server.data<int64_t>("PastKingWars");
    onNewRound(server, int(kKingWar), [&] { ++past; });
    server.onEnter([&] {
        server.push(CMSG_SYNC_WAR_KING_ACTION_ID{
            .actions = {
                {.activityId = kKingWar,
                 .startTime =
                     roundBeginOf(server, kKingWar, kKingWarSec) - past * kEventCycleSec, // of the first
                 .duration = kKingWarSec,
                 .interval = kEventCycleSec - kKingWarSec,
                 .stageLength = int32_t(kDaySec)}}});
    });
    server.on<CMSG_QUERY_WAR_KING_ACTION>([&](auto& request) {
        const Standing all = standingOf(server, kWholeWar),
                       own = request.stage ? standingOf(server, stageId(kKingWar, int(request.stage)))
                                           : Standing();
        CMSG_SYNC_WAR_KING_ACTION answer{
            .activityId = kKingWar,
            .stage = int32_t(request.stage),
            .stageScore = own.points,
            .markPoints = own.points,
            .stageRank = own.place,
            .scoreToNextRank = own.gap,
            .rankEntryScore = kLeastPoints,
            .totalScore = all.points,
            .totalRank = all.place};
        for (const auto& [deed, points] : own.byDeed)
            answer.taskMarks.push_back({uint32_t(deed), points});
        server.push(answer);
    });
    server.on<CMSG_WAR_KING_ACTION_RANK_RECORD_REQUEST>([&](auto& request) {
        CMSG_WAR_KING_ACTION_RANK_RECORD_RETURN answer{
            .activityId = request.activityId, .stage = request.stage};
        for (const auto& [value, name, league] : bestOf(server, stageId(kKingWar, request.stage)))
            answer.records.push_back({value, name, league});
        server.push(answer);
    });
});
