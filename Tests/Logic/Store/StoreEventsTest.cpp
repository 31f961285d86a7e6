// Pages that sell: what the player can buy or take, and when.
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/CNoviceRechargeManager.h"
#include "Logic/Store/CRechargeSignManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "Logic/Store/PointMallManager.h"
#include "Logic/Store/WeeklyPrivilegeManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Store/GiftPackMsg.h"
#include "Protocol/Store/ItemShopMsg.h"
#include "Tests/World.h"

TEST_F(World, AMonthCardPaysOnceADayAndForAllItsDays)
{
    // Three days, each paying two rewards: 5 of item 7 and 1 of item 8.
    memoryFiles()["xml/month_card.xml"] =
        R"(<cards><Card ID="312" Days="3" DailyReward="7,5;8,1" gifttype="1"/></cards>)";
    auto& cards = MonthCardManager::singleton();
    SRewards gained;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { gained = gains; });
    // Tells the card's whole state, with the seconds it has left, and returns the status that
    // follows from it.
    const auto tell = [&](uint8_t today, int days, int64_t left) {
        server.push(CMSG_MONTH_CARD_INFO{
            .cards = {
                {.cardId = 312,
                 .receivedToday = today,
                 .receivedDays = uint8_t(days),
                 .endTime = server.now() + left}}});
        run();
        return cards.getMonthCardStatus(312);
    };
    EXPECT_EQ(tell(0, 0, 3 * kDaySec), MonthCardManager::Ready);
    EXPECT_EQ(cards.getLeftDays(312), 3);
    server.push(CMSG_MONTH_CARD_REWARD_RETURN{.cardId = 312});
    // The repeated answer must not use up another day: of three days two are left, not one.
    server.push(CMSG_MONTH_CARD_REWARD_RETURN{.cardId = 312}); // told twice
    run();
    EXPECT_EQ(gained.rewards.size(), 2u);
    EXPECT_EQ(cards.getMonthCardStatus(312), MonthCardManager::Taken);
    EXPECT_EQ(cards.getLeftDays(312), 2);
    // Time is left, but three of three days are received, so nothing more can be taken. The next
    // line is the other way round: days are left, but the time is over.
    EXPECT_EQ(tell(0, 3, kDaySec), MonthCardManager::NotForSale); // all its days are paid
    EXPECT_EQ(tell(0, 1, -1), MonthCardManager::NotForSale);
    EXPECT_EQ(tell(0, 1, 100), MonthCardManager::Ready);
    int told = 0;
    // Listening begins after the last message, so only the passing of time can raise told.
    listen(cards.changed, [&] { ++told; });
    // The card had 100 seconds left. It must end by itself, as no message says so.
    run(101);
    EXPECT_GT(told, 0) << "it has ended: its red number goes";
    EXPECT_EQ(cards.getMonthCardStatus(312), MonthCardManager::NotForSale);
}

TEST_F(World, MonthCardsAreOfferedInTheFirstWeekAndPaidToTheirEnd)
{
    memoryFiles()["xml/month_card.xml"] =
        R"(<cards><Card ID="312" Days="30" DailyReward="7,5;8,1" gifttype="1"/></cards>)";
    MonthCardManager::singleton();
    server.push(CMSG_GIFTPACK_INFO{
        .categories = {{.packTypeId = 312, .smallGifts = {{.smallGiftId = 11, .productId = 11}}}}});
    run();
    // Moves the day of registration so that the player is ageSec old, then asks whether the page
    // is shown.
    const auto isSeen = [&](int64_t ageSec) {
        GetMainPlayer()->setRegiesterTime(server.now() - ageSec);
        return hub().getRound(MonthCardManager::Cards).isSeen();
    };
    EXPECT_TRUE(isSeen(0));
    // The seventh day counts to its last second: exactly seven days are still in, one second more
    // is out.
    EXPECT_TRUE(isSeen(7 * kDaySec));
    EXPECT_FALSE(isSeen(7 * kDaySec + 1));
    // A running card keeps the page open for its owner, even at 21 days old, long after the offer
    // has closed to others.
    server.push(CMSG_MONTH_CARD_INFO{.cards = {{.cardId = 312, .endTime = server.now() + 9 * kDaySec}}});
    run();
    EXPECT_TRUE(isSeen(21 * kDaySec));
}

TEST_F(World, TheBoxesOfAGroupAreForItsBuyers)
{
    // Two purchases a day, and two boxes that open when the whole server has bought 100 and 300
    // times.
    memoryFiles()["xml/groupon.xml"] =
        R"(<offers><Offer Id="1" BuyTimes="2" GiftID="331"><Box BoxTimes="100" BoxReward="7,2"/><Box BoxTimes="300" BoxReward="8,1"/></Offer></offers>)";
    auto& group = GroupBuyPrivilegeManager::singleton();
    int opened = 0;
    // Adds up the counts, which tell the boxes apart: the first gives 2, the second 1.
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { opened += int(gains.rewards[0].count); });
    int requests = 0;
    // Grants whatever is asked, so a request that should not have been sent would show in both
    // requests and opened.
    server.on<CMSG_GROUP_GIFT_REWARD_REQUEST>([&](auto& request) {
        ++requests;
        server.push(CMSG_GROUP_GIFT_REWARD_RETURN{.boxMask = request.boxMask, .result = 0});
    });
    server.push(CMSG_SYNC_GROUP_GIFT_ACTION_INFO{
        .beginTime = server.now() - 10, .endTime = server.now() + 100, .serverBuyTimes = 99});
    run();
    EXPECT_EQ(group.getTipNum(), 1); // it can be bought
    // Too early: the server stands at 99 of 100 and this player has bought nothing. No request may
    // go out.
    group.requestOpenExtraBoxByID(1);
    server.push(CMSG_SYNC_GROUP_GIFT_BUY_SUC{.serverBuyTimes = 100, .todayBuyTimes = 2});
    run();
    EXPECT_FALSE(group.isEnableToBuy()); // both of today are used
    // Nothing can be bought any more, so this one tip is the first box, reached with 100
    // purchases.
    EXPECT_EQ(group.getTipNum(), 1);
    // Box 1 is ready, box 2 still needs 300, and boxes 3 and 0 do not exist. Only the first may
    // lead to a request.
    for (const int box : {1, 2, 3, 0})
        group.requestOpenExtraBoxByID(box);
    run();
    EXPECT_EQ(requests, 1);
    EXPECT_EQ(opened, 2);
    EXPECT_EQ(group.getTipNum(), 0);
    run(101);
    EXPECT_FALSE(group.getRound().isSeen());
}

TEST_F(World, OneUnknownGoodDoesNotEndThePointMall)
{
    memoryFiles()["xml/Point_base.xml"] =
        R"(<malls><Mall ID="1" StartTime="2020-01-01 00:00:00" EndTime="2037-12-31 00:00:00"/></malls>)";
    // Good 1 points to shop row 999, which the server never tells; good 2 points to row 5. The
    // first has to be left out without taking the second with it.
    memoryFiles()["xml/Point_shop.xml"] =
        R"(<goods><Goods Exchange="1" ExchangeBack="999" ExchangeMax="1"/><Goods Exchange="2" ExchangeBack="5" ExchangeMax="3"/></goods>)";
    auto& mall = PointMallManager::singleton();
    server.push(CMSG_SYN_ITEM_SHOP_INFO{
        .goods = {
            {.ID = 5, .Type = 41, .priceType = 41, .priceValue = 20, .valueType = 7, .valueAmount = 1}}});
    // One of good 2 is already bought, which leaves 2 of its 3.
    server.push(CMSG_REWARD_POINT_SHOP_ITEM_INFO_RETURN{.boughtCounts = {{2, 1}}});
    run();
    ASSERT_EQ(mall.getShopInfo().size(), 1u);
    EXPECT_EQ(mall.getShopInfo()[0].left, 2);
    for (const int points : {0, 1}) {
        // The single point is far below the price of 20, and still gives a tip.
        GetMainPlayer()->setValue(kAttrMallPoints, points);
        EXPECT_EQ(mall.getTipNum(), points) << "he is told of them, whatever they buy";
    }
    std::vector<int> counts;
    server.on<CMSG_BUY_REWARD_POINT_SHOP_ITEM_REQUEST>(
        [&](auto& request) { counts.push_back(request.count); });
    // None is no purchase, and 3 is more than the 2 left; only the last request may reach the
    // server.
    for (const int count : {0, 3, 2})
        mall.requestBuyItem(2, count);
    run();
    EXPECT_EQ(counts, std::vector{2});
}

TEST_F(World, TheFirstDrawsOfTheDragonShopAreFree)
{
    auto& rules = CGlobalConfig::singleton().CamelShop;
    rules.RefreshFreeTimes = 2, rules.RefreshBaseCost = 50, rules.RefreshIncrementCost = 25;
    rules.RefreshMaxCost = 80, rules.RefreshMaxTimes = 5;
    auto& shop = DragonShopManager::singleton();
    // Draws 0 and 1 are free, then 50 and 75. Draw 4 would cost 50 + 2 * 25 = 100 and is cut to
    // the maximum of 80; after 5 draws none is left.
    for (int draws = 0; const int cost : {0, 0, 50, 75, 80, DragonShopManager::kNoneLeft}) {
        server.push(CMSG_SYS_CAMEL_SHOP_INFO{.refreshCount = draws++});
        run();
        EXPECT_EQ(shop.getRefreshCost(), cost);
    }
    int requests = 0;
    server.on<CMSG_CAMEL_SHOP_INFO_REQUEST>([&](auto&) { ++requests; });
    shop.requestCamelShopInfo(); // the server tells them itself after a login
    // The new day makes what is known stale: the cost falls back to 0, and the shop may be asked
    // for again.
    server.push(CMSG_TIME_REFRESH{.refreshType = 1});
    run();
    EXPECT_EQ(shop.getRefreshCost(), 0);
    shop.requestCamelShopInfo();
    // The first request is still unanswered, so this one must not be sent.
    shop.requestCamelShopInfo();
    run();
    EXPECT_EQ(requests, 1);
}

TEST_F(World, APackOfTheDragonShopIsNotTakenForTheGoodWithItsNumber)
{
    int gained = 0;
    // Both managers have to exist before the messages are pushed, or nobody would take them in.
    CItemShopManager::singleton(), DragonShopManager::singleton();
    listen(ItemManager::singleton().rewardsCame, [&](auto&) { ++gained; });
    server.push(CMSG_SYN_ITEM_SHOP_INFO{.goods = {{.ID = 5, .valueType = 7, .valueAmount = 1}}});
    // Two entries with the same shopId 5: index 0 is a pack, index 1 the good told above.
    server.push(CMSG_SYS_CAMEL_SHOP_INFO{
        .shops = {
            {1, {{.shopId = 5, .goodsKind = DragonShopManager::kPack}, {.shopId = 5, .goodsKind = 1}}}}});
    for (const uint16_t index : {0, 1}) {
        // Buying index 0 must not show the good's reward, so gained stays 0; index 1 shows it, and
        // gained becomes 1. That is why it can be compared with index.
        server.push(CMSG_CAMEL_SHOP_BUY_RETURN{.shopType = 1, .index = index});
        run();
        EXPECT_EQ(gained, index);
    }
}

TEST_F(World, ANewPlayersRechargeCountsUntilTheServerBeginsAnotherDay)
{
    memoryFiles()["xml/recharge_reward.xml"] = R"(<days><Day ID="1" Cash="100" Rewards="7,1"/></days>)";
    constexpr int kPointsToday = 76;
    const auto& recharges = CNoviceRechargeManager::singleton(); // it listens from now on
    // 30 of the 100 needed leave the day open, 100 make it ready.
    for (const auto& [points, state] : {std::pair(30, RechargeDay::Open), {100, RechargeDay::Ready}}) {
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = kPointsToday, .value = points});
        // Comes after the points on purpose: a refresh of this type must not wipe what was just
        // counted.
        server.push(CMSG_TIME_REFRESH{.refreshType = 2});
        run();
        const RechargeDays days = recharges.getDays();
        ASSERT_EQ(days.size(), 1u);
        EXPECT_EQ(days[0].state, state);
        EXPECT_EQ(days[0].points, points);
    }
}

TEST_F(World, ANewPlayersRechargesFollowTheirNumbersNotTheTablesOrder)
{
    // Day 2 stands first in the table, yet day 1 has to come first in the result, and day 2 has to
    // wait for it.
    memoryFiles()["xml/recharge_reward.xml"] =
        R"(<days><Day ID="2" Cash="200" Rewards="7,2"/><Day ID="1" Cash="100" Rewards="7,1"/></days>)";
    const RechargeDays days = CNoviceRechargeManager::getDays();
    ASSERT_EQ(days.size(), 2u);
    EXPECT_EQ(days[0].needed, 100);
    EXPECT_EQ(days[0].state, RechargeDay::Open);
    EXPECT_EQ(days[1].state, RechargeDay::Later);
}

TEST_F(World, AnotherPackOfTheWeekIsAskedForWhenItsTimeIsOver)
{
    auto& weekly = WeeklyPrivilegeManager::singleton();
    // Stands ready for the manager's own question; the test never sends one itself.
    server.on<CMSG_WEEKLY_SPECIAL_GIFT_REQUEST>([&](auto&) {
        server.push(CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO{.packTypeId = 334, .endTime = server.now() + 1000});
    });
    server.push(CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO{.packTypeId = 333, .endTime = server.now() + 60});
    run();
    EXPECT_EQ(weekly.getWeeklyPrivilegeState(), WeeklyPrivilegeManager::Bought); // no such pack is on sale
    // Ten seconds past the end of pack 333. The manager has to notice this and ask, and the answer
    // names 334.
    run(70);
    EXPECT_EQ(weekly.getPack(), 334);
}

TEST_F(World, ThePackOfTheWeekIsSeenUntilItIsBought)
{
    auto& weekly = WeeklyPrivilegeManager::singleton();
    // Tells pack 333 with the given gifts, then names it the pack of the week without an end, and
    // returns whether its page is shown. An empty list stands for a pack with nothing left to buy.
    const auto offer = [&](std::vector<GiftPackConfig> gifts) {
        server.push(CMSG_GIFTPACK_INFO{.categories = {{.packTypeId = 333, .smallGifts = std::move(gifts)}}});
        server.push(CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO{.packTypeId = 333}); // nobody knows how long
        run();
        return weekly.getRound().isSeen();
    };
    EXPECT_TRUE(offer({{.smallGiftId = 3331, .productId = 3331}}));
    // While this value is held, someone is looking at the page, and it stays even after the
    // purchase. Giving it up below lets the page go.
    auto look = weekly.look();
    EXPECT_TRUE(offer({})) << "he has just bought it";
    EXPECT_EQ(weekly.getWeeklyPrivilegeState(), WeeklyPrivilegeManager::Bought);
    look = {};
    EXPECT_FALSE(offer({}));
}

TEST_F(World, TheAnswerForADayBehindTheLastOneIsForTheFinalBox)
{
    // The table has a single day, so the final box, which getDays puts last, answers to day 2.
    memoryFiles()["xml/recharge_accumulation_reward.xml"] =
        R"(<r><e ActivityID="605" RechargeRewardFinal="7,5"><d RechargeDay="1" RechargeDayReward="8,1"/></e></r>)";
    auto& sign = CRechargeSignManager::singleton();
    const auto finalBox = [&] {
        run();
        return sign.getDays().back().state;
    };
    server.push(CMSG_CHARGE_DAILY_INFO{
        .activityId = 605,
        .beginTime = server.now() - kDaySec,
        .endTime = server.now() + kDaySec,
        .days = {{1, 1}}});
    EXPECT_EQ(finalBox(), RechargeDay::Ready);
    // Day 2 is not in the table. The answer must mark the final box as taken and not be dropped as
    // unknown.
    server.push(CMSG_CHARGE_DAILY_SING_RETURN{.day = 2});
    EXPECT_EQ(finalBox(), RechargeDay::Taken);
}

TEST_F(World, ADayOfTheSignInThatStandsTwiceIsOneBoxWithTheLaterReward)
{
    // Day 1 stands before and after day 2. The two entries become one box with item 8 in place of
    // item 7, so two days and the final box make three.
    memoryFiles()["xml/recharge_accumulation_reward.xml"] =
        R"(<r><e ActivityID="605"><d RechargeDay="1" RechargeDayReward="7,1"/><d RechargeDay="2"/>)"
        R"(<d RechargeDay="1" RechargeDayReward="8,1"/></e></r>)";
    const auto days = CRechargeSignManager::singleton().getDays();
    ASSERT_EQ(days.size(), 3u); // the last one is behind all days
    EXPECT_EQ(days[0].rewards.at(0).id, 8);
}
