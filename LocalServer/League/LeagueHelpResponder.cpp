#pragma GCC diagnostic ignored "-Wstringop-overflow" // a false alarm of g++ 12 about messages of odd length
#include "LocalServer/County.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Protocol/Tasks/PlotTaskMsg.h"

namespace {

struct Helps {
    std::vector<SLeagueHelpInfo> others = {
        {uint64_t(County::kMarrow.id), County::kMarrow.name, County::kMarrow.head, 0, 2, 0, 9, 10, 4},
        {uint64_t(County::kTansy.id), County::kTansy.name, County::kTansy.head, 1, 0, 101, 2, 10, 7}};
    std::vector<SLeagueHelpInfo> own;
    int32_t rewarded = 0; // today
};

void help(LocalServer& server, Helps& own, size_t request, const County::Resident& by)
{
    if (request >= own.own.size()) return;
    SLeagueHelpInfo& r = own.own[request];
    ++r.helped;
    server.push(CMSG_NOTIFY_BE_LEAGUE_HELP{
        .name = by.name,
        .kind = r.kind,
        .building = r.building,
        .research = r.research,
        .level = r.level,
        .helped = r.helped});
}

void ask(LocalServer& server, Helps& own, SLeagueHelpInfo request)
{
    request.playerId = uint64_t(server.playerId);
    request.name = playerName(server);
    request.head = 1;
    request.limit = 10;
    own.own.push_back(request);
    server.push(CMSG_SYNC_OWNER_LEAGUE_HELP{.requests = own.own});
    const size_t at = own.own.size() - 1;
    server.later(2, [&server, &own, at] { help(server, own, at, County::kMarrow); });
    server.later(4, [&server, &own, at] { help(server, own, at, County::kPike); });
}

} // namespace

static Responder leagueHelp([](LocalServer& server) {
    auto& own = server.data<Helps>("LeagueHelp");
    const auto tellCount = [&] {
        server.push(CMSG_SYNC_LEAGUE_HELP_COUNT_EX{.count = int32_t(own.others.size())});
        server.push(CMSG_SYNC_LEAGUE_HELP_REWARD_COUNT{.count = own.rewarded});
    };
    server.onEnter([tellCount] { tellCount(); });
    server.on<CMSG_PLOT_QUEST_LEGUE_HELP>([](auto&) {}); // of the story
    server.on<CMSG_QUERY_LEAGUE_HELP>([&](auto&) {
        server.push(CMSG_SYNC_OWNER_LEAGUE_HELP{.requests = own.own});
        server.push(CMSG_SYNC_LEAGUE_HELP{.requests = own.others});
    });
    server.on<CMSG_HAND_LEAGUE_HELP>([&, tellCount](auto& request) {
        const auto helped = std::erase_if(own.others, [&](const SLeagueHelpInfo& other) {
            return !request.playerId ||
                (other.playerId == request.playerId && other.kind == request.kind &&
                 other.building == request.building && uint8_t(other.research) == request.research);
        });
        own.rewarded += int32_t(helped);
        if (helped) server.didToday(4);
        tellCount();
    });
    server.on<CMSG_BUILDING_HELP_REQUEST>([&](auto&) { ask(server, own, {.building = 1, .level = 8}); });
    server.on<CMSG_SCIENCE_HELP_REQUEST>(
        [&](auto&) { ask(server, own, {.kind = 1, .research = 202, .level = 1}); });
});
