// Points on the kingdom's map: camels, a giant, and the guest whom leagues call.
#include "Config/Xml/Operation.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/MapBossMsg.h"

#include <numeric>

static constexpr int kGiant = 30; // what points are for

namespace {
struct Points { // the player's, by event and by what they are for
    std::map<uint32_t, std::map<uint32_t, int64_t>> own = {{1, {{1, 480}, {2, 140}}}};
    std::map<uint32_t, int64_t> elsewhere = {}; // by event: earned before he came to his league

    static Points ofNewPlayer() { return {.own = {}}; }
};
} // namespace

static constexpr std::pair<int, int> kMapEvents[] = {{1, 622}, {2, 642}}; // type: camels, a giant; event

static void mailBoxes(LocalServer& server, int type, int64_t before, int64_t now) // those just filled
{
    const auto* boxes = Operation_markXml::singleton().getHeadByKey(type);
    const auto* event = std::ranges::find(kMapEvents, type, &std::pair<int, int>::first);
    if (!boxes || event == std::end(kMapEvents)) return;
    for (const auto* box : boxes->getDataArr()) {
        if (box->MarkAward <= before || box->MarkAward > now) continue;
        Prizes gifts;
        append(gifts, box->MarkReward);
        sendGifts(server, gifts, event->second);
    }
}

static int64_t sumOf(const std::map<uint32_t, int64_t>& points)
{
    return std::accumulate(
        points.begin(), points.end(), int64_t(0), [](int64_t sum, auto& one) { return sum + one.second; });
}

static void countPoints(LocalServer& server, int type, int kind, int64_t points)
{
    auto& own = server.data<Points>("Operation").own[uint32_t(type)];
    const int64_t before = sumOf(own);
    own[uint32_t(kind)] += points;
    mailBoxes(server, type, before, before + points);
}

static void countForAll(LocalServer& server, int kind, int64_t points) // who run now and count such deeds
{
    for (const auto& [type, event] : kMapEvents) {
        const auto* row = Operation_actionXml::singleton().getCellByKey(type);
        const EventPeriod period = periodOf(server, event);
        const bool isRunning = period.begin <= server.now() && server.now() < period.end;
        if (isRunning && row && std::ranges::count(row->PointType, kind))
            countPoints(server, type, kind, points);
    }
}

void countCamel(LocalServer& server, int64_t points)
{
    constexpr int kLeading = 1;
    countForAll(server, kLeading, points);
}

void countBlows(LocalServer& server, int64_t blows)
{
    constexpr int kBlowsOfAPoint = 20;
    countForAll(server, kGiant, blows / kBlowsOfAPoint);
}

void countFood(LocalServer& server, int64_t amount)
{
    constexpr int64_t kFoodOfAPoint = 1'000;
    auto& rest = server.data<int64_t>("GatheredFood"); // counts with the next one
    const int64_t points = (rest += amount) / kFoodOfAPoint;
    rest %= kFoodOfAPoint;
    countForRace(server, points);
    countDeed(server, Deed::Food, points);
}

void countBuilding(LocalServer& server, int64_t seconds)
{
    constexpr int kBuilding = 2, kAMinute = 10, kALevel = 10;
    countForAll(server, kBuilding, seconds * kAMinute / 60);
    countDeed(server, Deed::Building, seconds * kAMinute / 60);
    countForRace(server, kALevel);
}

static int64_t earnedByOthers(LocalServer& server) // of the league
{
    return companionsOf(server).empty() ? 0 : 3'580;
}

static Standing standingOfLeague(LocalServer& server, int type)
{
    constexpr int64_t kBest = 9'000;
    auto& [own, elsewhere] = server.data<Points>("Operation");
    return standingAmong(
        earnedByOthers(server) + sumOf(own[uint32_t(type)]) - elsewhere[uint32_t(type)], kBest);
}

static Prizes prizesOfLeague(LocalServer& server, int type) // each member gets them
{
    Prizes gifts;
    const auto* places = Operation_rankXml::singleton().getHeadByKey(type);
    const int place = standingOfLeague(server, type).place;
    for (size_t i = 0; places && ownLeague(server).id && i < places->getDataArr().size(); ++i)
        if (const auto* row = places->getDataArr()[i];
            row->TopAward.first <= place && place < row->TopAward.second)
            append(gifts, row->FixReward);
    return gifts;
}

static Responder operation([](LocalServer& server) {
    auto& own = server.data<Points>("Operation").own;
    auto& elsewhere = server.data<Points>("Operation").elsewhere;
    for (const auto& [type, event] : kMapEvents)
        payPlace(server, event, [&server, type] { return prizesOfLeague(server, type); });
    for (const auto& [type, event] : kMapEvents)
        onNewRound(server, event, [&, type] { own.erase(uint32_t(type)), elsewhere.erase(uint32_t(type)); });
    onNewLeague(server, [&] {
        for (const auto& [type, points] : own)
            elsewhere[type] = sumOf(points);
    });
    constexpr int kGuest = 646, kGuestType = 2;
    server.onEnter([&] {
        CMSG_SYNC_OPERATION_ACTION_CONFIG config{.camelConfigId = 1};
        for (const auto& [type, event] : kMapEvents) {
            const EventPeriod period = periodOf(server, event);
            config.actions.push_back(
                {.actionType = uint32_t(type), .beginTime = period.begin, .endTime = period.end});
        }
        server.push(config);
        const EventPeriod guest = periodOf(server, kGuest);
        server.push(CMSG_SYNC_LEAGUE_BOSS_ACTION_CONFIG{
            .actions = {
                {.bossId = kGuestType,
                 .beginTime = uint64_t(guest.begin),
                 .endTime = uint64_t(guest.end),
                 .openDuration = uint32_t(guest.end - guest.begin),
                 .closedDuration = uint32_t(kEventCycleSec - (guest.end - guest.begin))}}});
    });
    server.on<CMSG_QUERY_OPERATION_ACTION>([&](auto& request) {
        const auto& points = own[request.actionType];
        const Standing league = standingOfLeague(server, int(request.actionType));
        auto ofAll = points;
        ofAll[1] += earnedByOthers(server);
        server.push(CMSG_SYNC_OPERATION_ACTION{
            .actionType = request.actionType,
            .score = league.points,
            .rank = league.place,
            .scoreGap = league.gap,
            .rankMinScore = 100,
            .pointScores = {ofAll.begin(), ofAll.end()},
            .ownPointScores = {points.begin(), points.end()}});
    });
    server.on<CMSG_BOSS_INFO_REQUEST>([&](auto&) {
        const bool isThere = lifeOfBoss(server, server.data<Travels>("Travels")) > 0;
        server.push(CMSG_BOSS_INFO_RETURN{.bossCount = isThere, .endTime = endOfVisit(server)});
    });
});
