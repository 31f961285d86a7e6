// Pages that sell a single pack, and the shops whose goods are drawn.
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/Pve.h"
#include "Config/Xml/Recharge.h"
#include "Config/Xml/Shop.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/Goods.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Map/PveMsg.h"
#include "Protocol/Store/AccRebateMsg.h"
#include "Protocol/Store/CamelShopMsg.h"
#include "Protocol/Store/GiftPackMsg.h"
#include "Protocol/Store/GroupBuyMsg.h"
#include "Protocol/Store/PointMallMsg.h"
#include "Protocol/Store/SubscriptionMsg.h"
#include "Protocol/Store/TriggerGiftMsg.h"
#include "Protocol/Store/WeeklyPrivilegeMsg.h"

static constexpr int32_t kGroupPack = 331, kSubscription = 332, kWeekly = 333, kGroupEvent = 636;
static constexpr int kMallPoints = 41; // an attribute

namespace {
struct StoreEvents {
    CMSG_SYNC_GROUP_GIFT_ACTION_INFO group{.serverBuyTimes = 147};
    std::map<int32_t, int32_t> mall;          // bought, by good
    std::map<int32_t, int64_t> subscriptions; // product, end
    std::map<int32_t, TriggerGiftInfo> offers;
    bool isFreePackTaken = false;
    int32_t rebateStage = 1, rebatePoints = 300;

    static StoreEvents ofNewPlayer() { return {.rebatePoints = 0}; }
};

// What a shop has drawn.
struct Drawn {
    int32_t refreshes = 0, draws = 0; // today, and ever; each shows the next ones of its list
    std::set<int32_t> bought;
    void draw() { ++refreshes, ++draws, bought.clear(); }
};
} // namespace

static StoreEvents& eventsOf(LocalServer& server)
{
    return server.data<StoreEvents>("StoreEvents");
}

static void tellSubscriptions(LocalServer& server)
{
    CMSG_SYNC_SUBSCRIPTION_INFO all;
    const auto& own = eventsOf(server);
    for (const auto& [product, end] : own.subscriptions)
        all.subscriptions[product] = end;
    all.rebateStageId = own.rebateStage, all.rebatePoints = own.rebatePoints;
    server.push(all);
}

static const EffectSource s_subscriptionEffects(
    [](LocalServer& server) {
        std::vector<int> effects;
        const auto& all = eventsOf(server).subscriptions;
        if (std::ranges::any_of(all, [&](const auto& one) { return one.second > server.now(); }))
            CGlobalConfig::singleton().getSubscriptionBuffEffectIDs(effects);
        return effects;
    },
    false);

static int64_t boughtByAll(const LocalServer& server, const CMSG_SYNC_GROUP_GIFT_ACTION_INFO& group)
{
    constexpr int64_t kOthersSec = 600; // each time somebody buys one, while it is sold
    const int64_t soldSec = std::min(server.now(), group.endTime) - group.beginTime;
    return group.serverBuyTimes + std::max<int64_t>(0, soldSec) / kOthersSec;
}

static const OnPaid s_eventPaid([](PaidPack& paid) {
    auto& own = eventsOf(paid.server);
    if (const auto* gift = Shop_giftXml::singleton().getCellByKey(paid.smallGift)) {
        own.rebatePoints += gift->Power;
        paid.server.earn(kMallPoints, gift->Power);
        paid.server.push(CMSG_RECHARGE_GIFT_POINT{.points = own.rebatePoints});
    }
    if (paid.packType == kGroupPack) {
        own.group.bought = true;
        ++own.group.serverBuyTimes;
        paid.server.push(CMSG_SYNC_GROUP_GIFT_BUY_SUC{
            .serverBuyTimes = boughtByAll(paid.server, own.group),
            .todayBuyTimes = ++own.group.todayBuyTimes});
    }
    for (auto& [id, offer] : own.offers) {
        const auto* row = Trigger_giftXml::singleton().getCellByKey(id);
        if (!row || row->gift_id != paid.packType) continue;
        ++offer.buyTimes;
        paid.server.push(CMSG_ADD_TRIGGER_GIFT_INFO{.trigger = offer});
    }
    if (paid.packType == kSubscription) {
        int64_t& end = own.subscriptions[paid.smallGift]; // the store may renew it before
        end = std::max(end, paid.server.now()) + 30 * kDaySec;
        tellSubscriptions(paid.server);
    }
});

static Prizes takeGroupBoxes(
    const LocalServer& server, CMSG_SYNC_GROUP_GIFT_ACTION_INFO& own, int wanted) // their bits
{
    Prizes gifts;
    const auto* offer = GrouponXml::singleton().getHeadByIndex(0);
    if (!offer || !own.bought) return gifts;
    for (int box = 0; const auto* row : offer->getDataArr()) {
        const int bit = 1 << box++;
        if (!(wanted & bit & ~own.openedBoxMask) || boughtByAll(server, own) < row->BoxTimes) continue;
        own.openedBoxMask |= bit;
        append(gifts, row->BoxReward);
    }
    return gifts;
}

static Responder packs([](LocalServer& server) {
    auto& own = eventsOf(server);
    const auto tellWeekly = [&] {
        server.push(CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO{
            .packTypeId = kWeekly, .endTime = saleOf(server, kWeekly).end});
    };
    server.onNewDay([&] { own.group.todayBuyTimes = 0; });
    server.onNewDay([&] { own.isFreePackTaken = false; }, LocalServer::kMorning);
    server.onEnter([&] { // before anything is mailed
        const EventPeriod period = periodOf(server, kGroupEvent);
        own.group.beginTime = period.begin, own.group.endTime = period.end;
    });
    mailWhatIsLeft(server, kGroupEvent, [&] { return takeGroupBoxes(server, own.group, ~0); });
    onNewRound(server, kGroupEvent, [&] { own.group = StoreEvents().group; });
    server.onEnter([&, tellWeekly] {
        auto group = own.group;
        group.serverBuyTimes = boughtByAll(server, own.group);
        server.push(group);
        tellWeekly();
        tellSubscriptions(server);
        server.push(CMSG_GIFTPACK_FREE_INFO{.received = own.isFreePackTaken});
        CMSG_SYNC_TRIGGER_GIFT_INFO offers;
        for (const auto& [id, offer] : own.offers)
            offers.triggers.push_back(offer);
        server.push(offers);
    });
    server.on<CMSG_WEEKLY_SPECIAL_GIFT_REQUEST>([=](auto&) { tellWeekly(); });
    server.on<CMSG_GROUP_GIFT_SERVER_BUY_TIMES_REQUEST>([&](auto&) {
        server.push(
            CMSG_GROUP_GIFT_SERVER_BUY_TIMES_RETURN{.serverBuyTimes = boughtByAll(server, own.group)});
    });
    server.on<CMSG_GROUP_GIFT_REWARD_REQUEST>([&](auto& request) {
        const Prizes gifts = takeGroupBoxes(server, own.group, request.boxMask);
        addAll(server, gifts);
        server.push(
            CMSG_GROUP_GIFT_REWARD_RETURN{.boxMask = request.boxMask, .result = uint8_t(gifts.empty())});
    });
    server.on<CMSG_GIFTPACK_RECEIVE_FREE_REQUEST>([&](auto&) {
        const auto rows = Daily_shop_rewardXml::singleton().getDataArr();
        if (!std::exchange(own.isFreePackTaken, true) && !rows.empty()) addAll(server, rows[0]->RewardItem);
        server.push(CMSG_GIFTPACK_FREE_INFO{.received = 1});
    });
    server.on<CMSG_RECHARGE_GIFT_REWARD_REQUEST>([&](auto&) {
        const auto* rebate = Recharge_giftXml::singleton().getHeadByIndex(0);
        const auto* stage = rebate ? rebate->getCellByKey(own.rebateStage) : nullptr;
        if (!stage || own.rebatePoints < stage->point) return;
        addAll(server, stage->reward);
        CMSG_RECHARGE_GIFT_REWARD_RETURN answer{.stageId = ++own.rebateStage};
        for (const auto& [id, count] : stage->reward)
            answer.rewards.push_back({id, count});
        server.push(answer);
    });
    server.onCommand("offer ROW", "one of trigger_gift.xml begins", [&](std::istream& words) {
        int row = 0;
        words >> row;
        own.offers[row] = {.triggerId = uint8_t(row), .triggerTime = server.now()};
        server.push(CMSG_ADD_TRIGGER_GIFT_INFO{.trigger = own.offers[row]});
    });
});

static Responder pointMall([](LocalServer& server) {
    constexpr int kStall = 634;
    auto& own = eventsOf(server);
    onNewRound(server, kStall, [&] { own.mall.clear(); });
    const auto tell = [&] {
        const EventPeriod period = periodOf(server, kStall);
        CMSG_REWARD_POINT_SHOP_ITEM_INFO_RETURN answer{.beginTime = period.begin, .endTime = period.end};
        answer.boughtCounts.assign(own.mall.begin(), own.mall.end());
        server.push(answer);
    };
    server.onEnter(tell);
    server.on<CMSG_REWARD_POINT_SHOP_ITEM_INFO_REQUEST>([tell](auto&) { tell(); });
    server.on<CMSG_BUY_REWARD_POINT_SHOP_ITEM_REQUEST>([&](auto& request) {
        const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(request.shopId);
        const auto* offer = Point_shopXml::singleton().getCellByKey(request.goodsId);
        const bool isOffered = offer && offer->ExchangeBack == request.shopId &&
            request.count <= offer->ExchangeMax - lookUp(own.mall, request.goodsId, 0) &&
            castleOf(server) >= offer->CastleLV;
        if (!isOffered || !payForGoods(server, good, request.count))
            return server.push(
                CMSG_BUY_REWARD_POINT_SHOP_ITEM_RETURN{.result = 1, .goodsId = request.goodsId});
        own.mall[request.goodsId] += request.count;
        addItems(server, good->valueType, std::max(1, good->valueAmount) * request.count);
        server.push(CMSG_BUY_REWARD_POINT_SHOP_ITEM_RETURN{
            .goodsId = request.goodsId, .shopId = request.shopId, .count = request.count});
    });
});

static bool sell(LocalServer& server, int32_t shopId)
{
    const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(shopId);
    if (!payForGoods(server, good, 1)) return false;
    addItems(server, good->valueType, std::max(1, good->valueAmount));
    return true;
}

// The camel's: two shelves with four places each. The last one holds a gift pack, which money pays.
static constexpr int32_t kCamelPack = 3011, kCamelPackPlace = 2 * 4 + 3;

static int32_t camelGoodAt(const Drawn& camel, int shelf, int index)
{
    static constexpr int32_t kGoods[] = {2, 7, 10, 12, 3, 6, 11, 9, 4, 16, 17, 13, 5, 14, 61};
    return kGoods[size_t(camel.draws * 8 + (shelf - 1) * 4 + index) % std::size(kGoods)];
}

static void tellCamel(LocalServer& server)
{
    constexpr uint16_t kPack = 5;
    const auto& camel = server.data<Drawn>("CamelShop");
    CMSG_SYS_CAMEL_SHOP_INFO all{.refreshCount = camel.refreshes};
    for (uint16_t shelf = 1; shelf <= 2; ++shelf)
        for (int i = 0; i < 4; ++i) {
            const int32_t place = shelf * 4 + i;
            const bool isPack = place == kCamelPackPlace;
            all.shops[shelf].push_back(
                {isPack ? kCamelPack : camelGoodAt(camel, shelf, i), isPack ? kPack : uint16_t(0),
                 uint8_t(camel.bought.count(place))});
        }
    server.push(all);
}

static const OnPaid s_camelPack([](PaidPack& paid) {
    if (paid.smallGift != kCamelPack) return;
    paid.server.data<Drawn>("CamelShop").bought.insert(kCamelPackPlace);
    tellCamel(paid.server);
});

static Responder drawnShops([](LocalServer& server) {
    static constexpr int32_t kStageGoods[] = {3801, 3802, 3803, 3804, 3805, 3806, 3807, 3808};
    auto& camel = server.data<Drawn>("CamelShop");
    auto& stages = server.data<Drawn>("StageShop");
    const auto stageGoodAt = [&](int place) {
        return kStageGoods[size_t(stages.draws * 4 + place) % std::size(kStageGoods)];
    };
    const auto tellStages = [&, stageGoodAt] {
        CMSG_SYNC_PVE_SHOP_INFO all{.refreshes = stages.refreshes};
        for (int i = 0; i < 4; ++i)
            all.goods.push_back({stageGoodAt(i), uint8_t(stages.bought.count(i))});
        server.push(all);
    };
    server.onNewDay([&] {
        for (Drawn* shop : {&camel, &stages})
            shop->draw(), shop->refreshes = 0;
    });
    server.onEnter([&server, tellStages] {
        tellCamel(server);
        tellStages();
    });
    server.on<CMSG_CAMEL_SHOP_INFO_REQUEST>([&](auto&) { tellCamel(server); });
    server.on<CMSG_CAMEL_SHOP_REFRESH_REQUEST>([&](auto&) {
        const auto& rules = CGlobalConfig::singleton().CamelShop;
        const int paid = camel.refreshes - rules.RefreshFreeTimes;
        const int price = rules.RefreshBaseCost + paid * rules.RefreshIncrementCost;
        if (camel.refreshes >= rules.RefreshMaxTimes ||
            (paid >= 0 && !spend(server, {1, std::min(price, rules.RefreshMaxCost)})))
            return tellCamel(server);
        camel.draw();
        tellCamel(server);
    });
    server.on<CMSG_CAMEL_SHOP_BUY_REQUEST>([&](auto& request) {
        const int32_t place = request.shopType * 4 + request.index;
        const bool isPlace = (request.shopType == 1 || request.shopType == 2) && request.index < 4;
        if (!isPlace || place == kCamelPackPlace || camel.bought.contains(place) ||
            !sell(server, camelGoodAt(camel, request.shopType, request.index)))
            return;
        camel.bought.insert(place);
        server.push(CMSG_CAMEL_SHOP_BUY_RETURN{.shopType = request.shopType, .index = request.index});
    });
    server.on<CMSG_PVE_SHOP_INFO_REQUEST>([=](auto&) { tellStages(); });
    server.on<CMSG_PVE_SHOP_REFRESH_REQUEST>([&, tellStages](auto&) {
        const auto* rules = Pve_shopXml::singleton().getHeadByIndex(0);
        if (!rules || rules->cost.empty() || stages.refreshes >= rules->Times) return tellStages();
        const int price = rules->cost[std::min(size_t(stages.refreshes), rules->cost.size() - 1)];
        if (!spend(server, {38, price})) return tellStages();
        stages.draw();
        tellStages();
    });
    server.on<CMSG_PVE_SHOP_BUY_REQUEST>([&, stageGoodAt](auto& request) {
        if (request.index < 0 || request.index >= 4) return;
        if (stages.bought.contains(request.index) || !sell(server, stageGoodAt(request.index))) return;
        stages.bought.insert(request.index);
        server.push(CMSG_PVE_SHOP_BUY_RETURN{.index = uint16_t(request.index)});
    });
});
