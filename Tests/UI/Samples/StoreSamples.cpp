#include "Config/Shop.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CNoviceRechargeManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/CRechargeSignManager.h"
#include "Logic/Store/DailyRechargeManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "Logic/Store/PointMallManager.h"
#include "Logic/Store/PveShopManager.h"
#include "Logic/Store/WeeklyPrivilegeManager.h"
#include "Protocol/AttributeMsg.h"
#include "Protocol/ExtraAttributeMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventShop/EventPageDailyRecharge.h"
#include "UI/Store/CDragonShopUIAll.h"

static constexpr int64_t kDaySec = 86400;

// Every pack of the table is on sale, and the store knows its price.
static void openStore()
{
    CGiftPackManager::singleton();
    std::string prices;
    for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
        for (const auto& gift : pack.smallGifts)
            prices += std::to_string(gift.productId) + ";4.99;EUR/";
    CProductManager::singleton().onProductLst(prices);
    tell(CMSG_GIFTPACK_INFO{.categories = CPackageShopConfig::singleton().getAllConfig()});
}

template <class Manager, class... M>
static Node* page(int number, const M&... messages)
{
    Manager::singleton();
    openStore();
    (tell(messages), ...);
    return showUniqueDialog<EventOperationsUI>(number);
}

static int64_t inDays(int days)
{
    return SSTimer::getServerTime() + days * kDaySec;
}

static Node* monthCards()
{
    return page<MonthCardManager>(
        MonthCardManager::Cards, CMSG_MONTH_CARD_INFO{.cards = {{.cardId = 312, .endTime = inDays(12)}}});
}

static Node* dailyRecharge()
{
    return page<DailyRechargeManager>(
        32,
        CMSG_SYNC_DAILY_RECHARGE_INFO{
            .types = {{2, {626, 2, {{1, {200, 1}}, {2, {150, 0}}}}}}, .beginTime = inDays(-1), .endTime = inDays(4)});
}

static Node* rechargeSign()
{
    return page<CRechargeSignManager>(
        CRechargeSignManager::kPage,
        CMSG_CHARGE_DAILY_INFO{
            .activityId = 605, .beginTime = inDays(-2), .endTime = inDays(5), .days = {{1, 1}, {1, 0}}});
}

static Node* noviceRecharge()
{
    CNoviceRechargeManager::singleton();
    openStore();
    tell(CMSG_EXTRA_ATTRIBUTE_INFO{.extraAttributes = {{75, 1}, {76, 60}}});
    return showUniqueDialog<NoviceRechargeUI>();
}

static Node* groupBuy()
{
    return page<GroupBuyPrivilegeManager>(
        GroupBuyPrivilegeManager::kPage,
        CMSG_SYNC_GROUP_GIFT_ACTION_INFO{
            .beginTime = inDays(-1), .endTime = inDays(2), .serverBuyTimes = 147, .todayBuyTimes = 1, .bought = true});
}

static Node* pointMall()
{
    tell(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = 41, .value = 260});
    return page<PointMallManager>(
        PointMallManager::kPage,
        CMSG_REWARD_POINT_SHOP_ITEM_INFO_RETURN{
            .boughtCounts = {{2, 5}}, .beginTime = inDays(-1), .endTime = inDays(5)});
}

static Node* camelShop()
{
    DragonShopManager::singleton();
    openStore();
    tell(CMSG_SYS_CAMEL_SHOP_INFO{
        .refreshCount = 1, .shops = {{1, {{2}, {7}, {10}, {12, 0, 1}}}, {2, {{3}, {6}, {11}, {3011, 5}}}}});
    return showUniqueDialog<CDragonShopUIAll>();
}

static Node* stageShop()
{
    PveShopManager::singleton();
    tell(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = 38, .value = 50});
    tell(CMSG_SYNC_PVE_CHAPTER_INFO{.chapters = {{1, {{1, 3}, {3, 1}}}}});
    tell(CMSG_SYNC_PVE_SHOP_INFO{.goods = {{3801}, {3802}, {3803}, {3804}}});
    return showUniqueDialog<PveShopUI>();
}

static const Samples s_store({
    {"month cards", monthCards},
    {"large month card", [] { return page<MonthCardManager>(MonthCardManager::Gift); }, {}, true},
    {"daily recharge", dailyRecharge},
    {"recharge calendar", rechargeSign, {}, true},
    {"recharges of a new player", noviceRecharge},
    {"pack of the week",
     [] {
         return page<WeeklyPrivilegeManager>(
             WeeklyPrivilegeManager::kPage,
             CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO{.packTypeId = 333, .endTime = inDays(3)});
     }},
    {"group buy", groupBuy},
    {"subscription", [] { return page<CGiftPackManager>(CGiftPackManager::kSubscriptionPage); }},
    {"subscription that runs",
     [] {
         return page<CGiftPackManager>(
             CGiftPackManager::kSubscriptionPage, CMSG_SYNC_SUBSCRIPTION_INFO{.subscriptions = {{3321, inDays(20)}}});
     },
     {}, true},
    {"point stall", pointMall},
    {"goods of the camel", camelShop},
    {"medal shop", stageShop},
});
