#include "Base/DateTime.h"
#include "Config/Shop.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/AccRebateManager.h"
#include "Logic/Store/CDailySmallGiftManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CNoviceRechargeManager.h"
#include "Logic/Store/COnlineRewardsVipManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/CRechargeFullManager.h"
#include "Logic/Store/CRechargeSignManager.h"
#include "Logic/Store/DailyRechargeManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "Logic/Store/PointMallManager.h"
#include "Logic/Store/PveShopManager.h"
#include "Logic/Store/VipShopManager.h"
#include "Logic/Store/WeeklyPrivilegeManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventShop/EventPageDailyRecharge.h"
#include "UI/Store/CDragonShopUIAll.h"
#include "UI/Store/CGiftPack3thUI.h"
#include "UI/Store/CGiftPackCastleUI.h"
#include "UI/Store/CGiftPackPopUI.h"
#include "UI/Store/CGiftPackUIPage.h"
#include "UI/Store/CIndependentShopListUI.h"
#include "UI/Store/CPackageTriggerTip.h"
#include "UI/Store/CRechargeFullUI.h"
#include "UI/Store/CVipShopUI.h"
#include "UI/Store/CVipUI.h"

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
            .types = {{2, {626, 2, {{1, {200, 1}}, {2, {150, 0}}}}}},
            .beginTime = inDays(-1),
            .endTime = inDays(4)});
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
            .beginTime = inDays(-1),
            .endTime = inDays(2),
            .serverBuyTimes = 147,
            .todayBuyTimes = 1,
            .bought = true});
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

static Node* giftShop(int page)
{
    CDailySmallGiftManager::singleton();
    AccRebateManager::singleton();
    MonthCardManager::singleton();
    LogicSevenDayGift::singleton();
    openStore();
    tell(CMSG_SYNC_SERVER_INFO_LIST{
        .servers = {{.serverId = 1, .serverName = "Pennywold", .openTime = inDays(-90)}}});
    tell(CMSG_SYNC_SUBSCRIPTION_INFO{.rebateStageId = 1, .rebatePoints = 300});
    return showUniqueDialog<CGiftPackNewUI>({.page = page});
}

static Node* vipShop()
{
    VipShopManager::singleton();
    tell(CMSG_VIP_SHOP_ITEM_INFO_RETURN{.boughtCounts = {{3902, 2}}});
    return showUniqueDialog<CVipShopUI>();
}

static Node* shopList(const SShopList& what)
{
    openStore();
    return showUniqueDialog<CIndependentShopListUI>(what);
}

static Node* vipScreen()
{
    openStore();
    COnlineRewardsVipManager::singleton();
    CItemShopManager::singleton();
    tell(CMSG_VIP_LOGIN_INFO{.vipValue1 = 4, .vipValue2 = 30, .vipValue3 = 35});
    return showUniqueDialog<CVipUI>();
}

static Node* fullRecharge()
{
    CRechargeFullManager::singleton();
    tell(CMSG_SYNC_FULL_RECHARGE_INFO{
        .endTime = inDays(2), .currentGold = 2500, .targetGold = 10000, .rewardKey = 1});
    return showUniqueDialog<CRechargeFullUI>();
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
             CGiftPackManager::kSubscriptionPage,
             CMSG_SYNC_SUBSCRIPTION_INFO{.subscriptions = {{3321, inDays(20)}}});
     },
     {},
     true},
    {"point stall", pointMall},
    {"goods of the camel", camelShop},
    {"medal shop", stageShop},
    {"gift shop", [] { return giftShop(CGiftPackManager::kMallPage); }, {}, true},
    {"gift shop with only gold", [] { return giftShop(CGiftPackManager::kWelfarePage); }, {}, true},
    {"gift shop with small packs", [] { return giftShop(CDailySmallGiftManager::kPage); }, {}, true},
    {"gift shop with a rebate", [] { return giftShop(AccRebateManager::kPage); }, {}, true},
    {"gift shop with seven gifts", [] { return giftShop(LogicSevenDayGift::kPage); }, {}, true},
    {"castle packs",
     [] {
         openStore();
         return showUniqueDialog<CGiftPackCastleUI>(0);
     }},
    {"packs of vip levels",
     [] {
         openStore();
         return showUniqueDialog<CGiftPackPopPageViewUI>(
             {.packIds = {361, 362, 363}, .first = 362, .showAll = true});
     },
     {},
     true},
    {"offers for a while",
     [] {
         openStore();
         if (!CBuildingDataManager::singleton().getHighestLvl(kCastle)) // they want one
             tell(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = kCastle, .level = 3}}});
         tell(CMSG_ADD_TRIGGER_GIFT_INFO{
             .trigger = {.triggerId = 1, .triggerTime = SSTimer::getServerTime()}});
         return showUniqueDialog<CGiftPackTriggerUI>(308);
     },
     {},
     true},
    {"pack of today",
     [] {
         openStore();
         return showUniqueDialog<CGiftPackPopUI>({304, PackLook::Today});
     },
     {},
     true},
    {"month card in a window",
     [] {
         openStore();
         return showUniqueDialog<CGiftPackPopUI>({312, PackLook::Card});
     },
     {},
     true},
    {"payment page", [] { return showUniqueDialog<CGiftPack3thUI>(); }, {}, true},
    {"vip", vipScreen},
    {"vip level up",
     [] {
         return showUniqueDialog<VipLevelUpUI>({2, 3});
     }},
    {"vip login",
     [] {
         CItemShopManager::singleton();
         tell(CMSG_VIP_LOGIN_INFO{.vipValue1 = 4, .vipValue2 = 30, .vipValue3 = 35});
         return showUniqueDialog<VipLoginUI>();
     }},
    {"vip shop", vipShop},
    {"ways to vip points", [] { return shopList({kShopVip}); }},
    {"ways to vigour", [] { return shopList({kShopVigour}); }},
    {"ways to medals", [] { return shopList({.shopType = kShopMedals, .attribute = kAttrPveMedals}); }},
    {"ways to an item", [] { return shopList({.shopType = 34, .item = 10009, .needed = 8}); }},
    {"full purse", fullRecharge, {}, true},
    {"pack that came",
     [] {
         return showUniqueDialog<CPackageTriggerTip>({"icons/hammer.png", tr("w_pack_308")});
     }},
});
