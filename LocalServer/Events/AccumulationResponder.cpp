#include "Config/Xml/Accumulation.h"
#include "Config/Xml/GiftPack.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Events/AccumulationMsg.h"

namespace {
struct Savings {
    std::map<int32_t, int32_t> taken; // bits by type
    List32<int32_t> packs = {3011, 3021};
    int64_t spentGold = 320;

    static Savings ofNewPlayer() { return {.packs = {}, .spentGold = 0}; }
};
} // namespace

void countSpentGold(LocalServer& server, int64_t gold)
{
    auto& own = server.data<Savings>("Accumulation");
    own.spentGold += gold;
    server.push(CMSG_SYS_ACCUMULATION_GOLD_CONSUMPTION{.consumedGold = own.spentGold});
}

static const OnPaid s_saved([](PaidPack& paid) {
    paid.server.data<Savings>("Accumulation").packs.push_back(paid.smallGift);
    paid.server.push(CMSG_ADD_ACCUMULATION_GIFT{.giftId = paid.smallGift});
});

static Responder accumulation([](LocalServer& server) {
    auto& own = server.data<Savings>("Accumulation");
    constexpr int kEvent = 637;
    onNewRound(server, kEvent, [&] { own = Savings::ofNewPlayer(); });
    server.onEnter([&] {
        const EventPeriod saving = periodOf(server, kEvent);
        server.push(CMSG_ACCUMULATION_INFO{
            .rechargeGiftIds = own.packs,
            .rechargeRewardMask = own.taken[1],
            .rechargeBeginTime = saving.begin,
            .rechargeEndTime = saving.end,
            .consumedGold = own.spentGold,
            .consumptionRewardMask = own.taken[2],
            .consumptionBeginTime = saving.begin,
            .consumptionEndTime = saving.end});
    });
    server.on<CMSG_RECEIVE_ACCUMULATION_REWARD_REQUEST>([&](auto& request) {
        own.taken[request.activityType] |= 1 << (request.boxIndex - 1);
        for (const auto* event : Fixed_accumulation_rewardXml::singleton().getDataArr())
            if (event->TypeID == request.activityType)
                if (const auto* box = event->getCellByKey(request.boxIndex)) addAll(server, box->Reward);
        server.push(CMSG_RECEIVE_ACCUMULATION_REWARD_RETURN{
            .activityType = request.activityType, .boxIndex = request.boxIndex});
    });
    server.on<CMSG_ACCUMULATION_RANK_REQUEST>([&](auto& request) {
        constexpr int kSpentGold = 2, kLowest = 200;
        int64_t score = request.rankId == kSpentGold ? own.spentGold : 0;
        if (request.rankId != kSpentGold)
            for (const int32_t pack : own.packs)
                if (const auto* row = Shop_giftXml::singleton().getCellByKey(pack)) score += row->Power;
        const bool isListed = score >= kLowest;
        server.push(CMSG_ACCUMULATION_RANK_RETURN{
            .rankId = request.rankId,
            .myScore = score,
            .myRank = isListed ? 12 : 0,
            .scoreGap = isListed ? 140 : kLowest - score,
            .rankThreshold = kLowest});
    });
});
