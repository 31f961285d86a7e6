// What VIP levels and all recharges bring, and what can be had once a day.
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/AccRebateManager.h"
#include "Logic/Store/CDailySmallGiftManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/COnlineRewardsVipManager.h"
#include "Logic/Store/VipShopManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Store/AccRebateMsg.h"
#include "Protocol/Store/SubscriptionMsg.h"
#include "Tests/World.h"

TEST_F(World, VipBoxesAreOpenedOneAfterTheOtherWithAPause)
{
    memoryFiles()["xml/vip_reward.xml"] =
        R"(<boxes><Box BoxID="1" UnlockVipLv="0" OpenTime="60"/><Box BoxID="2" UnlockVipLv="1" OpenTime="60"/><Box BoxID="3" UnlockVipLv="9"/></boxes>)";
    auto& boxes = COnlineRewardsVipManager::singleton();
    GetMainPlayer()->setValue(kAttrVipLevel, 3);
    int requests = 0, gained = 0;
    listen(ItemManager::singleton().rewardsCame, [&](auto&) { ++gained; });
    server.on<CMSG_OPEN_VIP_BOX>([&](auto& request) {
        CMSG_OPEN_VIP_BOX_RETURN answer{.boxMask = request.boxMask, .coolEndTime = server.now() + 60};
        answer.result = requests++ == 0; // the first time it refuses
        answer.rewards.push_back({7, 1});
        server.push(answer);
    });
    const auto open = [&](int box) {
        boxes.requestOpenVipBox(box);
        run();
        return boxes.getTipNum();
    };
    EXPECT_EQ(open(3), 1); // not his
    EXPECT_EQ(open(1), 1);
    EXPECT_EQ(open(1), 0);
    EXPECT_EQ(open(2), 0); // too soon
    EXPECT_EQ(std::pair(requests, gained), std::pair(2, 1));
    run(61);
    EXPECT_EQ(boxes.getTipNum(), 1);
    open(2);
    run(61);
    EXPECT_EQ(boxes.getTipNum(), 0);
    server.push(CMSG_TIME_REFRESH{.refreshType = 2});
    run();
    EXPECT_EQ(boxes.getTipNum(), 1);
}

TEST_F(World, TheBoxOfAVipLevelIsTakenOnceADay)
{
    CVipCfg::singleton().rows = {{2, {.Lv = 2, .reward = "7,2;8,1"}}};
    CGlobalConfig::singleton().vipgift.show = 1;
    auto& boxes = COnlineRewardsVipManager::singleton();
    GetMainPlayer()->setValue(kAttrVipLevel, 2);
    size_t gained = 0;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { gained += gains.rewards.size(); });
    server.on<CMSG_DAILY_VIP_REWARD_REQUEST>(
        [&](auto&) { server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 80, .value = 1}); });
    boxes.requestReceiveDailyBox();
    run();
    EXPECT_EQ(gained, 2u);
    EXPECT_FALSE(COnlineRewardsVipManager::isDailyBoxCanReceive());
}

TEST_F(World, AVipGoodIsSoldSoOftenAWeek)
{
    CItemShopConfig::singleton().rows = {
        {.ID = 5,
         .Type = 39,
         .priceType = 1,
         .priceValue = 10,
         .valueType = 7,
         .valueAmount = 2,
         .BuyTimes = 3}};
    auto& shop = VipShopManager::singleton();
    int gained = 0;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { gained += int(gains.rewards[0].count); });
    server.push(CMSG_VIP_SHOP_ITEM_INFO_RETURN{.boughtCounts = {{5, 1}}});
    server.on<CMSG_VIP_SHOP_BUY_REQUEST>(
        [&](auto& r) { server.push(CMSG_VIP_SHOP_BUY_RETURN{.shopId = r.shopId, .count = r.count}); });
    run();
    for (const int count : {0, 3, 2, 1}) {
        shop.requestBuy(5, count);
        run();
    }
    EXPECT_EQ(gained, 4);
    EXPECT_EQ(shop.getLeft(5), 0);
    EXPECT_EQ(shop.getLeft(6), 0);
    CGameLogic::singleton(); // tells of a new day
    int requests = 0;
    server.on<CMSG_VIP_SHOP_ITEM_INFO_REQUEST>([&](auto&) { ++requests; });
    shop.requestVipShopBuyNum(); // it is known
    server.push(CMSG_TIME_REFRESH{.refreshType = 2});
    run();
    shop.requestVipShopBuyNum();
    shop.requestVipShopBuyNum();
    run();
    EXPECT_EQ(requests, 1);
}

TEST_F(World, TheWeekOfTheVipShopBeginsOnMondayAtFive)
{
    const struct {
        const char* name;
        int64_t time, left;
    } cases[] = {
        {"Monday, three", 1'700'449'200, 7200},
        {"Monday, five", 1'700'456'400, 0},
        {"Sunday, eleven in the evening", 1'700'434'800, 21600},
    };
    for (const auto& c : cases) {
        SSTimer::singleton().initServerTime(c.time);
        EXPECT_EQ(VipShopManager::getRemainTimes(), c.left) << c.name;
    }
}

TEST_F(World, TheServersGoodsKeepWhatOnlyTheTableTells)
{
    CItemShopConfig::singleton().rows = {{.ID = 5, .priceValue = 10, .VIP = 2, .BuyTimes = 3}};
    auto& shop = CItemShopManager::singleton();
    server.push(CMSG_SYN_ITEM_SHOP_INFO{.goods = {{.ID = 5, .priceValue = 20}}});
    run();
    const auto* good = shop.getItemShopInfoByShopId(5);
    ASSERT_TRUE(good);
    EXPECT_EQ(std::tuple(good->priceValue, good->VIP, good->BuyTimes), std::tuple(20, 2, 3));
    server.push(CMSG_VIP_LOGIN_INFO{}); // another day
    run();
    EXPECT_EQ(shop.getItemShopInfoByShopId(5)->priceValue, 10);
}

TEST_F(World, ARebateCountsOnlyWhatIsLeftOfIt)
{
    memoryFiles()["xml/recharge_gift.xml"] =
        R"(<r><R CityLV="4" serverTime="1000"><S ID="1" point="100" reward="7,1"/><S ID="2" point="300" reward="7,1"/><S ID="3" point="600" reward="7,1"/></R></r>)";
    memoryFiles()[CClientBuildingConfigManager::file] =
        "<r><item build_Type='1'><info level='1'/></item></r>";
    auto& rebate = AccRebateManager::singleton();
    CBuildingDataManager::singleton();
    CUserManager::singleton();
    const auto server1 =
        SServerInfo{.serverId = uint32_t(GetMainPlayer()->getServerId()), .openTime = server.now() - 900};
    server.push(CMSG_SYNC_SERVER_INFO_LIST{.servers = {server1}});
    server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = 1, .level = 4}}});
    server.push(CMSG_SYNC_SUBSCRIPTION_INFO{.rebateStageId = 2, .rebatePoints = 250});
    run();
    EXPECT_FALSE(rebate.getRound().isSeen()); // the server is too young
    run(101);
    EXPECT_TRUE(rebate.getRound().isRunning());
    EXPECT_EQ(rebate.getTipNum(), 0);
    EXPECT_FALSE(rebate.requestRechargeGiftReward());
    server.push(CMSG_RECHARGE_GIFT_POINT{.points = 450});
    run();
    EXPECT_EQ(rebate.getTipNum(), 1);
    server.on<CMSG_RECHARGE_GIFT_REWARD_REQUEST>(
        [&](auto&) { server.push(CMSG_RECHARGE_GIFT_REWARD_RETURN{.stageId = 4}); });
    EXPECT_TRUE(rebate.requestRechargeGiftReward());
    run();
    EXPECT_FALSE(rebate.getRound().isSeen()); // all is taken
}

TEST_F(World, TheFreeBoxOfSmallPacksIsOpenedOnceADay)
{
    CGlobalConfig::singleton().SmallChargePackage.rewardfree.assign({{7, 1}});
    auto& small = CDailySmallGiftManager::singleton();
    int gained = 0, requests = 0;
    listen(ItemManager::singleton().rewardsCame, [&](auto&) { ++gained; });
    server.on<CMSG_MICROPAYMENT_DAILY_REWARD_REQUEST>([&](auto&) {
        const bool isOpened = requests++ > 0; // the first time it refuses
        if (isOpened) server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 87, .value = 1});
        server.push(CMSG_MICROPAYMENT_DAILY_REWARD_RETURN{.result = isOpened});
    });
    for (int i = 0; i < 4; ++i) {
        small.requestOpenBox();
        run();
    }
    EXPECT_EQ(std::pair(requests, gained), std::pair(2, 1));
}
