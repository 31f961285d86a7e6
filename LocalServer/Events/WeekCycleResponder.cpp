#include "Config/Xml/WeeklyCycle.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/WeekCycleMsg.h"

static Responder weekCycle([](LocalServer& server) {
    constexpr int kTheme = 11, kEvent = 639;
    auto& taken = server.data<std::set<int32_t>>("WeekCycle");
    onNewRound(server, kEvent, [&] { taken.clear(); });
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, kEvent);
        CMSG_SYNC_WEEK_CYCLE_ACTION week{
            .cycleId = 1,
            .beginTime = period.begin,
            .endTime = period.end,
            .themeId = kTheme,
            .claimedTaskIds = taken};
        if (!server.isNewPlayer)
            week.taskProgress = {{8, {{52, 3}, {51, 1}}}, {57, {{1, 2}}}, {19, {{0, 4}}}};
        server.push(week);
    });
    server.on<CMSG_WEEK_CYCLE_AWARD_REQUEST>([&](auto& request) {
        taken.insert(int32_t(request.taskId));
        const auto* task = Cycle_taskXml::singleton().getCellByKey(kTheme, int(request.taskId));
        CMSG_WEEK_CYCLE_AWARD_RETURN answer{.taskId = request.taskId};
        if (task) {
            addAll(server, task->Reward);
            for (const auto& [id, count] : task->Reward)
                answer.rewards.push_back({id, count});
        }
        server.push(answer);
    });
});
