#include "Base/DateTime.h"
#include "Config/Xml/KingRoad.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Events/Progress.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/Travels.h"
#include "Protocol/Events/KingRoadMsg.h"

namespace {
struct KingRoad {
    std::set<uint32_t> taken = {1, 2, 3};
    bool isLastTaken = false;
    std::map<uint32_t, int64_t> trained = {{1, 350}}; // soldiers by type

    static KingRoad ofNewPlayer() { return {.taken = {}, .trained = {}}; }
};
constexpr int kTraining = 127; // a kind of task
constexpr int kRoad = 627;
} // namespace

int64_t progressOf(LocalServer& server, int type, int what)
{
    enum { kBuildings = 8, kLevel, kResearch = 18, kResearches, kLeague = 26, kMonster = 57 };
    const City& city = cityOf(server);
    switch (type) {
    case kBuildings: return countOf(city, what);
    case kLevel: return levelOf(city, what);
    case kResearch: return levelOfScience(server, what);
    case kResearches: return researchesOf(server);
    case kLeague: return ownLeague(server).id != 0;
    case kMonster: return server.data<Travels>("Travels").bestMonster >= what;
    }
    return 0;
}

static bool isDone(LocalServer& server, const KingRoad& own, const Imperial_taskXml::Cell& task, int day)
{
    const int64_t progress = task.Type == kTraining ? lookUp(own.trained, uint32_t(task.SubType), int64_t(0))
                                                    : progressOf(server, task.Type, task.SubType);
    return task.Days <= day && progress >= task.Progress;
}

static Prizes takeTask(LocalServer& server, KingRoad& own, const Imperial_taskXml::Cell& task, int day)
{
    Prizes gifts; // nothing: it is not done, or paid
    if (isDone(server, own, task, day) && own.taken.insert(uint32_t(task.Id)).second)
        append(gifts, task.Reward);
    return gifts;
}

static Prizes takeLast(LocalServer& server, KingRoad& own, int day) // for so many tasks
{
    const auto* base = Imperial_baseXml::singleton().getCellByIndex(0);
    const auto done = std::ranges::count_if(Imperial_taskXml::singleton().getDataArr(), [&](auto* task) {
        return isDone(server, own, *task, day);
    });
    if (!base || done < base->Max_Score || std::exchange(own.isLastTaken, true)) return {};
    return {{base->Score_Reward.id, base->Score_Reward.count}};
}

static Prizes takeDone(LocalServer& server, KingRoad& own)
{
    constexpr int kLastDay = 7;
    Prizes gifts = takeLast(server, own, kLastDay);
    for (const auto* task : Imperial_taskXml::singleton().getDataArr())
        append(gifts, takeTask(server, own, *task, kLastDay));
    return gifts;
}

static Responder kingRoad([](LocalServer& server) {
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
        if (type == kTraining && isRunning(server, kRoad)) own.trained[uint32_t(what)] += value;
    };
    const auto today = [&] { // from 1; each opens some tasks
        return int(server.now() / kDaySec - periodOf(server, kRoad).begin / kDaySec) + 1;
    };
    server.on<CMSG_KING_ROAD_REWARD_REQUEST>([&, today](auto& request) {
        const auto* task = Imperial_taskXml::singleton().getCellByKey(int(request.taskId));
        const Prizes gifts = task ? takeTask(server, own, *task, today()) : Prizes();
        addAll(server, gifts);
        if (!gifts.empty()) server.push(CMSG_KING_ROAD_REWARD_RETURN{.taskId = int32_t(request.taskId)});
    });
    server.on<CMSG_KING_ROAD_SCORE_REWARD_REQUEST>([&, today](auto&) {
        const Prizes gifts = takeLast(server, own, today());
        addAll(server, gifts);
        if (!gifts.empty())
            server.push(CMSG_KING_ROAD_SCORE_REWARD_RETURN{.rewards = {gifts.begin(), gifts.end()}});
    });
});
