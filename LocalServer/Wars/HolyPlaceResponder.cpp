#include "Config/Xml/Dominion.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Wars/HolyPlaceMsg.h"

#include <bit>

namespace {
struct HolyPoints {
    int32_t own = 34, league = 61, kingdom = 2'600;

    static HolyPoints ofNewPlayer() { return {0, 0, 2'600}; }
};
} // namespace

static std::map<int32_t, int32_t>& takenBoxes(LocalServer& server) // bits by kind of score
{
    return server.data<std::map<int32_t, int32_t>>("HolyPlace");
}

static void tellHolyPoints(LocalServer& server)
{
    auto& taken = takenBoxes(server);
    const auto& points = server.data<HolyPoints>("HolyPoints");
    server.push(CMSG_SYNC_HOLY_PLACE_ACTION_INFO{
        .personalBoxMask = taken[1],
        .leagueBoxMask = taken[2],
        .kingdomBoxMask = taken[3],
        .kingdomScore = points.kingdom,
        .personalScores = {{1, points.own}},
        .leagueScores = {{1, points.league}}});
}

void countHolyFight(LocalServer& server)
{
    const auto* rules = DominiondefendbaseXml::singleton().getCellByIndex(0);
    auto& points = server.data<HolyPoints>("HolyPoints");
    const int32_t mark = rules ? rules->attack_mark : 0;
    points.own += mark, points.kingdom += mark;
    if (ownLeague(server).id) points.league += mark;
    tellHolyPoints(server);
}

static Responder holyPlace([](LocalServer& server) {
    auto& taken = takenBoxes(server);
    const auto tell = [&] { tellHolyPoints(server); };
    server.onEnter(tell);
    onNewLeague(
        server, [&] { server.data<HolyPoints>("HolyPoints").league = 0; }, tell);
    server.on<CMSG_QUERY_HOLY_PLACE_ACTION_INFO>([tell](auto&) { tell(); });
    server.on<CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST>([&](auto& request) {
        const int box = std::bit_width(uint32_t(request.boxFlag));
        const auto* row = DominiondefendrewardXml::singleton().getCellByKey(request.scoreType, box);
        const auto& points = server.data<HolyPoints>("HolyPoints");
        const int32_t sums[] = {0, points.own, points.league, points.kingdom};
        const bool isFull = row && row->MarkAward <= sums[std::clamp(request.scoreType, 0, 3)] &&
            !(taken[request.scoreType] & request.boxFlag);
        if (isFull) addAll(server, row->MarkReward), taken[request.scoreType] |= request.boxFlag;
        server.push(CMSG_HOLY_PLACE_ACTION_REWARD_RETURN{
            .scoreType = request.scoreType, .boxFlag = request.boxFlag, .result = !isFull});
    });
});
