// Things of the bag: where a player comes by them, and that they hold what is written on them.
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/Monster.h"
#include "Config/Shop.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/Lord.h"
#include "Config/Xml/MonthCard.h"
#include "Config/Xml/Recharge.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Friends/CSocialityManager.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Store/CDailySmallGiftManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Logic/Store/VipShopManager.h"
#include "Tests/Logic/AtHome.h"

// Gathers the numbers of all things that some source gives into one set, then demands that each
// item is in it or can be made. A new item without a source fails here by its name.
TEST_F(AtHome, EveryItemComesFromSomewhere)
{
    std::set<int> found{
        10010,        // friends send it
        10011,        // a face, with a pack
        10305, 10306, // the game counts them
        10501, 10502, // thanks of those who got presents
        10005, 10906, // won in the Harvest Race
    };
    for (const auto& good : CItemShopConfig::singleton().getVecItemshopCfgInfo())
        found.insert(good.valueType);
    for (const auto& [id, monster] : CMonsterConfig::singleton().rows)
        found.insert(monster.drop_item.begin(), monster.drop_item.end());
    for (const auto& [id, box] : CClientDropConfig::singleton().rows)
        for (const auto& prize : box.items)
            if (prize.Type == 2) found.insert(prize.ID);
    for (const auto& [id, row] : ItemConfig::singleton().getAllItemMap()) {
        const auto* gem = Lord_gemXml::singleton().getCellByKey(id);
        const auto* material = Lord_materialXml::singleton().getCellByKey(id);
        // A gem or material whose forging count is zero cannot be made, so it needs another
        // source. Equipment counts as made in any case.
        const bool isMade = (gem && gem->forging.count) || (material && material->forging.count) ||
            CEquipConfig::singleton().getEquipData(id);
        EXPECT_TRUE(isMade || found.contains(id)) << id << ' ' << tr(row.NameID);
    }
}

TEST_F(AtHome, ABoxHoldsWhatIsWrittenOnIt)
{
    for (const auto& [id, box] : BoxConfig::singleton().rows)
        for (const auto& content : box.Fixed) {
            if (content.type != 1) continue;
            // The text may group its digits, so "5,000 " becomes "5000 " before the search. The
            // space after the number keeps a count of 500 from being found at the start of 5000.
            std::string text = ItemManager::getItemDes(id).text;
            std::erase(text, ',');
            EXPECT_NE(text.find(std::to_string(content.count) + ' '), std::string::npos) << id << text;
        }
}

TEST_F(AtHome, AShopAgainstALackSellsWhatIsLacking)
{
    // Each shop that opens for a lack is paired with the attribute it has to fill. A new shop of
    // this kind needs its pair here to be covered.
    const std::pair<int, int> shops[] = {{kShopFood, kAttrFood},       {kShopWood, kAttrWood},
                                         {kShopIron, kAttrIron},       {kShopSilver, kAttrSilver},
                                         {kShopVip, kAttrVipPoints},   {kShopVigour, kAttrVigour},
                                         {kShopLordExp, kAttrLordExp}, {kShopMedals, kAttrPveMedals}};
    for (const auto& [shop, attribute] : shops)
        for (const auto& good : CItemShopManager::singleton().getItemShopInfoShowItem(shop)) {
            const auto* box = BoxConfig::singleton().getBoxInfoByID(good.valueType);
            // Goods of these shops are boxes, and the first fixed content decides what a box is
            // for.
            EXPECT_TRUE(box && !box->Fixed.empty() && box->Fixed[0].id == attribute) << "shop " << shop;
        }
}

TEST_F(AtHome, WhoHasTooFewItemsUsesNone)
{
    constexpr int kIronBars = 10003, kEach = 5000;
    const int owned = server.data<Bag>("Item").counts[kIronBars];
    // The order matters, as each case starts from what the one before left. Asking for one too
    // many uses none, asking for all empties the bag, and asking for one more then finds nothing.
    for (const auto& [used, left] : {std::pair(owned + 1, owned), {owned, 0}, {1, 0}}) {
        const int64_t before = server.has(kAttrIron);
        MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = kIronBars, .count = used});
        run();
        EXPECT_EQ(server.data<Bag>("Item").counts[kIronBars], left);
        // Only the case that uses all brings iron: 4 bars, for example, would bring 20000. A
        // refused use must not bring a part of it.
        EXPECT_EQ(server.has(kAttrIron) - before, used == owned ? owned * kEach : 0);
    }
}

TEST_F(AtHome, ASoulOutOfTheBagCanBeWorn)
{
    constexpr int kEarlyBird = 10801;
    // The number is compared with the one before, so the test does not depend on the souls a
    // player starts with. Two items used in one message have to count as two souls.
    const int before = CSoulManager::singleton().getSoulNumByID(kEarlyBird);
    addItems(server, kEarlyBird, 2);
    MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = kEarlyBird, .count = 2});
    run();
    EXPECT_EQ(CSoulManager::singleton().getSoulNumByID(kEarlyBird), before + 2);
}

TEST_F(AtHome, OnlyTheCodeOfSomebodyBringsAGift)
{
    constexpr int kGift = 10'101;
    auto& invites = CSocialityManager::singleton();
    const int before = ItemManager::singleton().getItemCount(kGift);
    const struct {
        const char* code;
        // Counts from the start of the test, not for each code. The third case therefore expects 2
        // again, which means that a second friend's code adds nothing.
        int gifts;
    } cases[] = {{"VK999", 0}, {"VK1006", 2}, {"VK1007", 2}}; // nobody, a friend, and one friend is enough
    for (const auto& [code, gifts] : cases) {
        invites.RequestInviteReward(code);
        run();
        EXPECT_EQ(ItemManager::singleton().getItemCount(kGift) - before, gifts) << code;
    }
}

TEST_F(AtHome, WhatAllBuyTogetherFillsEveryBoxBeforeTheEnd)
{
    auto& group = GroupBuyPrivilegeManager::singleton();
    server.obey("/paid 3311");
    run(1);
    // The boxes fill with time, so the days have to pass before the purchases are asked for. Three
    // boxes are then ready, and opening one leaves two.
    sleep(4 * kDaySec);
    group.requestServerBuyTimes();
    run(1);
    EXPECT_EQ(group.getBoxes().countReady(), 3);
    group.requestOpenExtraBoxByID(2);
    run(1);
    EXPECT_EQ(group.getBoxes().countReady(), 2);
}

TEST_F(AtHome, APackIsWorthWhatItSaysAndBringsThePointsOfItsPrice)
{
    // The worth of a pack is reckoned with the cheapest price per piece, so a dear offer elsewhere
    // cannot make a pack look better than it is.
    std::map<int, double> prices; // the lowest, in gold
    for (const auto& good : CItemShopConfig::singleton().getVecItemshopCfgInfo())
        if (good.priceType == kAttrGold) {
            // An offer of 10 pieces for 500 gold gives 50 each. An amount of zero counts as one,
            // which avoids a division by zero.
            const double each = double(good.priceValue) / std::max(1, good.valueAmount);
            const auto known = prices.try_emplace(good.valueType, each).first;
            known->second = std::min(known->second, each);
        }
    // Things that no shop sells for gold add nothing, so the sum is rather too low than too high.
    const auto worthOf = [&](const auto& items) {
        double sum = 0;
        for (const auto& [id, count] : items)
            sum += lookUp(prices, int(id), 0.) * double(count);
        return sum;
    };
    // Some packs pay out over days, which their own reward list does not show. A card brings its
    // daily reward times its days, while the packs 321 and 322 have a row for each day, hence the
    // sums.
    std::map<int, double> laterDays; // what a pack brings then
    for (const auto* card : Month_cardXml::singleton().getDataArr())
        laterDays[card->ID] = worthOf(card->DailyReward) * card->Days;
    for (const auto* day : Luxury_rewardXml::singleton().getDataArr())
        laterDays[321] += worthOf(day->Rewards);
    for (const auto* day : Luxury_reward_newXml::singleton().getHeadByIndex(0)->getDataArr())
        laterDays[322] += worthOf(day->Rewards);

    const auto& table = Shop_giftXml::singleton();
    for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
        for (const auto& gift : pack.smallGifts) {
            const auto* row = table.getCellByKey(gift.smallGiftId);
            ASSERT_TRUE(row) << gift.smallGiftId;
            // For a pack without later days this makes an entry of zero.
            double worth = laterDays[pack.packTypeId];
            // Kind 2 is an item and is valued by the prices above. Of the other kinds only gold
            // counts, at its own number, since the comparison gives 1 or 0 as a factor.
            for (const auto& [kind, id, count] : gift.rewards)
                worth += kind == 2 ? worthOf(std::vector<NumberValue>{{int32_t(id), int32_t(count)}})
                                   : double(count) * (id == kAttrGold);
            EXPECT_LE(row->Gift_Value, worth) << gift.smallGiftId;
            // Each tier names a row of the gift table whose price is its threshold. If that price
            // were 5 and the tier gave 10 points, a gift for 4 would be exempt, while one for 5 or
            // 7 would need at least 10.
            for (const auto* tier : Recharge_pointXml::singleton().getDataArr()) {
                const bool isCheaper = row->Price < table.getCellByKey(tier->Code)->Price;
                EXPECT_TRUE(isCheaper || row->Power >= tier->Point) << gift.smallGiftId;
            }
        }
}

TEST_F(AtHome, AThingCostsTheSameInEveryShopAndABargainIsOne)
{
    constexpr int kFasterRallies = 32; // which march for several lords
    std::map<int, int> prices;
    CItemShopManager::Goods forGold = CItemShopConfig::singleton().getVecItemshopCfgInfo();
    std::erase_if(forGold, [](const auto& good) { return good.priceType != kAttrGold; });
    for (const auto& good : forGold) {
        // These two kinds may differ in price, so they must not set the usual one.
        if (good.Type == VipShopManager::kGoods || good.Type == kFasterRallies) continue;
        // The first offer sets the price and try_emplace leaves it alone later, so each further
        // offer is held against the first.
        const int known = prices.try_emplace(good.valueType, good.priceValue).first->second;
        EXPECT_EQ(good.priceValue, known) << good.ID;
    }
    // An item price of zero means that it has none. One that no shop sells is compared with itself
    // and passes.
    for (const auto& [id, item] : ItemConfig::singleton().getAllItemMap()) // whoever lacks one pays as much
        EXPECT_TRUE(!item.Price || item.Price == lookUp(prices, id, item.Price)) << id;
    const auto& horn = CGlobalConfig::singleton().GlobalSpeaker; // without one the chat asks for gold
    EXPECT_EQ(lookUp(prices, horn.ItemID, 0), horn.Cost);
    // This needs a second pass, because the usual prices are complete only after the first.
    for (const auto& good : forGold) {
        // The badge numbers 1, 2 and 3 stand for 10, 30 and 50 percent off, and 0 for none.
        const int percentOff = good.hot ? 20 * good.hot - 10 : 0; // as its badge says
        const int usual = lookUp(prices, good.valueType, 0);
        if (!usual || good.Type == kFasterRallies) continue;
        // Both sides are multiplied by 100 to stay with whole numbers. With a usual price of 500
        // and badge 2, a price of 350 fits: 35000 on both sides.
        EXPECT_EQ(good.priceValue * 100, usual * (100 - percentOff)) << good.ID;
    }
}

TEST_F(AtHome, TheNextFreeBoxComesWhenItsPageSays)
{
    // Lets the time pass while the player is away and enters anew, so the answer comes from a
    // fresh login and not from what the client remembered.
    const auto isTakenAfter = [this](int64_t seconds) {
        sleep(double(seconds));
        run(10); // he is logged in again
        server.enter();
        run(0.3);
        return CDailySmallGiftManager::isDailyFreeBoxRewarded();
    };
    CDailySmallGiftManager::singleton().requestOpenBox();
    run(0.3);
    const int64_t wait = CDailySmallGiftManager::getNextBoxTime();
    // The 60 seconds also cover the 10.3 that run() takes inside the helper, so this look still
    // falls before the end of the wait. The 61 seconds of the next one lead past it.
    EXPECT_TRUE(isTakenAfter(wait - 60));
    EXPECT_FALSE(isTakenAfter(61));
}
