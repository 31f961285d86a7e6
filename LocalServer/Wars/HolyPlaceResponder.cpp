#include "Config/Xml/Dominion.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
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

static Prizes takeBox(LocalServer& server, int kind, int box) // nothing: it is taken, or not reached
{
    const auto* row = DominiondefendrewardXml::singleton().getCellByKey(kind, box);
    const auto& points = server.data<HolyPoints>("HolyPoints");
    const int32_t sums[] = {0, points.own, points.league, points.kingdom};
    int32_t& taken = takenBoxes(server)[kind];
    const int32_t flag = box > 0 ? 1 << (box - 1) : 0;
    Prizes gifts;
    if (!row || taken & flag || row->MarkAward > sums[std::clamp(kind, 0, 3)]) return gifts;
    taken |= flag;
    append(gifts, row->MarkReward);
    return gifts;
}

static Prizes takeRest(LocalServer& server, int wanted = 0) // of one kind of score, or of all
{
    Prizes gifts;
    for (const auto* kind : DominiondefendrewardXml::singleton().getDataArr())
        for (const auto* box : kind->getDataArr())
            if (!wanted || kind->ID == wanted) append(gifts, takeBox(server, kind->ID, box->ID));
    return gifts;
}

static Responder holyPlace([](LocalServer& server) {
    constexpr int kFight = 638;
    const auto tell = [&] { tellHolyPoints(server); };
    mailWhatIsLeft(server, kFight, [&] { return takeRest(server); });
    onNewRound(server, kFight, [&] {
        takenBoxes(server).clear();
        server.data<HolyPoints>("HolyPoints") = HolyPoints::ofNewPlayer();
    });
    server.onEnter(tell);
    onNewLeague(
        server,
        [&] {
            constexpr int kOfLeague = 2;
            sendGifts(server, takeRest(server, kOfLeague)); // what it had reached with him
            server.data<HolyPoints>("HolyPoints").league = 0;
        },
        tell);
    server.on<CMSG_QUERY_HOLY_PLACE_ACTION_INFO>([tell](auto&) { tell(); });
    server.on<CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST>([&](auto& request) {
        const Prizes gifts = takeBox(server, request.scoreType, std::bit_width(uint32_t(request.boxFlag)));
        addAll(server, gifts);
        server.push(CMSG_HOLY_PLACE_ACTION_REWARD_RETURN{
            .scoreType = request.scoreType, .boxFlag = request.boxFlag, .result = gifts.empty()});
    });
});
