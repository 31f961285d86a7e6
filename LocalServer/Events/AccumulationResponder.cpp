#include "Config/Xml/Accumulation.h"
#include "Config/Xml/GiftPack.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Events/AccumulationMsg.h"

#include <numeric>

namespace {
struct Savings {
    std::map<int32_t, int32_t> taken; // bits by type
    List32<int32_t> packs;
    int64_t spentGold = 0;
    List32<int32_t> firstPacks; // of a new player's first days
};
constexpr int kSavings = 637, kFirstDays = 661;
enum { kPacks = 1, kSpentGold, kFirstPacks }; // types
} // namespace

static int64_t scoreOf(const Savings& own, int type)
{
    int64_t score = type == kSpentGold ? own.spentGold : 0;
    if (type != kSpentGold)
        for (const int32_t pack : type == kPacks ? own.packs : own.firstPacks)
            if (const auto* row = Shop_giftXml::singleton().getCellByKey(pack)) score += row->Power;
    return score;
}

static Prizes takeBox(Savings& own, int type, int number) // nothing: it is not reached, or empty
{
    Prizes gifts;
    for (const auto* event : Fixed_accumulation_rewardXml::singleton().getDataArr()) {
        const auto* box = event->TypeID == type ? event->getCellByKey(number) : nullptr;
        if (!box) continue;
        const auto& parts = box->ClientTargetNum;
        const int64_t target = type == kSpentGold ? std::accumulate(parts.begin(), parts.end(), int64_t(0))
                                                  : box->ServerTargetNum;
        int32_t& taken = own.taken[type];
        const int32_t bit = 1 << (number - 1);
        if (taken & bit || scoreOf(own, type) < target) continue;
        taken |= bit;
        append(gifts, box->Reward);
    }
    return gifts;
}

static Prizes takeBoxes(Savings& own)
{
    Prizes gifts;
    for (const auto* event : Fixed_accumulation_rewardXml::singleton().getDataArr())
        for (const int type : {kPacks, kSpentGold, kFirstPacks})
            for (int box = 1; event->TypeID == type && event->getCellByKey(box); ++box)
                append(gifts, takeBox(own, type, box));
    return gifts;
}

void countSpentGold(LocalServer& server, int64_t gold)
{
    if (!isRunning(server, kSavings)) return;
    auto& own = server.data<Savings>("Accumulation");
    own.spentGold += gold;
    server.push(CMSG_SYS_ACCUMULATION_GOLD_CONSUMPTION{.consumedGold = own.spentGold});
}

static bool hasFirstDays(LocalServer& server)
{
    return server.isNewPlayer && isRunning(server, kFirstDays);
}

static const OnPaid s_savedFirst([](PaidPack& paid) {
    if (!hasFirstDays(paid.server)) return;
    paid.server.data<Savings>("Accumulation").firstPacks.push_back(paid.smallGift);
    paid.server.push(CMSG_ADD_ACCUMULATION_GIFT_NEW_SERVER{.giftId = paid.smallGift});
});

static const OnPaid s_saved([](PaidPack& paid) {
    if (!isRunning(paid.server, kSavings)) return;
    paid.server.data<Savings>("Accumulation").packs.push_back(paid.smallGift);
    paid.server.push(CMSG_ADD_ACCUMULATION_GIFT{.giftId = paid.smallGift});
});

static Standing standingOfSaver(const Savings& own, int type)
{
    constexpr int64_t kBest = 5'000;
    return standingAmong(scoreOf(own, type), kBest);
}

static Responder accumulation([](LocalServer& server) {
    auto& own = server.data<Savings>("Accumulation");
    payPlace(server, kSavings, [&] {
        Prizes gifts;
        for (const int type : {kPacks, kSpentGold})
            if (const auto* places = Fixed_accumulation_rankXml::singleton().getHeadByKey(type))
                for (const auto* row : places->getDataArr())
                    if (const int place = standingOfSaver(own, type).place;
                        row->Begin <= place && place < row->End)
                        append(gifts, row->Fix_ID);
        return gifts;
    });
    onNewRound(server, kSavings, [&] {
        sendGifts(server, takeBoxes(own));
        own = {};
    });
    server.onEnter([&] {
        const EventPeriod saving = periodOf(server, kSavings),
                          first = hasFirstDays(server) ? periodOf(server, kFirstDays) : EventPeriod();
        server.push(CMSG_ACCUMULATION_INFO{
            .rechargeGiftIds = own.packs,
            .rechargeRewardMask = own.taken[kPacks],
            .rechargeBeginTime = saving.begin,
            .rechargeEndTime = saving.end,
            .consumedGold = own.spentGold,
            .consumptionRewardMask = own.taken[kSpentGold],
            .consumptionBeginTime = saving.begin,
            .consumptionEndTime = saving.end,
            .newServerGiftIds = own.firstPacks,
            .newServerRewardMask = own.taken[kFirstPacks],
            .newServerBeginTime = first.begin,
            .newServerEndTime = first.end});
    });
    server.on<CMSG_RECEIVE_ACCUMULATION_REWARD_REQUEST>([&](auto& request) {
        const Prizes gifts = takeBox(own, request.activityType, request.boxIndex);
        addAll(server, gifts);
        server.push(CMSG_RECEIVE_ACCUMULATION_REWARD_RETURN{
            .activityType = request.activityType, .boxIndex = gifts.empty() ? 0 : request.boxIndex});
    });
    server.on<CMSG_ACCUMULATION_RANK_REQUEST>([&](auto& request) {
        const Standing standing = standingOfSaver(own, request.rankId);
        server.push(CMSG_ACCUMULATION_RANK_RETURN{
            .rankId = request.rankId,
            .myScore = standing.points,
            .myRank = standing.place,
            .scoreGap = standing.gap,
            .rankThreshold = kLeastPoints});
    });
});
