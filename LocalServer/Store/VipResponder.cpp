// What VIP levels bring: the day's points, boxes and goods. And the small box that is free for everybody.
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/VipLevels.h"
#include "Config/Xml/GiftPack.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/Goods.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Store/VipShopMsg.h"

namespace {
struct VipToday {
    int32_t openedBoxes = 0, lastBox = 0;
    int64_t boxPauseEnd = 0;
    bool hasLevelBox = false;
};
struct Vip {
    std::map<uint32_t, int32_t> bought; // this week
    int32_t days = 3;                   // that he has come without a break
    int64_t lastDay = 0;                // since 1970
    bool isFirstLogin = false;          // of its day: points are due
    int32_t points = 0;                 // that this day has brought
    int64_t toldLevel = -1;             // the higher it is, the more a day brings

    static Vip ofNewPlayer() { return {.days = 1}; }
};
constexpr int kBoxTaken = 80,
              kSmallBoxTaken = 87; // the last two: extra ones
} // namespace

static const EffectSource s_vipEffects([](LocalServer& server) {
    return VipLevels::getBuffs(int(server.has(kAttrVipLevel)));
});

static Responder vip([](LocalServer& server) {
    auto& own = server.data<Vip>("VipShop");
    auto& today = server.today<VipToday>("Vip");
    auto& hasSmallBox = server.today<bool>("SmallBox", LocalServer::kMorning);
    server.onNewWeek([&] { own.bought.clear(); });
    server.onNewDay([&] { own.isFirstLogin = true; });
    const auto tellBoxes = [&] {
        server.push(CMSG_VIP_BOX_INFO_RETURN{
            .receivedMask = today.openedBoxes, .lastBoxId = today.lastBox, .coolEndTime = today.boxPauseEnd});
    };
    const auto pointsOf = [&](int day) { // each one brings more, for a week
        const auto* row = CVipCfg::singleton().getVipCfgInfo(int(server.has(kAttrVipLevel)));
        return row ? row->GetPoint + 5 * std::min(day - 1, 6) : 0;
    };
    const auto tellDays = [&, pointsOf](bool isFirst) {
        own.toldLevel = server.has(kAttrVipLevel);
        server.push(CMSG_VIP_LOGIN_INFO{
            .showDailyVip = isFirst,
            .vipValue1 = uint32_t(own.days),
            .vipValue2 = own.points,
            .vipValue3 = uint32_t(pointsOf(own.days + 1))});
    };
    server.onEnter([&, tellBoxes, tellDays, pointsOf] {
        tellBoxes(); // the city marks those that can be opened
        server.setExtra(kSmallBoxTaken, hasSmallBox);
        const int64_t before = std::exchange(own.lastDay, server.now() / kDaySec);
        const bool isFirst = std::exchange(own.isFirstLogin, false);
        if (isFirst) own.days = own.lastDay <= before + 1 ? own.days + 1 : 1;
        if (isFirst || !own.points) own.points = pointsOf(own.days);
        if (isFirst) server.earn(kAttrVipPoints, own.points);
        tellDays(isFirst);
    });
    server.onChanged([&, tellDays] {
        if (own.toldLevel >= 0 && own.toldLevel != server.has(kAttrVipLevel)) tellDays(false);
    });
    server.on<CMSG_DAILY_VIP_REWARD_REQUEST>([&](auto&) {
        if (!std::exchange(today.hasLevelBox, true))
            addAll(server, VipLevels::getDailyRewards(int(server.has(kAttrVipLevel))));
        server.setExtra(kBoxTaken, 1);
    });
    server.on<CMSG_VIP_BOX_INFO_REQUEST>([tellBoxes](auto&) { tellBoxes(); });
    server.on<CMSG_OPEN_VIP_BOX>([&](auto& request) {
        for (const auto* row : Vip_rewardXml::singleton().getDataArr()) {
            const bool isReady = !(today.openedBoxes & request.boxMask) &&
                server.has(kAttrVipLevel) >= row->UnlockVipLv && server.now() >= today.boxPauseEnd;
            if (request.boxMask != 1 << (row->BoxID - 1) || !isReady) continue;
            today.openedBoxes |= request.boxMask;
            today.lastBox = row->BoxID;
            today.boxPauseEnd = server.now() + row->OpenTime;
            CMSG_OPEN_VIP_BOX_RETURN answer{
                .boxMask = request.boxMask, .coolEndTime = today.boxPauseEnd, .result = 0};
            for (int i = 0; i < row->RewardDrop.second; ++i)
                if (const auto* prize = drawPrize(row->RewardDrop.first))
                    answer.rewards.push_back({prize->ID, int32_t(prize->Num)});
            addAll(server, answer.rewards);
            return server.push(answer);
        }
        server.push(CMSG_OPEN_VIP_BOX_RETURN{});
    });
    server.on<CMSG_VIP_SHOP_ITEM_INFO_REQUEST>(
        [&](auto&) { server.push(CMSG_VIP_SHOP_ITEM_INFO_RETURN{.boughtCounts = own.bought}); });
    server.on<CMSG_VIP_SHOP_BUY_REQUEST>([&](auto& request) {
        const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(request.shopId);
        const bool isOffered = good && server.has(kAttrVipLevel) >= good->VIP &&
            request.count <= good->BuyTimes - lookUp(own.bought, uint32_t(request.shopId), 0);
        if (!isOffered || !payForGoods(server, good, request.count)) return;
        addItems(server, good->valueType, std::max(1, good->valueAmount) * request.count);
        own.bought[uint32_t(request.shopId)] += request.count;
        server.push(CMSG_VIP_SHOP_BUY_RETURN{.shopId = request.shopId, .count = request.count});
    });
    server.on<CMSG_MICROPAYMENT_DAILY_REWARD_REQUEST>([&](auto&) {
        if (std::exchange(hasSmallBox, true)) return server.push(CMSG_MICROPAYMENT_DAILY_REWARD_RETURN{});
        addAll(server, CGlobalConfig::singleton().SmallChargePackage.rewardfree);
        server.setExtra(kSmallBoxTaken, 1);
        server.push(CMSG_MICROPAYMENT_DAILY_REWARD_RETURN{.result = 1});
    });
});
