#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "Protocol/Events/CycleActionMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"

// Those that have no messages of their own: the harvest race, the throne, the uninvited uncles.
static constexpr uint32_t kListed[] = {601, 645, 647};
static constexpr int kHelpingHands = 602, kHunt = 656; // bonuses for all

static Responder cycleAction([](LocalServer& server) {
    server.onEnter([&] {
        CMSG_SYNC_CYCLE_ACTION_ID list;
        for (const uint32_t event : kListed) {
            const EventPeriod period = periodOf(server, int(event));
            list.actions.push_back(
                {.activityId = event,
                 .firstRoundTime = period.begin,
                 .roundDuration = period.end - period.begin,
                 .roundInterval = 7 * 86400,
                 .startNoticeMinutes = {5, 0},
                 .endNoticeMinutes = {10, 0}});
        }
        server.push(list);
        CMSG_QUERY_SPECIAL_EVENT_RETURN bonuses;
        for (const int event : {kHelpingHands, kHunt}) {
            const EventPeriod period = periodOf(server, event);
            bonuses.events.push_back({uint32_t(event), period.begin, period.end});
        }
        server.push(bonuses);
    });
    server.on<CMSG_QUERY_CYCLE_ACTION>([&](auto& request) {
        server.push(CMSG_SYNC_CYCLE_ACTION{
            .activityId = request.activityId,
            .score = server.isNewPlayer ? 0 : 12'400,
            .rank = server.isNewPlayer ? 0 : 4,
            .scoreGap = 1'850,
            .tasks = {1, 2, 3, 4},
            .markAwards =
                {{50'000, {{10009, 3}, {10601, 1}, {10008, 5}}},
                 {20'000, {{10009, 1}, {10102, 2}}},
                 {10'000, {{10004, 5}, {10101, 5}}},
                 {3'000, {{10001, 2}, {10002, 2}}}},
            .topAwards = {
                {1, 2, {{10601, 5}, {10009, 10}, {10005, 10}, {10701, 10}}},
                {2, 3, {{10601, 3}, {10009, 6}, {10005, 6}, {10701, 6}}},
                {3, 4, {{10601, 2}, {10009, 4}, {10005, 4}, {10701, 4}}},
                {4, 11, {{10601, 1}, {10009, 2}, {10701, 2}}},
                {11, 51, {{10009, 1}, {10701, 1}}}}});
    });
    const auto tellBest = [&](uint32_t event) {
        CMSG_CYCLE_ACTION_RANK_RECORD_RETURN answer{.activityId = event};
        const auto add = [&](const std::string& name, const County::League& league) {
            answer.records.push_back({0, name, league.name});
            answer.serverIds.push_back(1);
        };
        for (const auto* one : County::kAll) {
            if (answer.records.size() == 3) add(playerName(server), County::kSpoons);
            if (one->castle) add(one->name, one->league);
        }
        server.push(answer);
    };
    server.on<CMSG_CYCLE_ACTION_RANK_RECORD_REQUEST>(
        [tellBest](auto& request) { tellBest(request.activityId); });
    server.on<CMSG_GLOBAL_CYCLE_ACTION_RANK_RECORD_REQUEST>(
        [tellBest](auto& request) { tellBest(request.activityId); });
});
