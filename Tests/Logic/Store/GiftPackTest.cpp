/*
 * Plays the buyer, the store and the game server against the gift pack and product managers. The
 * fixture fills the tables, tells the managers of one priced pack and then listens for purchases
 * that arrive. A test taps through packs, answers as the store through store.retBuyProduct, or
 * pushes server messages and lets run() deliver them. The managers are singletons, so a purchase
 * under way lives in them and not in the test; after doReloaded the packs are told again before
 * one is bought.
 */
#include "App/AuthManager.h"
#include "Config/Building.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Engine/Core/Files.h"
#include "Engine/Java/JavaBridge.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Question.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Tests/HttpServer.h"
#include "Tests/World.h"

namespace {
class GiftPack : public World {
protected:
    // These numbers tie tables and messages together: 301 is also the gift_id of the offer below,
    // and 9 is the product in the price list.
    static constexpr int kPack = 301, kGift = 3011, kProduct = 9;
    GiftPack()
    {
        // Offer 1 opens pack 301 for 100 seconds and two purchases; the test of offers counts on
        // both numbers.
        memoryFiles()["xml/trigger_gift.xml"] =
            R"(<offers><Offer id="1" gift_id="301" time="100" cond_type="1" buy_times="2"/></offers>)";
        memoryFiles()["xml/daily_shop_reward.xml"] =
            R"(<packs><Pack ID="1" Type="1000" RewardItem="10001,1" GiftID="10001"/></packs>)";
        Files::singleton().setWritableDirectory(testing::TempDir());
        GetMainPlayer()->setAccount({.loginId = 1001});
        CGiftPackConfig::singleton().rows[kPack].Android = CGiftPackConfig::singleton().rows[kPack].Shop =
            true;
        store.onProductLst("9;0.99;EUR/");
        tellPacks();
        // Listening starts after the setup, so thanks counts only what a test itself brings about.
        listen(packs.purchaseCame, [this](auto&) { ++thanks; });
        java().takeCalls();
    }
    ~GiftPack() override
    {
        // There is one file for each login id used here. Left behind, they could carry what one
        // test did into the next.
        for (const char* file : {"1001_gitf_pack.tmp", "1002_gitf_pack.tmp"})
            Files::singleton().remove(file);
    }
    // Replaces the list with one pack that holds one small gift, and runs until it is handled.
    // Needed again after each doReloaded that is followed by a purchase.
    void tellPacks()
    {
        server.push(CMSG_GIFTPACK_INFO{
            .categories = {
                {.packTypeId = kPack, .smallGifts = {{.smallGiftId = kGift, .productId = kProduct}}}}});
        run();
    }
    size_t buy() // how often the store was asked
    {
        // Calls from earlier steps are dropped first, so the result covers this tap alone: 1 if
        // the store was asked, 0 if the tap was refused or went another way.
        java().takeCalls();
        packs.buySmallGiftPack(kPack, kGift);
        return java().takeCalls().size();
    }
    void goodsCome()
    {
        // This is the server's word that the goods are there. It is separate from the store's
        // answer and may come before it, after it or without it.
        server.push(CMSG_CHARGE_INFO{.packTypeId = kPack, .smallGift = {.productId = kProduct}});
        run();
    }
    // Both references are bound before the constructor's body runs, which already uses them.
    CProductManager& store = CProductManager::singleton();
    CGiftPackManager& packs = CGiftPackManager::singleton();
    int thanks = 0;
};
} // namespace

TEST_F(GiftPack, ASecondTapBuysNothing)
{
    EXPECT_EQ(buy(), 1u);
    EXPECT_EQ(buy(), 0u);
    // While a purchase is under way its pack is not offered; the goods make it available again.
    EXPECT_FALSE(packs.getFirstGiftPack(kPack));
    goodsCome();
    EXPECT_EQ(thanks, 1);
    EXPECT_TRUE(packs.getFirstGiftPack(kPack)); // one may buy it again
}

TEST_F(GiftPack, TheStoresNoEndsThePurchase)
{
    buy();
    store.retBuyProduct(CProductManager::Cancelled, kProduct);
    EXPECT_TRUE(Questions::singleton().getOpen().empty()); // the player knows what he did
    EXPECT_EQ(buy(), 1u);
}

TEST_F(GiftPack, GoodsThatCameBeforeTheStoresAnswerNeedNoWaiting)
{
    buy();
    goodsCome();
    // The late Paid must not open a question or start another wait, since the goods have already
    // ended this purchase.
    store.retBuyProduct(CProductManager::Paid, kProduct);
    EXPECT_TRUE(Questions::singleton().getOpen().empty());
    EXPECT_EQ(thanks, 1);
}

TEST_F(GiftPack, AnotherAccountMayBuyAtOnce)
{
    buy();
    // The purchase of 1001 is still open here. It must not hold the pack for 1002, so the wait
    // belongs to an account and not to the pack alone.
    GameReloadManager::singleton().doReloaded();
    GetMainPlayer()->setAccount({.loginId = 1002});
    tellPacks();
    EXPECT_EQ(buy(), 1u);
}

TEST_F(GiftPack, ALostAnswerHoldsThePackForAWhileAndTheGoodsStillArrive)
{
    buy();
    GameReloadManager::singleton().doReloaded(); // the connection broke; the same player comes back
    tellPacks();
    EXPECT_FALSE(packs.getFirstGiftPack(kPack));
    goodsCome();
    EXPECT_EQ(thanks, 1);
    buy();
    // No goods answer this second purchase, so only time can free the pack; after 301 seconds the
    // hold must be over.
    run(301);
    EXPECT_TRUE(packs.getFirstGiftPack(kPack));
}

TEST_F(GiftPack, TheStoresWindowMayBeOpenForLonger)
{
    buy();
    run(400);
    EXPECT_TRUE(packs.getFirstGiftPack(kPack)); // whoever has no answer may try again
    // The hold ended by time, but a late Paid brings it back: the player has paid and must not pay
    // twice. It still stands 200 seconds later, and the goods end it.
    store.retBuyProduct(CProductManager::Paid, kProduct);
    EXPECT_EQ(buy(), 0u);
    run(200);
    EXPECT_EQ(buy(), 0u);
    goodsCome();
    EXPECT_EQ(buy(), 1u);
}

TEST_F(GiftPack, AnAnswerWhileTheGameLogsInAgainCounts)
{
    for (const bool isPaid : {false, true}) {
        buy();
        GameReloadManager::singleton().doReloaded(); // the store's window broke the connection
        // Either answer falls between the reload and the new list of packs, and must still end the
        // purchase. The first round is cancelled, the second delivered, so thanks ends at 1.
        isPaid ? goodsCome() : store.retBuyProduct(CProductManager::Cancelled, kProduct);
        tellPacks();
        EXPECT_TRUE(packs.getFirstGiftPack(kPack)) << isPaid;
    }
    EXPECT_EQ(thanks, 1);
}

TEST_F(GiftPack, GoodsThatComeInTheTutorialAreShownAfterwards)
{
    auto& game = CGameLogic::singleton();
    // The game's own check is kept and put back before the tutorial is told to have ended;
    // otherwise the managers would still see a tutorial when the held goods are to be shown.
    const auto answer = std::exchange(game.isInTutorial, [] { return true; });
    buy();
    goodsCome();
    EXPECT_EQ(thanks, 0);
    game.isInTutorial = answer;
    CTutorialManager::singleton().ended();
    EXPECT_EQ(thanks, 1);
}

TEST_F(GiftPack, BoundGoldAsksWithItsPriceAndNeverTheStore)
{
    GetMainPlayer()->setValue(kAttrBoundGold, 800);
    CItemShopConfig::singleton().rows = {{.ID = 5, .priceType = kAttrBoundGold, .priceValue = 120}};
    // The same gift now also has shopId 5, which leads to the shop row above with its price of 120
    // bound gold.
    server.push(CMSG_GIFTPACK_INFO{
        .categories = {
            {.packTypeId = kPack,
             .smallGifts = {{.smallGiftId = kGift, .productId = kProduct, .shopId = 5}}}}});
    run();
    packs.setUseBindGold(true);
    int bought = 0;
    server.on<CMSG_ITEM_SHOP_BUY_REQUEST>([&](auto& request) {
        // Adding up the ids checks number and target together: 5 means one request for row 5,
        // while two would give 10.
        bought += request.shopId;
        EXPECT_EQ(request.callerFlag, 1); // it is opened at once
    });
    EXPECT_EQ(buy() + buy(), 0u); // a second tap asks no second time
    // A reference to the live collection, so the later checks see questions come and go without
    // fetching it again.
    const auto& open = Questions::singleton().getOpen();
    ASSERT_EQ(open.size(), 1u);
    EXPECT_EQ(open.begin()->second.values, std::vector<std::string>{"120"});
    Questions::singleton().answer(open.begin()->first);
    run();
    EXPECT_EQ(bought, 5);
    buy();
    EXPECT_TRUE(open.empty()); // it is on its way
    // Ten seconds without goods are enough to let the player ask again.
    run(10);
    buy();
    ASSERT_EQ(open.size(), 1u) << "the server has refused, and says nothing";
    Questions::singleton().answer(open.begin()->first);
    goodsCome();
    // One less than the price of 120: no question opens, and the listener hears that 1 is missing.
    GetMainPlayer()->setValue(kAttrBoundGold, 119);
    int64_t missing = 0;
    listen(packs.boundGoldMissing, [&](int64_t gold) { missing = gold; });
    buy();
    EXPECT_EQ(std::pair(missing, open.size()), std::pair(int64_t(1), size_t(0)));
    packs.setUseBindGold(false);
    EXPECT_EQ(buy(), 1u);
}

TEST_F(GiftPack, AnOfferIsNewsOnceItComesWhileOnePlays)
{
    // Off the shelf, the pack can be had only through an offer, so the checks below see the offer
    // alone.
    CGiftPackConfig::singleton().rows[kPack].Shop = false;
    int offers = 0;
    listen(packs.offerCame, [&](int) { ++offers; });
    const TriggerGiftInfo offer{.triggerId = 1, .triggerTime = server.now()};
    // The game state is not yet InGame, so the offer becomes valid without being announced.
    server.push(CMSG_SYNC_TRIGGER_GIFT_INFO{.triggers = {offer}}); // at login
    run();
    EXPECT_TRUE(packs.isTriggerPackageValid(kPack));
    EXPECT_EQ(offers, 0);
    GameReloadManager::singleton().doReloaded();
    tellPacks();
    CGameLogic::singleton().SetGameState(E_Game_State::InGame);
    EXPECT_FALSE(packs.isTriggerPackageValid(kPack));
    server.push(CMSG_ADD_TRIGGER_GIFT_INFO{.trigger = offer});
    // The same offer told twice is announced once.
    server.push(CMSG_ADD_TRIGGER_GIFT_INFO{.trigger = offer});
    run();
    EXPECT_EQ(offers, 1);
    EXPECT_TRUE(packs.isTriggerPackageValid(kPack));
    EXPECT_EQ(packs.getRound(kPack).secondsLeft(), 100); // the clock of its page is the offer's
    // Two purchases reach buy_times="2", so the offer is no longer valid although its time still
    // runs.
    server.push(CMSG_ADD_TRIGGER_GIFT_INFO{
        .trigger = {.triggerId = 1, .buyTimes = 2, .triggerTime = server.now()}}); // as often as he may
    run();
    EXPECT_FALSE(packs.isTriggerPackageValid(kPack));
    EXPECT_EQ(buy(), 0u);
    server.push(CMSG_ADD_TRIGGER_GIFT_INFO{.trigger = offer});
    // The offer lasts 100 seconds; one second later it must be gone from the list, and a tap from
    // a window left open must not reach the store.
    run(101);
    EXPECT_TRUE(packs.getTriggerPackage().empty());
    EXPECT_EQ(buy(), 0u); // its window may still be open
}

TEST_F(GiftPack, ASeenPackIsNewsNoMoreEvenAfterARestart)
{
    const auto shelf = packs.getMallPackage();
    ASSERT_EQ(shelf, std::vector{kPack});
    EXPECT_EQ(packs.getMallTipNum(shelf), 1);
    packs.readPackage(kPack);
    GameReloadManager::singleton().doReloaded();
    tellPacks();
    EXPECT_EQ(packs.getMallTipNum(packs.getMallPackage()), 0);
    // The mark of 1001 outlived the reload, but it counts for that account only: for 1002 the same
    // pack is unread.
    GetMainPlayer()->setAccount({.loginId = 1002}); // who hasn't
    EXPECT_EQ(packs.getMallTipNum(packs.getMallPackage()), 1);
}

TEST_F(GiftPack, APackThatComesBackIsNewAgain)
{
    constexpr int kOnAndOff = 302;
    // On for 100 seconds, off for 100, begun a second ago. After 50 seconds the first round still
    // runs; after 200 in all, 201 have passed since the start and the second round is one second
    // old.
    server.push(CMSG_GIFTPACK_INFO{
        .categories = {
            {.packTypeId = kOnAndOff, .startTime = server.now() - 1, .duration = 100, .interval = 100}}});
    run();
    packs.readPackage(kOnAndOff);
    run(50);
    EXPECT_EQ(packs.getMallTipNum({kOnAndOff}), 0);
    EXPECT_TRUE(packs.isPackageNew(kOnAndOff)); // for its first hours, seen or not
    run(150);
    EXPECT_TRUE(packs.getRound(kOnAndOff).isRunning());
    // Reading counts for one round only, so the red number is back in the second.
    EXPECT_EQ(packs.getMallTipNum({kOnAndOff}), 1);
}

TEST_F(GiftPack, ASmallGiftBelongsToThePackThatIsOnSale)
{
    // Begun 150 seconds ago, it was on sale for the first 100 and is now in its pause.
    const GiftPackCategoryConfig over{
        .packTypeId = 302,
        .startTime = server.now() - 150,
        .duration = 100,
        .interval = 100,
        .smallGifts = {{.smallGiftId = kGift, .productId = kProduct}}};
    GiftPackCategoryConfig now = over;
    now.packTypeId = 303, now.startTime = 0;
    // The pack in its pause stands first, so the search may not stop at the first one holding the
    // gift. With that pack alone the answer is 0.
    for (const auto& [sold, found] : {std::pair(std::vector{over, now}, 303), {std::vector{over}, 0}}) {
        server.push(CMSG_GIFTPACK_INFO{.categories = sold});
        run();
        EXPECT_EQ(packs.getPackageTypeIDBySmallID(kGift), found);
    }
}

TEST_F(GiftPack, TheFreePackIsTakenOnceADay)
{
    int requests = 0, came = 0;
    server.on<CMSG_GIFTPACK_RECEIVE_FREE_REQUEST>([&](auto&) {
        ++requests;
        // The answer is sent as not received and then as received; only the change to received may
        // announce the pack.
        server.push(CMSG_GIFTPACK_FREE_INFO{}); // a new login, as he asked without a line
        server.push(CMSG_GIFTPACK_FREE_INFO{.received = 1});
    });
    listen(packs.freePackCame, [&](auto&) { ++came; });
    for (int i = 0; i < 2; ++i) {
        packs.receiveDailyReward();
        run();
    }
    EXPECT_GT(packs.getRound(1000).secondsLeft(), 0) << "until the next one";
    // Being told again what is already known must not announce the pack a second time.
    server.push(CMSG_GIFTPACK_FREE_INFO{.received = 1}); // the server tells it again at each login
    run();
    EXPECT_EQ(std::pair(requests, came), std::pair(1, 1));
    server.push(CMSG_TIME_REFRESH{.refreshType = 1});
    run();
    EXPECT_FALSE(packs.isDailyReceived());
}

TEST_F(GiftPack, TheFreePackGreetsThePlayerThenOneThatHasAPrice)
{
    constexpr int kFree = 1000;
    // The free pack gets a copy of the other's row, so both are allowed and only their order
    // decides.
    CGiftPackConfig::singleton().rows[kFree] = CGiftPackConfig::singleton().rows[kPack];
    EXPECT_EQ(packs.getFirstPopPackage(), kFree);
    server.push(CMSG_GIFTPACK_FREE_INFO{.received = 1});
    run();
    EXPECT_EQ(packs.getFirstPopPackage(), kPack);
    // The new list has product 8 only. Product 9 has lost its price, so kPack may not greet the
    // player either.
    store.onProductLst("8;0.99;EUR/");
    EXPECT_EQ(packs.getFirstPopPackage(), 0);
}

TEST_F(GiftPack, TheMainScreenPraisesWhatAListHas)
{
    memoryFiles()[CClientBuildingConfigManager::file] =
        "<r><item build_Type='1'><info level='1'/></item></r>";
    auto& row = CGiftPackConfig::singleton().rows[kPack];
    row.MainuiRecommend = 1, row.ShopCastle_lv = 5, row.Shop = false;
    // Called for its effect alone: the manager has to exist before the building messages arrive.
    CBuildingDataManager::singleton();
    server.push(CMSG_ADD_TRIGGER_GIFT_INFO{.trigger = {.triggerId = 1, .triggerTime = server.now()}});
    // One level below ShopCastle_lv and exactly on it. At 4 the offer is valid but neither listed
    // nor recommended; at 5 it is both.
    for (const int16_t castle : {int16_t(4), int16_t(5)}) {
        server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = kCastle, .level = castle}}});
        run();
        EXPECT_TRUE(packs.isTriggerPackageValid(kPack));
        EXPECT_EQ(packs.getMainRecommendGiftPack() > 0, !packs.getTriggerPackage().empty());
        EXPECT_EQ(packs.getMainRecommendGiftPack(), castle < 5 ? 0 : kPack);
    }
}

TEST_F(GiftPack, TheStoresNoToSubscriptionsLeavesTheSinglePurchase)
{
    EXPECT_TRUE(packs.canSubscribePackage());
    store.retBuyProduct(CProductManager::NoSubscriptions, kProduct);
    EXPECT_FALSE(packs.canSubscribePackage());
    EXPECT_EQ(buy(), 1u);
}

TEST_F(GiftPack, ASumIsWrittenAsItsCurrencyIs)
{
    // The form follows the list: 163,000.00 twice gives 326,000 without decimals, 0.99 and 1.06
    // give 2.05, and 1,299.00 and 0.50 keep the comma. In the last case neither product is listed,
    // so there is no sum, and the prices of the case before must be gone.
    const std::pair<const char*, const char*> cases[] = {
        {"1;163,000.00;IDR/2;163000;IDR/", "326,000"},
        {"1;0.99;EUR/2;1.06;EUR/", "2.05"},
        {"1;1,299.00;EUR/2;0.50;EUR/", "1,299.50"},
        {"3;1;EUR/", ""}};
    for (const auto& [list, sum] : cases) {
        store.onProductLst(list);
        EXPECT_EQ(store.getSum({1, 2}).price, sum);
    }
}

TEST_F(GiftPack, AnEmptyListTakesNoPriceAway)
{
    // Nothing, an entry without fields, one without a currency and one whose id is no number: none
    // may replace the list that is there.
    for (const char* list : {"", "/", "9;1.99/", "x;1;EUR/"})
        store.onProductLst(list);
    EXPECT_EQ(store.getItem(kProduct)->price, "0.99");
    EXPECT_FALSE(store.getItem(1));
}
