/*
 * Buys packs the way a player does and checks that he gets what they show, once. A tap goes to the
 * store through the Java bridge; the store's answer comes to the server as a web request, and the
 * goods come from there. The parameterized tests run this for one pack of each kind, also with a
 * restart in between. The Store tests deal with the camel's shop and the month cards.
 */
#include "Config/Shop.h"
#include "Engine/Java/JavaBridge.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/Games/LogicLuckyStore.h"
#include "Logic/Activity/Gifts/CCastleRewardManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/ScienceGrowManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Logic/Store/LogicWeeklyPass.h"
#include "Logic/Store/MonthCardManager.h"
#include "Tests/UI/Gallery.h"
#include "UI/Store/PackContents.h"

namespace {

// A kind of pack and how to tell that its effect has come, which the counts of goods alone
// wouldn't show.
struct Purchase {
    const char* name;
    int pack;
    bool (*isHis)(); // what it brings besides the goods in the bag
};

// A null pack means that it is no longer on sale. Before the purchase the fixture reads through
// the same pointer, so these packs have to be on sale at the start.
template <int pack>
bool isSoldOut() // it is sold once
{
    return !CGiftPackManager::singleton().getFirstGiftPack(pack);
}
template <int card>
bool isRunning()
{
    return MonthCardManager::singleton().getMonthCardStatus(card) == MonthCardManager::Ready;
}

// Whatever money buys; another kind of pack is another row.
const Purchase kPurchases[] = {
    {"ForGood", 391,
     [] {
         return CGiftPackManager::singleton().isEmojiEnabled(3) && // a face for the chat
             CWorkerManger::singleton().isBuyWorkerPackage() && ScienceGrowManager::singleton().isBought(1) &&
             ScienceGrowManager::singleton().isBought(2);
     }},
    {"SmallGift", 305, isSoldOut<305>},
    {"MonthsGift", 311, isRunning<311>},
    {"SmallCard", 313, isRunning<313>},
    {"VipPack", 361, isSoldOut<361>},
    {"LuckyStore", 371, [] { return LogicLuckyStore::singleton().isComplete(); }},
    {"SmallSeasonPack", 381, [] { return season().isBought(3811); }},
    {"LargeSeasonPack", 382, [] { return season().isBought(3821); }},
    {"WeeklyPass", 341, [] { return (LogicWeeklyPass::singleton().getOpenGears(1) & 1) != 0; }},
    {"CastleFund", 353, [] { return CCastleRewardManager::singleton().isFundBought(); }},
    {"BuyTogether", 331, [] { return GroupBuyPrivilegeManager::singleton().isBought(); }},
};

class Purchases : public ScreenTest, public testing::WithParamInterface<Purchase> {
protected:
    Purchases()
    {
        enterSample();
        // A copy, because a pack that is sold once can no longer be looked up after the purchase,
        // and the tests still need its goods and ids.
        gift = *CGiftPackManager::singleton().getFirstGiftPack(GetParam().pack);
        // The product's id, price and currency, as a store's list gives them, so that the product
        // is known before it is bought.
        CProductManager::singleton().onProductLst(std::to_string(gift.productId) + ";4.99;EUR/");
        // Collects the news of purchases, so that the tests can count how often he is thanked.
        listen(CGiftPackManager::singleton().purchaseCame, [this](const CMSG_CHARGE_INFO& purchase) {
            thanks.push_back(purchase);
        });
        // Drops the calls made while entering; buy counts only what comes after them.
        java().takeCalls();
    }
    // Takes the calls away as it counts them, so a second call of buy doesn't see those of the
    // first.
    size_t buy() // how often the store was asked for money
    {
        CGiftPackManager::singleton().buySmallGiftPack(GetParam().pack, gift.smallGiftId);
        const auto calls = java().takeCalls(); // others tell of milestones
        return size_t(std::ranges::count(calls, "requestBuyProduct", &JavaBridge::Call::method));
    }
    // Reports the product as paid to the server. Until then buy has brought a request to the store
    // but no goods.
    void storeSays()
    {
        server.answerWeb("GET /paid?" + std::to_string(gift.productId) + " HTTP/1.1\r\n\r\n");
        run();
    }
    // Drops the game's state and enters again, so that what he owns afterwards has to come from
    // the server.
    void restart()
    {
        GameReloadManager::singleton().doReloaded();
        enter();
    }
    // Counts in the order of rewardsOf(gift), on which the tests rely when they add the expected
    // goods by index. An item is counted in the bag; for another kind of good the id is read as an
    // attribute of the player.
    std::vector<int64_t> owned() const // of each good that the pack shows
    {
        std::vector<int64_t> counts;
        for (const RewardInfo& good : rewardsOf(gift))
            counts.push_back(
                good.type == RewardInfo::Item ? ItemManager::singleton().getItemCount(good.id)
                                              : GetMainPlayer()->getValue(good.id));
        return counts;
    }
    GiftPackConfig gift;
    std::vector<CMSG_CHARGE_INFO> thanks;
};

} // namespace

TEST_P(Purchases, BringWhatTheyShowOnce)
{
    auto expected = owned();
    for (size_t i = 0; i < expected.size(); ++i)
        expected[i] += rewardsOf(gift)[i].count;
    EXPECT_FALSE(GetParam().isHis());
    EXPECT_EQ(buy(), 1u);
    // The first purchase is still open, so the store must not be asked for money again.
    EXPECT_EQ(buy(), 0u) << "a second tap";
    storeSays();
    EXPECT_EQ(owned(), expected);
    EXPECT_TRUE(GetParam().isHis());
    ASSERT_EQ(thanks.size(), 1u);
    EXPECT_EQ(thanks[0].smallGift.smallGiftId, gift.smallGiftId);
    restart();
    EXPECT_EQ(owned(), expected);
    EXPECT_TRUE(GetParam().isHis()) << "it stays";
    // Still one: entering again must not announce the purchase a second time.
    EXPECT_EQ(thanks.size(), 1u);
}

TEST_P(Purchases, ComeAlsoWhenTheStoreAnswersAfterARestart)
{
    auto expected = owned();
    for (size_t i = 0; i < expected.size(); ++i)
        expected[i] += rewardsOf(gift)[i].count;
    buy();
    // The game is cut off before the store answers, so the server has to keep the purchase until
    // he is back.
    server.disConnectAndClearData();
    storeSays();
    server.accept();
    // The first restart brings the goods, the second shows that they don't come again.
    restart();
    restart();
    EXPECT_EQ(owned(), expected);
    EXPECT_TRUE(GetParam().isHis());
    EXPECT_EQ(thanks.size(), 1u);
}

INSTANTIATE_TEST_SUITE_P(All, Purchases, testing::ValuesIn(kPurchases), [](const auto& info) {
    return std::string(info.param.name);
});

class Store : public ScreenTest {};

TEST_F(Store, TheCamelsPackIsSoldOnceUntilItDrawsAnew)
{
    enterSample();
    auto& camel = DragonShopManager::singleton();
    // Reads the shop anew at each call, as buying and drawing change it.
    const auto isBought = [&] { return camel.getShopInfo().at(2).at(3).bought; };
    EXPECT_FALSE(isBought());
    // Lets the server count the pack as paid without a way through the store.
    server.obey("/paid 3011");
    run();
    EXPECT_TRUE(isBought());
    camel.requestRefreshShop();
    run();
    EXPECT_FALSE(isBought());
}

TEST_F(Store, ADrawnGoodIsPaidOnceAndNoOtherInItsPlace)
{
    enterSample();
    auto& camel = DragonShopManager::singleton();
    // Gives back the gold that was spent: above 0 if the good was sold, 0 if it was refused. The
    // good's id goes along with its place, so that a place which now holds something else can be
    // told.
    const auto buy = [&](int good, int place = 0) {
        const int64_t before = GetMainPlayer()->getValue(kAttrGold);
        camel.requestBuyItemByIndex(1, place, good);
        run();
        return before - GetMainPlayer()->getValue(kAttrGold);
    };
    const int good = camel.getShopInfo().at(1).at(0).shopId;
    EXPECT_GT(buy(good), 0);
    // False after the purchase: here the call tells whether the good can still be had.
    EXPECT_FALSE(camel.isSold(1, 0, good)) << "a question about it closes";
    EXPECT_EQ(buy(good), 0) << "a second tap";
    camel.requestRefreshShop(); // while he is asked whether he is sure
    run();
    // The place now holds a new draw, and the old id must not buy what has come there.
    EXPECT_EQ(buy(good), 0);
    EXPECT_GT(buy(camel.getShopInfo().at(1).at(0).shopId), 0);
    // Swallows the next request for a draw. It stays unanswered, so the shelf counts as changing
    // and even a good that is still shown costs nothing.
    server.once<CMSG_CAMEL_SHOP_REFRESH_REQUEST>([](auto&) {});
    camel.requestRefreshShop();
    EXPECT_EQ(buy(camel.getShopInfo().at(1).at(1).shopId, 1), 0) << "others are on their way";
}

TEST_F(Store, ABeginnersCardComesBackNoMore)
{
    // Two cards that differ only in Novice, set before the manager is asked for.
    memoryFiles()["xml/month_card.xml"] =
        R"(<cards><Card ID="1" Novice="0" Days="7"/><Card ID="2" Novice="1" Days="7"/></cards>)";
    auto& cards = MonthCardManager::singleton();
    // Offers the card in a sale of seven days that began so many days ago: with 1 it has six days
    // left, with 8 it ended yesterday.
    const auto isForSale = [&](int card, int sinceDays) {
        server.push(CMSG_GIFTPACK_INFO{
            .categories = {
                {.packTypeId = card,
                 .startTime = server.now() - sinceDays * 86400,
                 .duration = 7 * 86400,
                 .smallGifts = {{.smallGiftId = 11, .productId = 11}}}}});
        run();
        return cards.getMonthCardStatus(card) == MonthCardManager::ForSale;
    };
    EXPECT_TRUE(isForSale(1, 1) && isForSale(1, 8)); // its sale begins anew each week
    EXPECT_TRUE(isForSale(2, 1));
    // The same dates as for card 1, whose sale began anew; for the beginner's card the end is
    // final.
    EXPECT_FALSE(isForSale(2, 8));
}
