#include "Config/Xml/Championship.h"
#include "Config/Xml/KingRoad.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Events/Season.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/CommonExchangeMsg.h"

using Offer = Imperial_shopXml::Cell;
static bool isFor(LocalServer& server, const Offer& offer)
{
    const auto* champion =
        Championship_lvXml::singleton().getCellByKey(levelsOfSeason(server), offer.ChampionshipLV);
    return server.has(kAttrVipLevel) >= offer.VipLV && castleOf(server) >= offer.CastleLV &&
        (!champion || server.has(kAttrChampionPoints) >= champion->UpgradeExp);
}

static bool payFor(LocalServer& server, const Offer& offer, int32_t count) // all of it, or nothing
{
    const auto& bag = server.data<Bag>("Item").counts;
    for (const auto& [id, each] : offer.SwapOut)
        if (lookUp(bag, id, 0) < int64_t(each) * count) return false;
    addAll(server, offer.SwapOut, -count);
    return true;
}

static Responder commonExchange([](LocalServer& server) {
    static constexpr int kSwapStall = 628, kChampionship = 648, kSeasons = 660; // used when this is over
    using Counts = std::map<int32_t, std::map<int32_t, int32_t>>;               // by event and offer
    auto& done = server.data<Counts>("Exchanges");
    auto& today = server.today<Counts>("ExchangesToday");
    const auto isLeft = [&](int event, const Offer& offer, int32_t count) {
        if (offer.ExchangeMax) return count <= offer.ExchangeMax - done[event][offer.Exchange];
        return !offer.ExchangeDay || count <= offer.ExchangeDay - today[event][offer.Exchange];
    };
    onNewRound(server, kSwapStall, [&] { done[kSwapStall].clear(); });
    onNewRound(server, kSeasons, [&] { done[kChampionship].clear(); });
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, kSwapStall);
        const int64_t season = periodOf(server, kSeasons).begin;
        server.push(CMSG_SYNC_COMMON_EXCHAGE_ACTIVITY_INFO{
            .exchanges = {
                {kSwapStall, period.begin, period.end}, {kChampionship, season, season + 365 * 86'400}}});
    });
    server.on<CMSG_COMMON_EXCHAGE_COUNT_REQUEST>([&](auto& request) {
        CMSG_COMMON_EXCHAGE_COUNT_RETURN answer{.activityId = request.activityId};
        for (const auto& [offer, count] : done[request.activityId])
            answer.totalCounts.push_back({offer, count});
        for (const auto& [offer, count] : today[request.activityId])
            answer.dailyCounts.push_back({offer, count});
        server.push(answer);
    });
    server.on<CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST>([&, isLeft](auto& request) {
        const auto* offer =
            Imperial_shopXml::singleton().getCellByKey(request.activityId, request.exchangeId);
        if (!offer || request.count < 1 || !isFor(server, *offer) ||
            !isLeft(request.activityId, *offer, request.count) || !payFor(server, *offer, request.count))
            return server.push(CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN{
                .activityId = request.activityId, .exchangeId = request.exchangeId});
        done[request.activityId][request.exchangeId] += request.count;
        today[request.activityId][request.exchangeId] += request.count;
        addAll(server, offer->ExchangeBack, request.count);
        server.push(CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN{
            .activityId = request.activityId, .exchangeId = request.exchangeId, .count = request.count});
    });
});
