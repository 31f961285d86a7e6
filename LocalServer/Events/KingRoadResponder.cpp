#include "Config/Xml/KingRoad.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/KingRoadMsg.h"

namespace {
struct KingRoad {
    std::set<uint32_t> taken;
    bool isLastTaken = false;
    std::map<uint32_t, int64_t> trained = {{1, 350}}; // soldiers by type

    static KingRoad ofNewPlayer() { return {.trained = {}}; }
};
} // namespace

static Responder kingRoad([](LocalServer& server) {
    constexpr int kRoad = 627, kTraining = 127;
    auto& own = server.data<KingRoad>("KingRoad");
    onNewRound(server, kRoad, [&] { own = KingRoad::ofNewPlayer(); });
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, kRoad);
        CMSG_SYNC_KING_ROAD_QUEST_INFO road{
            .claimedTaskIds = own.taken,
            .beginTime = period.begin,
            .endTime = period.end,
            .scoreRewardClaimed = own.isLastTaken};
        for (const auto& [type, count] : own.trained)
            road.taskValues.push_back({kTraining, type, count});
        constexpr int kResearch = 18;
        for (const auto* task : Imperial_taskXml::singleton().getDataArr())
            if (task->Type == kResearch)
                road.taskValues.push_back(
                    {kResearch, uint32_t(task->SubType), levelOfScience(server, task->SubType)});
        server.push(road);
    });
    server.reached = [&, next = server.reached](int type, int what, int value) {
        next(type, what, value);
        if (type == kTraining) own.trained[uint32_t(what)] += value;
    };
    server.on<CMSG_KING_ROAD_REWARD_REQUEST>([&](auto& request) {
        const auto* task = Imperial_taskXml::singleton().getCellByKey(int(request.taskId));
        if (task && own.taken.insert(request.taskId).second) addAll(server, task->Reward);
        server.push(CMSG_KING_ROAD_REWARD_RETURN{.taskId = int32_t(request.taskId)});
    });
    server.on<CMSG_KING_ROAD_SCORE_REWARD_REQUEST>([&](auto&) {
        CMSG_KING_ROAD_SCORE_REWARD_RETURN answer;
        const auto* base = Imperial_baseXml::singleton().getCellByIndex(0);
        if (base && !std::exchange(own.isLastTaken, true)) {
            addItems(server, base->Score_Reward.id, base->Score_Reward.count);
            answer.rewards.push_back({base->Score_Reward.id, base->Score_Reward.count});
        }
        server.push(answer);
    });
});
