// What members of the league buy in two weeks counts for all of them. A full box comes by mail at once; when they are
// over, the league rises by a level for each of them, or falls if there was none.
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/League.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/League/LeagueMsg.h"

namespace {
struct CommonRecharges {
    int32_t level = 1;
    int64_t score = 60; // others have bought something already

    static CommonRecharges ofNewPlayer() { return {.score = 0}; }
};
constexpr int kEvent = 649;
} // namespace

static CommonRecharges& commonRecharges(LocalServer& server)
{
    return server.data<CommonRecharges>("LeagueRecharge");
}

static void tellRecharges(LocalServer& server)
{
    const auto& own = commonRecharges(server);
    server.push(CMSG_SYNC_LEAGUE_RECHARGE_ACTION{
        .actionId = uint32_t(own.level),
        .rechargeScore = uint64_t(own.score),
        .actionEndTime = uint64_t(periodOf(server, kEvent).end)});
}

static const OnPaid s_leagueRecharged([](PaidPack& paid) {
    auto& own = commonRecharges(paid.server);
    const auto* gift = Shop_giftXml::singleton().getCellByKey(paid.smallGift);
    const auto* level = League_chargeXml::singleton().getHeadByKey(own.level);
    if (!gift || !level || !ownLeague(paid.server).id || !isRunning(paid.server, kEvent)) return;
    const int64_t before = std::exchange(own.score, own.score + gift->Power);
    for (const auto* stage : level->getDataArr()) {
        if (stage->Point <= before || stage->Point > own.score) continue;
        Prizes gifts;
        append(gifts, stage->DropID);
        sendGifts(paid.server, gifts, kEvent);
    }
    tellRecharges(paid.server);
});

static void endRound(CommonRecharges& own)
{
    const auto& levels = League_chargeXml::singleton();
    const auto* level = levels.getHeadByKey(own.level);
    if (!level) return;
    const auto full = int(std::ranges::count_if(
        level->getDataArr(), [&own](const auto* stage) { return stage->Point <= own.score; }));
    const int next = own.level + (full ? std::min(full, level->maxup) : -level->maxdown);
    own = {.level = std::clamp(next, 1, int(levels.getDataArr().size())), .score = 0};
}

static Responder leagueRecharges([](LocalServer& server) {
    auto& own = commonRecharges(server);
    onNewRound(server, kEvent, [&] { endRound(own); });
    onNewLeague(
        server, [&] { own = CommonRecharges::ofNewPlayer(); }, [&] { tellRecharges(server); });
    server.onEnter([&] { tellRecharges(server); });
    server.on<CMSG_QUERY_LEAGUE_RECHARGE_ACTION>([&](auto&) { tellRecharges(server); });
});
