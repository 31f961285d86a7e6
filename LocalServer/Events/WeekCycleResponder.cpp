#include "Config/Xml/WeekCycle.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/WeekCycleMsg.h"

namespace {
struct Week {
    std::set<int32_t> taken;
    std::map<int32_t, std::map<int32_t, int32_t>> progress = { // by the task's kind, and what it is about
        {57, {{1, 2}}},
        {19, {{0, 8}}}};

    static Week ofNewPlayer() { return {.progress = {}}; }
};
} // namespace

// What the player has built counts, whenever that was; what he does counts from the week's beginning.
static Responder weekCycle([](LocalServer& server) {
    constexpr int kTheme = 11, kEvent = 639, kBuildings = 8;
    auto& own = server.data<Week>("WeekCycle");
    const auto take = [&own](int id) { // nothing: it is not done, or paid
        Prizes gifts;
        const auto* task = Cycle_taskXml::singleton().getCellByKey(kTheme, id);
        if (task && own.progress[task->Type][task->SubType] >= task->Progress && own.taken.insert(id).second)
            append(gifts, task->Reward);
        return gifts;
    };
    mailWhatIsLeft(server, kEvent, [take] {
        Prizes gifts;
        if (const auto* theme = Cycle_taskXml::singleton().getHeadByKey(kTheme))
            for (const auto* task : theme->getDataArr())
                append(gifts, take(task->Id));
        return gifts;
    });
    onNewRound(server, kEvent, [&] { own = Week::ofNewPlayer(); });
    server.reached = [&, next = server.reached](int type, int what, int value) {
        next(type, what, value);
        const auto* theme = Cycle_taskXml::singleton().getHeadByKey(kTheme);
        if (!theme || !isRunning(server, kEvent)) return;
        for (const auto* task : theme->getDataArr()) {
            if (task->Type != type || (type == kBuildings && task->SubType != what)) continue;
            int32_t& progress = own.progress[type][task->SubType];
            const int32_t more = type == kBuildings ? value - progress : 1;
            progress += more;
            server.push(CMSG_SYNC_WEEK_CYCLE_ONE_QUEST_INFO{
                .taskKind = uint32_t(type), .conditionKey = uint32_t(task->SubType), .progressDelta = more});
        }
    };
    server.onEnter([&] {
        if (const auto* theme = Cycle_taskXml::singleton().getHeadByKey(kTheme))
            for (const auto* task : theme->getDataArr())
                if (task->Type == kBuildings)
                    own.progress[task->Type][task->SubType] = countOf(cityOf(server), task->SubType);
        const EventPeriod period = periodOf(server, kEvent);
        server.push(CMSG_SYNC_WEEK_CYCLE_ACTION{
            .cycleId = 1,
            .beginTime = period.begin,
            .endTime = period.end,
            .themeId = kTheme,
            .claimedTaskIds = own.taken,
            .taskProgress = own.progress});
    });
    server.on<CMSG_WEEK_CYCLE_AWARD_REQUEST>([&server, take](auto& request) {
        const Prizes gifts = take(int(request.taskId));
        addAll(server, gifts);
        if (!gifts.empty())
            server.push(CMSG_WEEK_CYCLE_AWARD_RETURN{
                .taskId = request.taskId, .rewards = {gifts.begin(), gifts.end()}});
    });
});
