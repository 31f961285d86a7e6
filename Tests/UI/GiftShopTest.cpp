#include "Config/Global.h"
#include "Config/Shop.h"
#include "Engine/Java/JavaBridge.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Games/LogicLuckyStore.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLoad.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Events/ChampionshipMsg.h"
#include "Protocol/Events/LuckyStoreMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Store/MonthCardMsg.h"
#include "Protocol/Store/TriggerGiftMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Bag/UsedItemInBatches.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Competition/Championship/ChampionshipPackageUI.h"
#include "UI/EventOperations/EventLuckyStore.h"
#include "UI/EventOperations/EventSevenDayGift.h"
#include "UI/EventShop/EventPageMonthCard.h"
#include "UI/EventShop/EventPagePacks.h"
#include "UI/EventShop/EventPageWeeklyPass.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/GoodsShelf.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/MainUI/BuyWorkerTime.h"
#include "UI/Store/CBuyPackageTypeCell.h"
#include "UI/Store/CDragonShopUIAll.h"
#include "UI/Store/CGiftBuySuccess.h"
#include "UI/Store/CGiftPackCastleUI.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/CGiftPackPopUI.h"
#include "UI/Store/CGiftPackUIPage.h"
#include "UI/Store/CVipUI.h"

namespace {
// The gift shop with the sample's packs, whose prices the store has told.
class GiftShop : public ScreenTest {
protected:
    GiftShop()
    {
        useSample(kEnglish);
        CBuildingDataManager::singleton();
        packs();
        std::string prices;
        for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
            prices += std::to_string(pack.smallGifts[0].productId) + ";4.99;EUR/";
        CProductManager::singleton().onProductLst(prices);
        server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = kCastle, .level = 12}}});
        server.push(CMSG_GIFTPACK_INFO{.categories = CPackageShopConfig::singleton().getAllConfig()});
        run();
        java().takeCalls();
    }
    static CGiftPackManager& packs()
    {
        return CGiftPackManager::singleton();
    }                                   // not before the sample is there
    Ref<EventPageWeeklyPass> openPass() // one that has just begun
    {
        constexpr int kPage = 36;
        LogicWeeklyPass::singleton();
        const auto now = uint64_t(server.now());
        server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{.actions = {{1, now - 10, now + 3600}}});
        run();
        auto page = makeCell<EventPageWeeklyPass>(kPage);
        if (page) UIManager::singleton().getMainLayer()->addChild(page);
        return page;
    }
};
} // namespace

TEST_F(GiftShop, TheArrowGoesRoundAndWhatIsSeenIsBought)
{
    auto* shop =
        showUniqueDialog<CGiftPackPopPageViewUI>({.packIds = {301, 304}, .first = 304, .showAll = true});
    ASSERT_TRUE(shop);
    Probe ui(shop);
    ui.click("m_pButtonRight"); // beyond the last pack is the first one
    run(1);
    auto* pages = shop->ui.find(Name<PageView>("m_pPageViewImage"));
    ASSERT_TRUE(pages);
    auto* shown = dynamic_cast<CGiftPackDetailPage*>(
        pages->getPage(size_t(pages->getCurrentPage()))->getChildren()[0].get());
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->getPack(), 301);
    Probe(shown).click("m_pButtonCost");
    const auto calls = java().takeCalls();
    ASSERT_EQ(calls.size(), 1u);
    EXPECT_FALSE(packs().getFirstGiftPack(301)); // it is being bought
    EXPECT_TRUE(packs().getFirstGiftPack(304));
}

TEST_F(GiftShop, APackAmongGoodsSaysWhatItBringsTheShopSellsItAtOnce)
{
    auto all = CPackageShopConfig::singleton().getAllConfig();
    std::ranges::find(all, 303, &GiftPackCategoryConfig::packTypeId)->smallGifts[0].giftState = 1;
    server.push(CMSG_GIFTPACK_INFO{.categories = all});
    run();
    const auto show = [this](const auto& cell, int pack) {
        UIManager::singleton().getMainLayer()->addChild(cell);
        cell->show(pack);
        run();
        return Probe(cell.get());
    };
    Probe sold = show(makeCell<CGiftShopPackageCell>(), 303);
    EXPECT_EQ(sold.text("m_pTextGold"), "2,500 gold");
    EXPECT_EQ(sold.text("m_pTextGiftGold"), "and 750 as a present");
    EXPECT_TRUE(sold.visible("m_pImageRestrict"));
    sold.click("m_pButtonCost");
    EXPECT_EQ(java().takeCalls().size(), 1u);
    EXPECT_FALSE(CGiftPackPopUI::_getDialog());

    Probe help = show(makeCell<CBuyPackageTypeCell>(), 301);
    EXPECT_EQ(help.text("m_pTextNote"), "50,000 food and 50,000 wood. Gold on top.");
    help.click("m_pButtonCost");
    EXPECT_TRUE(java().takeCalls().empty());
    EXPECT_TRUE(CGiftPackPopUI::_getDialog());
}

// A pack may hold several small gifts, each with a price of its own.
TEST_F(GiftShop, WhatIsShownIsBought)
{
    LogicLuckyStore::singleton(), season(), DragonShopManager::singleton(); // they listen
    auto all = CPackageShopConfig::singleton().getAllConfig();
    const auto find = [&](int type) {
        return std::ranges::find(all, type, &GiftPackCategoryConfig::packTypeId);
    };
    const auto merge = [&](int into, int from) {
        for (const auto& gift : std::exchange(find(from)->smallGifts, {}))
            find(into)->smallGifts.push_back(gift);
    };
    merge(381, 382);                                 // both packs of a season
    merge(303, 302);                                 // a cheaper one beside the camel's
    merge(341, 301);                                 // another one beside that of a pass
    find(341)->smallGifts.front().baseGold = 99'999; // so it is the last
    server.push(CMSG_GIFTPACK_INFO{.categories = all});
    server.push(CMSG_SYNC_CHAMPIONSHIP_CONFIG{
        .beginTime = uint64_t(server.now() - 1000),
        .endTime = uint64_t(server.now() + 1000),
        .seasonDuration = 2000});
    run();
    CProductManager::singleton().onProductLst(
        "3711;1.99;EUR/3712;3.99;EUR/3811;4.99;EUR/3821;9.99;EUR/3411;0.99;EUR/3021;1.49;EUR/3031;2.99;EUR/");

    const auto show = [this](const auto& cell) {
        UIManager::singleton().getMainLayer()->addChild(cell);
        run();
        return Probe(cell.get());
    };
    const auto scratch = [&](int luck) {
        server.push(CMSG_SYNC_LUCKY_SHOP_INFO{
            .resetTime = server.now() + 1000,
            .luckyValue = luck,
            .itemsId = 1,
            .stateFlags = 1,
            .identifier = 1});
        run();
        return show(makeCell<EventLuckyStore>());
    };
    const auto askCamel = [&] {
        server.push(CMSG_SYS_CAMEL_SHOP_INFO{
            .shops = {{1, {{.shopId = 3031, .goodsKind = DragonShopManager::kPack}}}}});
        run();
        Probe camel(showUniqueDialog<CDragonShopUIAll>());
        Probe(camel.cells<GoodsCell>("m_pPanelShop").at(0)).click("m_pButtonBuy");
        return Probe(Probe(CGiftPackPopUI::_getDialog()).cells("m_pPanelContent").at(0));
    };
    const struct {
        const char* name;
        std::function<Probe()> open;
        const char* price;
        int product;
    } cases[] = {
        {"a scratch card with much luck", [&] { return scratch(5); }, "EUR 1.99", 3711},
        {"with little", [&] { return scratch(1); }, "EUR 3.99", 3712},
        {"the small pack of a season", [&] { return show(makeCell<ChampionshipPackageCell>(3811)); },
         "EUR 4.99", 3811},
        {"the large one", [&] { return show(makeCell<ChampionshipPackageCell>(3821)); }, "EUR 9.99", 3821},
        {"a pass",
         [] { return Probe(showUniqueDialog<EventPageWeeklyPassRewardPreviewUI>({.pass = 1, .way = 0})); },
         "EUR 0.99", 3411},
        {"the camel's", askCamel, "EUR 2.99", 3031},
    };
    for (const auto& c : cases) {
        Probe ui = c.open();
        java().takeCalls();
        EXPECT_EQ(ui.text("m_pTextAf"), c.price) << c.name;
        ui.click("m_pButtonCost");
        const auto calls = java().takeCalls();
        ASSERT_EQ(calls.size(), 1u) << c.name;
        EXPECT_EQ(calls[0].arguments.at(0), JavaValue(int64_t(c.product))) << c.name;
    }
    EXPECT_FALSE(EventPageWeeklyPassRewardPreviewUI::_getDialog()) << "it has no more to ask";
}

TEST_F(GiftShop, TheCamelSaysFromWhichCastleOnAPackIsSold)
{
    DragonShopManager::singleton();
    server.push(CMSG_GIFTPACK_INFO{}); // not yet to him
    server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = kCastle, .level = 1}}});
    server.push(
        CMSG_SYS_CAMEL_SHOP_INFO{.shops = {{1, {{.shopId = 3011, .goodsKind = DragonShopManager::kPack}}}}});
    run();
    Probe pack(Probe(showUniqueDialog<CDragonShopUIAll>()).cells<GoodsCell>("m_pPanelShop").at(0));
    EXPECT_EQ(pack.text("m_pTextLock"), "Castle 2");
    EXPECT_FALSE(pack.visible("m_pPanelBought"));
}

TEST_F(GiftShop, TheCamelShowsAPackByItsItemWhichOpensIt)
{
    constexpr int kWheat = 10321;
    DragonShopManager::singleton();
    server.push(
        CMSG_SYS_CAMEL_SHOP_INFO{.shops = {{1, {{.shopId = 3011, .goodsKind = DragonShopManager::kPack}}}}});
    run();
    Probe pack(Probe(showUniqueDialog<CDragonShopUIAll>()).cells<GoodsCell>("m_pPanelShop").at(0));
    EXPECT_FALSE(pack.visible("m_pTextCount"));
    auto* item = pack.cells<ItemCellUI>("m_pImageItem").at(0);
    EXPECT_EQ(item->getItemID(), kWheat);
    Probe(item).click("m_pLayerBaglistback");
    EXPECT_TRUE(CGiftPackPopUI::_getDialog());
}

TEST_F(GiftShop, OtherGoodsAreOnlyCalledFreeWhileThereAreSome)
{
    DragonShopManager::singleton();
    const int most = CGlobalConfig::singleton().CamelShop.RefreshMaxTimes;
    for (const int asked : {0, most}) {
        server.push(CMSG_SYS_CAMEL_SHOP_INFO{.refreshCount = asked});
        run();
        Probe page(Probe(showUniqueDialog<CDragonShopUIAll>()).cells("m_pPanelShop").at(0));
        const char* text = asked < most ? "dragon_shop_free" : "dragon_shop_tomorrow";
        EXPECT_EQ(page.text("m_pTextButtonFree"), tr(text));
        EXPECT_FALSE(page.visible("m_pTextRefreshCost"));
    }
}

TEST_F(GiftShop, TheCamelTellsAllAboutItsGoodsBeforeTheyAreBought)
{
    constexpr int kStatue = 19; // an entry of the shops' table
    DragonShopManager::singleton();
    GetMainPlayer()->setValue(kAttrGold, 1000);
    server.push(CMSG_SYS_CAMEL_SHOP_INFO{.shops = {{1, {{.shopId = kStatue}}}}});
    run();
    Probe(Probe(showUniqueDialog<CDragonShopUIAll>()).cells<GoodsCell>("m_pPanelShop").at(0))
        .click("m_pButtonBuy");
    Probe box(CUIDialogManager::getUIByName("messagebox_ok"));
    const std::string question = box.text("m_pTextshuoming");
    EXPECT_NE(question.find("It stays for 7"), question.npos) << question;
    server.sent();
    box.click("m_pButtonConfirm");
    EXPECT_EQ(server.sent(), "CMSG_CAMEL_SHOP_BUY_REQUEST 1 0 0");
}

TEST_F(GiftShop, WhatTheCamelTakesAwayIsSoldNoMore)
{
    const CMSG_SYS_CAMEL_SHOP_INFO goods{.shops = {{1, {{.shopId = 19}}}}};
    DragonShopManager::singleton();
    server.push(goods);
    run();
    Probe page(Probe(showUniqueDialog<CDragonShopUIAll>()).cells("m_pPanelShop").at(0));
    const auto isSold = [] {
        auto* good = Probe(CDragonShopUIAll::_getDialog()).cells<GoodsCell>("m_pPanelShop").at(0);
        return good->ui.find(Name<Widget>("m_pButtonBuy"))->isEnabled();
    };
    EXPECT_TRUE(isSold());
    page.click("m_pButtonRefresh");
    EXPECT_FALSE(isSold());
    server.push(goods);
    run();
    EXPECT_TRUE(isSold());
}

TEST_F(GiftShop, APackThatIsBeingBoughtStaysInItsPlaceAndFillsIt)
{
    setDevice(768, 1024);
    constexpr int kOneOfSeveral = 301, kOnlyOneOfItsPage = 304;
    for (const int pack : {kOneOfSeveral, kOnlyOneOfItsPage}) {
        auto* shop = showUniqueDialog<CGiftPackNewUI>({.pack = pack});
        run(1);
        const auto shown = [&] {
            auto* pages = dynamic_cast<PageView*>(shop->findByName("m_pPageViewImage"));
            const auto& page = pages->getPage(size_t(pages->getCurrentPage()));
            // the shop makes it before it knows its room
            EXPECT_EQ(page->getChildren()[0]->getContentSize(), pages->getContentSize());
            return dynamic_cast<CGiftPackDetailPage*>(page->getChildren()[0].get());
        };
        Probe(shown()).click("m_pButtonCost");
        run(1);
        ASSERT_EQ(shown()->getPack(), pack); // no other one under the finger
        shop->closeDirectly();
        shop = showUniqueDialog<CGiftPackNewUI>({.pack = pack}); // he looks whether it has come
        run(1);
        ASSERT_EQ(shown()->getPack(), pack);
        EXPECT_EQ(Probe(shown()).text("m_pTextNoprice"), "On its way");
        shop->closeDirectly();
    }
}

TEST_F(GiftShop, InAListNoOtherPackComesUnderTheFinger)
{
    CGiftPackConfig::singleton().rows[304].Page.push_back(CGiftPackManager::kWelfarePacks);
    const auto page = makeCell<GiftPackPageWelfare>();
    UIManager::singleton().getMainLayer()->addChild(page);
    const auto shown = [&] { return Probe(page.get()).cells<CGiftShopPackageCell>("m_pListViewWelfare"); };
    ASSERT_EQ(shown().size(), 2u);
    Probe(shown()[0]).click("m_pButtonCost");
    run(1);
    ASSERT_EQ(shown().size(), 2u);
    EXPECT_EQ(Probe(shown()[0]).text("m_pTextNoprice"), "On its way");

    constexpr int kFoodCard = 314;
    const auto card = makeCell<CBuyPackageWeekCardCell>();
    UIManager::singleton().getMainLayer()->addChild(card);
    packs().buySmallGiftPack(kFoodCard, packs().getFirstGiftPack(kFoodCard)->smallGiftId);
    card->show(kFoodCard);
    EXPECT_EQ(Probe(card.get()).text("m_pTextNoprice"), "On its way");

    const auto subscription = makeCell<EventPageSubscription>();
    UIManager::singleton().getMainLayer()->addChild(subscription);
    Probe(subscription.get()).click("m_pButtonCost");
    run(1);
    EXPECT_EQ(Probe(subscription.get()).text("m_pTextNoprice"), "On its way");
}

TEST_F(GiftShop, APackWithAPageOfItsOwnTellsAllThatComesAtOnce)
{
    ScreenOpeners::singleton();
    std::map<int, int64_t> told;
    listen(RewardEffect::singleton().shown, [&](const RewardInfo& reward, Node&) {
        told[reward.id] += reward.count;
    });
    const std::pair<int, std::map<int, int64_t>> cases[] = {
        {353, {{kAttrGold, 2000}}},            // the castle's fund
        {321, {{kAttrGold, 600}, {10001, 5}}}, // seven gifts
        {322, {{kAttrGold, 600}, {10002, 5}}}, // and seven more
        {341, {{kAttrGold, 300}}}};            // a column of the weekly pass
    for (const auto& [pack, goods] : cases) {
        told.clear();
        server.push(CMSG_CHARGE_INFO{
            .packTypeId = pack, .smallGift = CPackageShopConfig::singleton().getInfo(pack)->smallGifts[0]});
        run(3);
        EXPECT_EQ(told, goods) << pack;
    }
}

TEST_F(GiftShop, WhatComesUnderTheFingerIsNotBoughtUnread)
{
    const auto isBoughtByTap = [](int pack) {
        auto* page = Probe(CGiftPackPopUI::_getDialog()).cells("m_pPanelContent").at(0);
        const Widget& button = *page->ui.find(Name<Widget>("m_pButtonCost"));
        const Size size = button.getContentSize();
        Touch touch(0, button.toWorldSpace({size.w / 2, size.h / 2}));
        EventDispatcher::singleton().touchBegan(touch);
        EventDispatcher::singleton().touchEnded(touch);
        return packs().isInBuying(pack);
    };
    CGiftPackPopUI::open({301});
    run(0.4);
    EXPECT_FALSE(isBoughtByTap(301)) << "his tap before was elsewhere";
    run(1);
    EXPECT_TRUE(isBoughtByTap(301));
    CGiftPackPopUI::open({304});
    run(0.6);
    EXPECT_FALSE(isBoughtByTap(304)) << "he taps on and on";
    run(2);
    EXPECT_TRUE(isBoughtByTap(304));
}

TEST_F(GiftShop, SellsTheSevenGiftsThatTheEventHubPaysOut)
{
    LogicSevenDayGift::singleton();
    Probe shop(showUniqueDialog<CGiftPackNewUI>({.page = LogicSevenDayGift::kPage}));
    run(1);
    const auto pages = shop.cells<EventSevenDayGift>("m_pPanelContent");
    ASSERT_EQ(pages.size(), 1u);
    EXPECT_TRUE(Probe(pages[0]).visible("m_pButtonCost"));
}

TEST_F(GiftShop, TheWindowOfAnOfferGoesWithIt)
{
    constexpr int kOffer = 308, kLastsSec = 7200;
    server.push(CMSG_ADD_TRIGGER_GIFT_INFO{.trigger = {.triggerId = 1, .triggerTime = server.now()}});
    run();
    showUniqueDialog<CGiftPackPopUI>({kOffer});
    showUniqueDialog<CGiftPackTriggerUI>(kOffer);
    run(kLastsSec - 2);
    EXPECT_TRUE(CGiftPackPopUI::_getDialog() && CGiftPackTriggerUI::_getDialog());
    run(3);
    EXPECT_FALSE(CGiftPackPopUI::_getDialog());
    EXPECT_FALSE(CGiftPackTriggerUI::_getDialog());
}

TEST_F(GiftShop, APackThatIsNotSoldSaysSo)
{
    server.push(CMSG_GIFTPACK_INFO{});
    run();
    Probe(showUniqueDialog<BuyWorkerTime>()).click("m_pBtnBuy");
    EXPECT_FALSE(CGiftPackPopUI::_getDialog());
    ASSERT_TRUE(CSystemTip::_getDialog());
    EXPECT_EQ(Probe(CSystemTip::_getDialog()).text("m_pTextIntermediate"), tr("pack_not_sold"));
}

TEST_F(GiftShop, CastlePacksThatAreAheadNameTheirCastle)
{
    server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = kCastle, .level = 3}}});
    run();
    Probe shop(showUniqueDialog<CGiftPackCastleUI>(0));
    EXPECT_EQ(shop.text("m_pTextEmpty"), tr("castle_packs_from", 8));
}

TEST_F(ScreenTest, ThePackThatGreetsThePlayerWaitsForItsPrice)
{
    enterSample();
    ScreenOpeners::singleton();
    CGameLogic::singleton().analyzeServerConfig(
        "<root><Update><giftpackFlag>1</giftpackFlag></Update></root>");
    CGameLoad::singleton().cityDue();
    CGameLoad::singleton().mainUIDue();
    CGameLogic::singleton().SetGameState(E_Game_State::InGame);
    auto& windows = CPopWindowManager::singleton();
    EXPECT_TRUE(windows.isQueued(kPopGiftPack));
    while (windows.isQueued(kPopGiftPack))
        windows.openNextWindow();
    UIManager::singleton().closeAllAutoCloseDialog();
    run(3);
    EXPECT_FALSE(CGiftPackPopUI::_getDialog());
    CProductManager::singleton().onProductLst("3011;0.99;EUR/");
    run(3);
    EXPECT_TRUE(CGiftPackPopUI::_getDialog());
}

TEST_F(GiftShop, ABuilderWhoIsBoughtForGoodIsNotOfferedForGold)
{
    showUniqueDialog<BuyWorkerTime>();
    for (const int pack : {301, CGlobalConfig::singleton().PermanentBuildPackage.ID}) {
        EXPECT_TRUE(BuyWorkerTime::_getDialog());
        server.push(CMSG_CHARGE_INFO{.packTypeId = pack});
        run(1);
    }
    EXPECT_FALSE(BuyWorkerTime::_getDialog());
}

TEST_F(GiftShop, EachPurchaseIsThankedForHoweverThePlayerGoesOn)
{
    for (const int pack : {301, 304, 302})
        showUniqueDialog<CGiftBuySuccess>({.packTypeId = pack, .smallGift = {.baseGold = 500}});
    auto* thanks = CGiftBuySuccess::_getDialog();
    ASSERT_TRUE(thanks);
    Probe ui(thanks);
    std::vector<std::string> names{ui.text("m_pTextName")};
    for (const char* way : {"touchclose", "m_pButtonCost"}) {
        ui.click(way);
        run();
        names.push_back(ui.text("m_pTextName"));
    }
    EXPECT_EQ(names, (std::vector{tr("w_pack_301"), tr("w_pack_304"), tr("w_pack_302")}));
    thanks->onKeyBackImplement();
    EXPECT_FALSE(CGiftBuySuccess::_getDialog());
}

TEST_F(GiftShop, APackThatHasBeenSeenLeavesNoDot)
{
    const auto shelf = packs().getMallPackageByPageType(CGiftPackManager::kMallPage);
    const int before = EventOperationsManager::singleton().getTipNum(CGiftPackManager::kMallPage);
    EXPECT_EQ(before, int(shelf.size()));
    // the free one keeps its dot until it is taken
    auto* shop = showUniqueDialog<CGiftPackNewUI>({.pack = 301});
    run(1);
    EXPECT_LT(EventOperationsManager::singleton().getTipNum(CGiftPackManager::kMallPage), before);
    shop->closeDirectly();
}

TEST_F(GiftShop, AVipLevelTellsTheWholeFreeBuildingTime)
{
    constexpr int kTwoMinutes = 11001;
    const auto line = makeCell<CVipBuff>();
    line->show(kTwoMinutes, 0);
    EXPECT_EQ(Probe(line.get()).text("TextNum_One"), "3 min"); // everybody has one
}

TEST_F(GiftShop, TheVipPageShowsTheNextLevelFirst)
{
    for (const auto& [level, shown] : {std::pair(3, 4), std::pair(6, 6)}) {
        GetMainPlayer()->setValue(kAttrVipLevel, level);
        auto* screen = showUniqueDialog<CVipUI>();
        auto* pages = screen->ui.find(Name<PageView>("m_pPageView"));
        EXPECT_EQ(pages->getCurrentPage() + 1, shown);
        EXPECT_EQ(Probe(screen).visible("m_pBtnVipBuy"), level < 6);
        screen->closeDirectly();
    }
}

TEST_F(GiftShop, TheVipPageStaysUntilTheLevelIsAnother)
{
    GetMainPlayer()->setValue(kAttrVipLevel, 3);
    auto* screen = showUniqueDialog<CVipUI>();
    auto* pages = screen->ui.find(Name<PageView>("m_pPageView"));
    pages->jumpToPage(0);
    IUserListener& listener = *screen;
    listener.onMainPlayerAttrChange(kAttrAll); // after a lost connection
    EXPECT_EQ(pages->getCurrentPage(), 0);
    GetMainPlayer()->setValue(kAttrVipLevel, 4);
    listener.onMainPlayerAttrChange(kAttrAll);
    EXPECT_EQ(pages->getCurrentPage() + 1, 5);
    screen->closeDirectly();
}

TEST_F(GiftShop, TheVipPageCountsTheDayThatBeginsMeanwhile)
{
    auto* screen = showUniqueDialog<CVipUI>();
    const std::string before = Probe(screen).text("m_pTextVip_Explanation");
    server.push(CMSG_VIP_LOGIN_INFO{.showDailyVip = true, .vipValue1 = 47});
    run();
    EXPECT_EQ(before.find("47"), std::string::npos);
    EXPECT_NE(Probe(screen).text("m_pTextVip_Explanation").find("47"), std::string::npos);
    screen->closeDirectly();
}

TEST_F(GiftShop, WithoutGiftsForVipsTheirBonusesHaveAllTheRoom)
{
    constexpr int kClientVersion = 15;
    float heights[2];
    for (const int isOff : {0, 1}) {
        CGlobalConfig::singleton().vipgift.show = !isOff;
        GetMainPlayer()->setExtraAttr(kClientVersion, 3000000);
        auto* screen = showUniqueDialog<CVipUI>();
        auto* pages = screen->ui.find(Name<PageView>("m_pPageView"));
        EXPECT_EQ(Probe(screen).visible("m_pPanelGift"), !isOff);
        heights[isOff] = pages->getContentSize().h;
        EXPECT_EQ(pages->getPage(0)->getContentSize().h, heights[isOff]);
        screen->closeDirectly();
    }
    EXPECT_GT(heights[1], heights[0] + 200);
}

TEST_F(GiftShop, AVipLevelThatComesWithTheLoginWaitsForItsTurn)
{
    ScreenOpeners::singleton();
    GetMainPlayer()->setValue(kAttrVipLevel, 3);
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrVipLevel, .value = 4});
    run();
    EXPECT_FALSE(VipLevelUpUI::_getDialog());
    CPopWindowManager::singleton().openNextWindow();
    ASSERT_TRUE(VipLevelUpUI::_getDialog());
    VipLevelUpUI::_getDialog()->closeDirectly();
}

TEST_F(GiftShop, VipLevelsThatADaysPointsBringAreToldTogether)
{
    ScreenOpeners::singleton();
    GetMainPlayer()->setValue(kAttrVipLevel, 2);
    GetMainPlayer()->setValue(kAttrVipPoints, 10);
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrVipLevel, .value = 4});
    server.push(CMSG_VIP_LOGIN_INFO{.showDailyVip = true, .vipValue1 = 5, .vipValue2 = 50});
    run();
    CPopWindowManager::singleton().openNextWindow();
    ASSERT_TRUE(VipLoginUI::_getDialog());
    VipLoginUI::_getDialog()->closeDirectly();
    CPopWindowManager::singleton().openNextWindow();
    ASSERT_TRUE(VipLevelUpUI::_getDialog());
    EXPECT_EQ(
        Probe(VipLevelUpUI::_getDialog()).text("m_pTxtVipFrom"), tr("vip_level_up_level_num_orginal", 2));
    VipLevelUpUI::_getDialog()->closeDirectly();
}

TEST_F(GiftShop, AVipLevelThatADayBringsMeanwhileIsToldOnce)
{
    ScreenOpeners::singleton();
    GetMainPlayer()->setValue(kAttrVipLevel, 3);
    GetMainPlayer()->setValue(kAttrVipPoints, 10);
    CGameLogic::singleton().SetGameState(E_Game_State::InGame);
    memoryFiles()["ui/map_bg_new.csb"] = "panel - 0 0 768 1366\n"; // his city's
    showUniqueDialog<NewCityMapUI>();
    CPopWindowManager::singleton().onComplete();
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrVipLevel, .value = 4});
    server.push(CMSG_VIP_LOGIN_INFO{.showDailyVip = true, .vipValue1 = 5, .vipValue2 = 50});
    run(1);
    ASSERT_TRUE(VipLevelUpUI::_getDialog());
    VipLevelUpUI::_getDialog()->closeDirectly();
    run(4);
    ASSERT_TRUE(VipLoginUI::_getDialog()) << "the day's points are told, too";
    VipLoginUI::_getDialog()->closeDirectly();
    CPopWindowManager::singleton().openNextWindow();
    run(1);
    EXPECT_FALSE(VipLevelUpUI::_getDialog());
}

TEST_F(GiftShop, NobodyGivesThePassMoreThanItsHighestLevelTakes)
{
    constexpr int kPage = 36, kBell = 10705;
    LogicWeeklyPass::singleton(), ItemManager::singleton(); // they listen from now on
    const auto now = uint64_t(server.now());
    server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{.actions = {{1, now - 10, now + 3600}}});
    server.push(CMSG_ITEM_INFO{.items = {{kBell, 100}}});
    run();
    const auto page = makeCell<EventPageWeeklyPass>(kPage);
    auto* give = page ? page->ui.find(Name<Widget>("m_pBtnUse")) : nullptr;
    ASSERT_TRUE(give);
    for (const auto& [level, exp, most] : {std::tuple(4, 18, "7"), {3, 18, "27"}, {0, 0, "75"}}) {
        server.push(CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN{.actionId = 1, .level = level, .exp = exp});
        run();
        for (const TouchKind touch : {TouchKind::Began, TouchKind::Ended})
            give->getTouchFunction()(*give, touch);
        ASSERT_TRUE(UsedItemInBatches::_getDialog());
        EXPECT_EQ(Probe(UsedItemInBatches::_getDialog()).text("m_pTextItemcount"), most);
        UsedItemInBatches::_getDialog()->closeDirectly();
    }
}

TEST_F(GiftShop, WhoCanGiveThePassNothingIsToldWhy)
{
    constexpr int kHighest = 5;
    ItemManager::singleton();
    const auto page = openPass();
    ASSERT_TRUE(page);
    auto* give = page->ui.find(Name<Widget>("m_pBtnUse"));
    const Node* source = page->ui.find(Name<>("m_pBtnSource"));
    const size_t before = source->getChildren().size();
    const auto tapAt = [&](int level) {
        server.push(CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN{.actionId = 1, .level = level});
        run();
        for (int tap = 0; tap < 2; ++tap)
            for (const TouchKind touch : {TouchKind::Began, TouchKind::Ended})
                give->getTouchFunction()(*give, touch);
    };
    tapAt(1);
    EXPECT_EQ(source->getChildren().size(), before + 1) << "one hand points at where the bells are";
    run(3);
    EXPECT_EQ(source->getChildren().size(), before);
    tapAt(kHighest);
    ASSERT_TRUE(CSystemTip::_getDialog());
    EXPECT_EQ(Probe(CSystemTip::_getDialog()).text("m_pTextIntermediate"), tr("weekly_pass_lv_max_tips"));
}

TEST_F(GiftShop, EachLockedGearOfAPassHasItsButton)
{
    const auto page = openPass();
    ASSERT_TRUE(page);
    Probe pass(page.get());
    constexpr int kGold = 1, kPack = 2;
    for (const int open : {0, kGold, kPack, kGold | kPack}) {
        server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_GIFT_ID{.actionId = 1, .unlockFlags = open});
        run();
        EXPECT_EQ(pass.visible("m_pBtnGoldUnlock1"), !(open & kGold)) << open;
        EXPECT_EQ(pass.visible("m_pBtnMoneyUnlock1"), !(open & kPack)) << open;
        EXPECT_EQ(pass.visible("m_pBtnTakeAll"), open == (kGold | kPack)) << open;
        EXPECT_FALSE(Probe(pass.cells<EventPageWeeklyPassRewardCell>("m_pLayoutPreview").at(0))
                         .visible("m_pPanelLock3"))
            << "there each item tells what it is";
    }
}

TEST_F(GiftShop, ABoxSaysWhatFillsIt)
{
    GroupBuyPrivilegeManager::singleton();
    server.push(CMSG_SYNC_GROUP_GIFT_ACTION_INFO{
        .beginTime = server.now() - 10, .endTime = server.now() + 3600, .serverBuyTimes = 99});
    run();
    const auto page = makeCell<EventPageGroupBuyPrivilege>();
    ASSERT_TRUE(page);
    UIManager::singleton().getMainLayer()->addChild(page);
    Probe(Probe(page.get()).cells<ActivityLoadingBarBoxCell>("m_pPanelBoxContainer").at(0)).click("Image_6");
    EXPECT_EQ(
        Probe(ActivityMarkBoxPreviewUI::_getDialog()).text("m_pTextProgress"),
        "1 pack to go: you have 99 of 100");
}

TEST_F(GiftShop, TheGearsOfAPassOpenOneAfterTheOther)
{
    const auto page = openPass();
    ASSERT_TRUE(page);
    const auto tapLock = [&](const char* lock) { // whether it is offered
        Probe(Probe(page.get()).cells<EventPageWeeklyPassRewardCell>("m_pListView").at(0)).click(lock);
        auto* offer = EventPageWeeklyPassRewardPreviewUI::_getDialog();
        if (offer) offer->closeDirectly();
        return offer != nullptr;
    };
    EXPECT_FALSE(tapLock("m_pPanelLock3"));
    ASSERT_TRUE(CSystemTip::_getDialog());
    EXPECT_EQ(
        Probe(CSystemTip::_getDialog()).text("m_pTextIntermediate"),
        tr("weekly_pass_text_unlock_tips", tr("pass_gold")));
    EXPECT_TRUE(tapLock("m_pPanelLock2"));
    server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_GIFT_ID{.actionId = 1, .unlockFlags = 1});
    run();
    EXPECT_TRUE(tapLock("m_pPanelLock3"));
    EXPECT_EQ(Probe(page.get()).text("m_pTextUnLock2"), tr("pass_open", tr("pass_money")));
}

TEST_F(GiftShop, ACardThatRunsDoesNotEndWithItsSale)
{
    constexpr int kCard = 311;
    const auto page = makeCell<EventPageMonthGift>();
    ASSERT_TRUE(page);
    UIManager::singleton().getMainLayer()->addChild(page);
    Probe card(page.get());
    EXPECT_TRUE(card.visible("m_pPanelTime"));
    server.push(
        CMSG_MONTH_CARD_INFO{.cards = {{.cardId = kCard, .endTime = server.now() + 30 * int64_t(86'400)}}});
    run(1);
    EXPECT_TRUE(card.visible("m_pTextDays"));
    EXPECT_FALSE(card.visible("m_pPanelTime"));
    buyMonthCard(kCard);
    EXPECT_TRUE(CSystemTip::_getDialog()) << "it runs for long yet";
}

TEST_F(GiftShop, BelowThePassStandsWhatComesNext)
{
    constexpr int kPage = 36;
    memoryFiles()[Weekly_pass_rewardXml::file] =
        R"(<r><P ID="1"><L Level="1"/><L Level="2" Preview="1"/><L Level="3"/></P></r>)";
    LogicWeeklyPass::singleton(); // it listens from now on
    const auto now = uint64_t(server.now());
    server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{.actions = {{1, now - 10, now + 3600}}});
    run();
    const auto page = makeCell<EventPageWeeklyPass>(kPage);
    ASSERT_TRUE(page);
    const Node* list = page->ui.find(Name<>("m_pListView"));
    const float height = list->getContentSize().h;
    for (const auto& [level, next] : {std::pair(0, 2), {2, 3}, {3, 0}, {1, 2}}) {
        server.push(CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN{.actionId = 1, .level = level});
        run();
        const auto shown = Probe(page.get()).cells<EventPageWeeklyPassRewardCell>("m_pLayoutPreview");
        EXPECT_EQ(shown.empty() ? "" : Probe(shown[0]).text("m_pTxtLv"), next ? tr("pass_level", next) : "");
        EXPECT_EQ(list->getContentSize().h > height, !next) << "it has the place";
    }
}
