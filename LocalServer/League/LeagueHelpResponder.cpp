#pragma GCC diagnostic ignored "-Wstringop-overflow" // a false alarm of g++ 12 about messages of odd length
#include "Config/Building.h"
#include "Config/Global.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Leagues.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Protocol/Tasks/PlotTaskMsg.h"

namespace {

struct Helps {
    std::vector<SLeagueHelpInfo> others, own;
    int32_t rewarded = 0; // today
};
} // namespace

// Who is not in the player's league, or has been sent away. False: there was none.
static bool forgetStrangers(LocalServer& server, std::vector<SLeagueHelpInfo>& others)
{
    return std::erase_if(
        others, [&](const SLeagueHelpInfo& one) { return !ownLeague(server).ranks.contains(one.playerId); });
}

static std::vector<SLeagueHelpInfo> othersOf(LocalServer& server) // one builds, the next one studies
{
    constexpr uint8_t kResearch = 1; // a kind of work
    constexpr uint16_t kBuildings[] = {2, 5, 21, 25, 34}, kFirstResearch = 101, kResearches = 5;
    std::vector<SLeagueHelpInfo> others;
    for (const uint64_t member : companionsOf(server)) {
        const SLeagueMemberInfo who = describePlayer(server, member);
        const uint16_t castle = who.castleLevel;
        SLeagueHelpInfo work{
            .playerId = member, .name = who.playerName, .head = who.headId, .limit = 10, .helped = 4};
        if (others.empty())
            work.building = kBuildings[member % std::size(kBuildings)], work.level = uint16_t(castle - 1);
        else
            work.kind = kResearch, work.research = uint16_t(kFirstResearch + member % kResearches),
            work.level = std::min<uint16_t>(2, castle / 4);
        others.push_back(work);
    }
    return others;
}

static auto findWork(Helps& own, const SLeagueHelpInfo& work)
{
    return std::ranges::find_if(own.own, [&](const SLeagueHelpInfo& known) {
        return known.kind == work.kind && known.building == work.building && known.research == work.research;
    });
}

static const auto* embassyOf(LocalServer& server) // null: none stands
{
    constexpr int kEmbassy = 25;
    return CBuildingFunctionConfig::singleton().getEmbassyFunction(
        kEmbassy, levelOf(cityOf(server), kEmbassy));
}

void thankLeague(LocalServer& server, const SLeagueHelpInfo& work)
{
    auto& own = server.data<Helps>("LeagueHelp");
    const auto known = findWork(own, work);
    if (known == own.own.end()) return;
    own.own.erase(known);
    server.push(CMSG_SYNC_OWNER_LEAGUE_HELP{.requests = own.own});
}

void askLeague(LocalServer& server, SLeagueHelpInfo work, std::function<void(int64_t seconds)> shorten)
{
    const auto* embassy = embassyOf(server);
    if (!ownLeague(server).id || !embassy) return;
    auto& own = server.data<Helps>("LeagueHelp");
    work.playerId = uint64_t(server.playerId);
    work.name = playerName(server);
    work.head = playerHead(server);
    work.limit = uint16_t(embassy->max_help_count);
    if (const auto known = findWork(own, work); known != own.own.end()) own.own.erase(known);
    own.own.push_back(work);
    server.push(CMSG_SYNC_OWNER_LEAGUE_HELP{.requests = own.own});
    awaitHelp(server, work, std::move(shorten));
}

void awaitHelp(LocalServer& server, SLeagueHelpInfo work, std::function<void(int64_t seconds)> shorten)
{
    const auto* embassy = embassyOf(server);
    auto& own = server.data<Helps>("LeagueHelp");
    if (!embassy || findWork(own, work) == own.own.end()) return;
    const auto help = [&server, &own, work, shorten = std::move(shorten),
                       seconds = embassy->help_time](int turn, uint64_t member) {
        const auto known = findWork(own, work);
        if (known == own.own.end() || known->helped != turn || known->helped >= known->limit) return;
        ++known->helped;
        server.push(CMSG_NOTIFY_BE_LEAGUE_HELP{
            .name = describePlayer(server, member).playerName,
            .kind = known->kind,
            .building = known->building,
            .research = known->research,
            .level = known->level,
            .helped = known->helped});
        shorten(seconds);
    };
    for (int turn = 0; const uint64_t member : companionsOf(server)) {
        server.later(20 + 30 * turn, [help, turn, member] { help(turn, member); });
        ++turn;
    }
}

static Responder leagueHelp([](LocalServer& server) {
    auto& own = server.data<Helps>("LeagueHelp");
    server.onNewDay([&] {
        own.rewarded = 0;
        own.others = othersOf(server);                              // who has asked anew
        server.push(CMSG_SYNC_LEAGUE_HELP{.requests = own.others}); // the list may be open
    });
    const auto tellCount = [&] {
        server.push(CMSG_SYNC_LEAGUE_HELP_COUNT_EX{.count = int32_t(own.others.size())});
        server.push(CMSG_SYNC_LEAGUE_HELP_REWARD_COUNT{.count = own.rewarded});
    };
    server.onEnter([&, tellCount] {
        tellCount();
        constexpr int kOftenSec = 50;
        for (int turn = 1; turn <= 3; ++turn) // the others help each other, too
            server.later(turn * kOftenSec, [&] {
                if (own.others.empty()) return;
                SLeagueHelpInfo& one = own.others.front();
                if (one.helped + 1 >= one.limit) return;
                ++one.helped;
                server.push(CMSG_SYNC_LEAGUE_HELP_COUNT{
                    .playerId = one.playerId,
                    .kind = one.kind,
                    .building = one.building,
                    .research = one.research,
                    .helped = one.helped});
            });
    });
    server.onChanged([&, tellCount] {
        if (forgetStrangers(server, own.others)) tellCount();
    });
    onNewLeague(
        server, [&] { own.others = othersOf(server), own.own.clear(); }, tellCount);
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
        constexpr int kHelp = 28; // of tasks
        if (helped) server.didToday(4, int(helped)), server.reached(kHelp, 0, int(helped));
        countForTask(server, CommonTask::Help, int64_t(helped));
        const auto& honour = CGlobalConfig::singleton().LeagueHonor;
        const int32_t rewarded = std::min(int32_t(helped), std::max(0, honour.maxhelp - own.rewarded));
        own.rewarded += rewarded;
        earnHonour(server, int64_t(rewarded) * honour.help);
        tellCount();
    });
});
