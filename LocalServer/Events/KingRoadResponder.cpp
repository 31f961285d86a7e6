#include "Config/Xml/KingRoad.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/Travels.h"
#include "Protocol/Events/KingRoadMsg.h"

namespace {
struct KingRoad {
    std::set<uint32_t> taken;
    bool isLastTaken = false;
    std::map<uint32_t, int64_t> trained = {{1, 350}}; // soldiers by type

    static KingRoad ofNewPlayer() { return {.trained = {}}; }
};
constexpr int kTraining = 127; // a kind of task
} // namespace

static int64_t progressOf(LocalServer& server, const KingRoad& own, const Imperial_taskXml::Cell& task)
{
    enum { kBuildings = 8, kLevel, kResearch = 18, kResearches, kLeague = 26, kMonster = 57 };
    const City& city = cityOf(server);
    switch (task.Type) {
    case kBuildings: return countOf(city, task.SubType);
    case kLevel: return levelOf(city, task.SubType);
    case kResearch: return levelOfScience(server, task.SubType);
    case kResearches: return researchesOf(server);
    case kLeague: return ownLeague(server).id != 0;
    case kMonster: return server.data<Travels>("Travels").bestMonster >= task.SubType;
    case kTraining: return lookUp(own.trained, uint32_t(task.SubType), int64_t(0));
    }
    return 0;
}

static Prizes takeDone(LocalServer& server, KingRoad& own)
{
    Prizes gifts;
    int done = 0;
    for (const auto* task : Imperial_taskXml::singleton().getDataArr()) {
        if (progressOf(server, own, *task) < task->Progress) continue;
        ++done;
        if (own.taken.insert(uint32_t(task->Id)).second) append(gifts, task->Reward);
    }
    const auto* base = Imperial_baseXml::singleton().getCellByIndex(0);
    if (base && done >= base->Max_Score && !std::exchange(own.isLastTaken, true))
        gifts.push_back({base->Score_Reward.id, base->Score_Reward.count});
    return gifts;
}

static Responder kingRoad([](LocalServer& server) {
    constexpr int kRoad = 627;
    auto& own = server.data<KingRoad>("KingRoad");
    mailWhatIsLeft(server, kRoad, [&] { return takeDone(server, own); });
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
