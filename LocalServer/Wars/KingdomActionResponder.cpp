#include "Base/DateTime.h"
#include "Config/Xml/KingdomWar.h"
#include "LocalServer/Wars/Stages.h"
#include "Protocol/Wars/KingdomActionMsg.h"

// The expedition against the kingdom next door. A command shows its last stage, in which players attack each other.
static constexpr int kExpedition = 631;
static constexpr int64_t kExpeditionSec = 3 * kDaySec;

namespace {
struct Expedition {
    int64_t round = 0, begin = 0; // of the last one that he has heard of
};
} // namespace

static int64_t expeditionBegin(LocalServer& server)
{
    const int64_t round = roundBeginOf(server, kExpedition, kExpeditionSec);
    auto& known = server.data<Expedition>("Expedition");
    if (known.round == round) return known.begin;
    const bool isMoved = lastMoved(server) == kExpedition;
    known = {round, isMoved && server.now() - round >= kDaySec ? round - kDaySec : round};
    return known.begin;
}

static const ContestSource s_expedition([](LocalServer& server) {
    const auto* row = Kvk_eventXml::singleton().getCellByIndex(0);
    if (!row) return std::vector<Contest>();
    return stagesOf(
        kExpedition, expeditionBegin(server), {row->stage1_action, row->stage2_action, row->stage3_action},
        [](int stage) {
            return std::pair(
                Kvk_rewardXml::singleton().getHeadByKey(stage), Kvk_rankXml::singleton().getHeadByKey(stage));
        });
});

static Responder kingdomAction([](LocalServer& server) {
    server.onEnter([&] {
        const int64_t begin = expeditionBegin(server),
                      next = server.data<Expedition>("Expedition").round + kEventCycleSec;
        server.push(CMSG_SYNC_KINGDOM_ACTION_CONFIG{
            .startTime = uint64_t(begin),
            .endTime = uint64_t(begin + 3 * kEventCycleSec),
            .activeLength = int32_t(kExpeditionSec),
            .pauseLength = int32_t(next - begin - kExpeditionSec)});
    });
    constexpr uint32_t kNeighbour = 2;
    server.on<CMSG_MATCH_SERVER_INFO_REQUEST>(
        [&](auto&) { server.push(CMSG_MATCH_SERVER_INFO_RETURN{.matchServerId = kNeighbour}); });
    server.on<CMSG_QUERY_KINGDOM_ACTION>([&](auto& request) {
        const Standing own = standingOf(server, stageId(kExpedition, int(request.stage)));
        CMSG_SYNC_KINGDOM_ACTION answer{
            .stage = request.stage,
            .actionId = kExpedition,
            .score = uint64_t(own.points),
            .stageValue = uint64_t(own.points),
            .rank = uint32_t(own.place),
            .leagueValue = uint64_t(own.gap),
            .stageValue2 = kLeastPoints};
        for (const auto& [deed, points] : own.byDeed)
            answer.taskMarks.push_back({deed, points});
        server.push(answer);
    });
    server.on<CMSG_KINGDOM_ACTION_RANK_RECORD_REQUEST>([&](auto& request) {
        CMSG_KINGDOM_ACTION_RANK_RECORD_RETURN answer{
            .recordKey = request.recordKey,
            .records = bestOf(server, stageId(kExpedition, int(request.recordKey)))};
        answer.recordServers.assign(answer.records.size(), 1);
        server.push(answer);
    });
    server.on<CMSG_KINGDOM_SERVER_ACTION_VALUE_REQUEST>([&](auto&) {
        int64_t score = 47'000; // of the others at home
        for (int stage = 1; stage <= kStages; ++stage)
            score += standingOf(server, stageId(kExpedition, stage)).points;
        server.push(CMSG_KINGDOM_SERVER_ACTION_VALUE_RETURN{
            .serverScore = uint64_t(score), .serverValue = 46'900, .serverValue2 = kNeighbour});
    });
});
