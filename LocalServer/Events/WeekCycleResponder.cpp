#include "Config/Xml/WeekCycle.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/WeekCycleMsg.h"

namespace {
struct Week {
    std::set<int32_t> taken;
    std::map<int32_t, std::map<int32_t, int32_t>> progress; // by the task's kind, and what it is about
    int32_t theme = 0; // the week's number, and which castles it is for; 0: his first week has not begun
};
} // namespace

static int32_t themeAfter(int32_t theme, int castle) // the next week, or the first one again
{
    constexpr int kFirst = 1;
    for (const int week : {theme / 10 + 1, kFirst})
        for (const auto* next : Cycle_taskXml::singleton().getDataArr())
            if (next->Theme / 10 == week && next->Min_Lv <= castle && castle <= next->Max_Lv)
                return next->Theme;
    return theme;
}

static int builtFor(
    LocalServer& server, const Cycle_taskXml::Cell& task) // below 0: it is about something else
{
    enum { kBuildings = 8, kLevel };
    return task.Type == kBuildings ? countOf(cityOf(server), task.SubType)
        : task.Type == kLevel      ? levelOf(cityOf(server), task.SubType)
                                   : -1;
}

// What the player has built counts, whenever that was; what he does counts from the week's beginning.
static Responder weekCycle([](LocalServer& server) {
    constexpr int kEvent = 639;
    auto& own = server.data<Week>("WeekCycle");
    const auto take = [&own](int id) { // nothing: it is not done, or paid
        Prizes gifts;
        const auto* task = Cycle_taskXml::singleton().getCellByKey(own.theme, id);
        if (task && own.progress[task->Type][task->SubType] >= task->Progress && own.taken.insert(id).second)
            append(gifts, task->Reward);
        return gifts;
    };
    mailWhatIsLeft(server, kEvent, [&own, take] {
        Prizes gifts;
        if (const auto* theme = Cycle_taskXml::singleton().getHeadByKey(own.theme))
            for (const auto* task : theme->getDataArr())
                append(gifts, take(task->Id));
        return gifts;
    });
    onNewRound(server, kEvent, [&] {
        const int32_t theme = themeAfter(own.theme, castleOf(server));
        own = {.theme = theme};
    });
    server.reached = [&, next = server.reached](int type, int what, int value) {
        next(type, what, value);
        const auto* theme = Cycle_taskXml::singleton().getHeadByKey(own.theme);
        if (!theme || !isRunning(server, kEvent)) return;
        for (const auto* task : theme->getDataArr()) {
            const int built = builtFor(server, *task);
            if (task->Type != type || (built >= 0 && task->SubType != what)) continue;
            int32_t& progress = own.progress[type][task->SubType];
            const int32_t more = built >= 0 ? built - progress : 1;
            progress += more;
            server.push(CMSG_SYNC_WEEK_CYCLE_ONE_QUEST_INFO{
                .taskKind = uint32_t(type), .conditionKey = uint32_t(task->SubType), .progressDelta = more});
        }
    };
    server.onEnter([&] {
        if (!own.theme && isRunning(server, kEvent)) own.theme = themeAfter(0, castleOf(server));
        if (const auto* theme = Cycle_taskXml::singleton().getHeadByKey(own.theme))
            for (const auto* task : theme->getDataArr())
                if (const int built = builtFor(server, *task); built >= 0)
                    own.progress[task->Type][task->SubType] = built;
        const EventPeriod period = periodOf(server, kEvent);
        server.push(CMSG_SYNC_WEEK_CYCLE_ACTION{
            .cycleId = uint32_t(std::max(1, own.theme / 10)),
            .beginTime = period.begin,
            .endTime = period.end,
            .themeId = uint32_t(own.theme),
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
