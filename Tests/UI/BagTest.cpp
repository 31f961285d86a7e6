#include "LocalServer/Lord/Bag.h"

#include "Config/Item.h"
#include "Engine/App/View.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/Bag/UsedItemInBatches.h"
#include "UI/Foundation/Events/GoodsShelf.h"
#include "UI/Foundation/Items/ItemSelectedUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Hero/HeroUpgreadItemUI.h"

namespace {

class BagScreen : public ScreenTest {
protected:
    BagScreen()
    {
        useSample(kEnglish);
        CBuildingDataManager::singleton();
        DragonShopManager::singleton();
        server.push(CMSG_SYS_CAMEL_SHOP_INFO{.shops = {{1, {{2}, {7}, {10}, {12}}}, {2, {{3}, {6}}}}});
    }
    void build(std::initializer_list<int16_t> kinds)
    {
        CMSG_BUILDING_INFO all;
        for (const int16_t kind : kinds)
            all.buildings.push_back({.position = kind, .kind = kind, .level = 8});
        server.push(all);
        run();
    }
};

} // namespace

TEST_F(BagScreen, TheCamelsGoodsOpenWithTheirBuilding)
{
    build({kCastle});
    Probe bag(showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kBag));
    ASSERT_TRUE(bag.visible("m_pPanelTabBtn3Lock"));
    server.sent();
    bag.click("m_pPanelTabBtn3Lock");
    bag.click("m_pPanelTabBtn3Lock"); // a second tap while it opens
    run(5);
    EXPECT_EQ(server.sent(), "CMSG_BUILDING_OPERAT_REQUEST 2 7 7 0 1 [ ]");
    server.push(
        CMSG_BUILDING_OPERAT_RETURN{.operation = 2, .building = {.position = 7, .kind = 7, .level = 1}});
    run();
    EXPECT_FALSE(bag.visible("m_pPanelTabBtn3Lock"));
    bag.click("m_pTabButton_3");
    EXPECT_TRUE(bag.visible("m_pPanelShop"));
    EXPECT_EQ(bag.cells<GoodsShelf>("m_pPanelShop").size(), 2u);
}

TEST_F(BagScreen, WhoHasOneOnlyIsAskedHowManyWhenHeBuys)
{
    constexpr int kBees = 10202;
    for (const bool isPurchase : {false, true}) {
        Probe ui(showUniqueDialog<UsedItemInBatches>(
            {.itemId = kBees, .most = [] { return 1; }, .isPurchase = isPurchase}));
        EXPECT_EQ(ui.visible("m_pLayerItemuselist"), isPurchase);
        UsedItemInBatches::_getDialog()->closeDirectly();
    }
}

TEST_F(BagScreen, NobodyUsesMoreThanIsLeft)
{
    constexpr int kBees = 10202;
    ItemManager::singleton();
    const auto hold = [&](int32_t bees) {
        server.push(CMSG_ITEM_INFO{.items = {{{kBees, bees}}}});
        run(0.2);
    };
    hold(3);
    int used = 0;
    Probe ui(showUniqueDialog<UsedItemInBatches>(
        {.itemId = kBees, .use = [&](int, int count) { used = count; }, .count = 3}));
    hold(2); // one was used by another screen
    ui.click("m_pBtnItemcheck");
    EXPECT_EQ(used, 2);
}

TEST_F(BagScreen, ASecondTapUsesNothingMore)
{
    constexpr int kBees = 10202, kShovels = 10203;
    IGameLogicListener& items = ItemManager::singleton();
    const auto hold = [&](int32_t bees) {
        server.push(CMSG_ITEM_INFO{.items = {{{kBees, bees}, {kShovels, 5}}}});
        run(0.1);
        items.onLogicUpdate(1); // the bag tells its changes now and then
    };
    hold(5);
    Probe bag(showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kBag));
    bag.cells<BagItemCell>("m_pLayerBaglist").front()->click();
    const auto details = [&] { return bag.cells<ItemSelectedUI>("m_pLayerBaglist"); };
    server.sent();
    server.delayMs = 150;
    for (int tap = 0; tap < 2; ++tap, run(0.1)) {
        ASSERT_EQ(details().size(), 1u);
        Probe(details().front()).click("m_pBtnItemuse");
    }
    EXPECT_EQ(server.sent(), "CMSG_ITEM_USE 10202 1");
    server.delayMs = 0;
    hold(0);
    run(2); // until it is seen to be used
    EXPECT_TRUE(details().empty()) << "of the next one";
}

TEST_F(BagScreen, AnItemIsSeenToTheEndOfItsUse)
{
    constexpr int kBees = 10202, kShovels = 10203;
    IGameLogicListener& items = ItemManager::singleton();
    server.push(CMSG_ITEM_INFO{.items = {{{kBees, 1}, {kShovels, 5}}}});
    run(0.1);
    Probe bag(showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kBag));
    const auto shown = [&] {
        size_t count = 0;
        for (const Widget* cell : bag.cells<BagItemCell>("m_pLayerBaglist"))
            count += cell->isVisible();
        return count;
    };
    ASSERT_EQ(shown(), 2u);
    server.push(CMSG_ITEM_ADD_SOLDIER_SUC{.itemId = kBees});
    server.push(CMSG_ITEM_INFO{.items = {{{kBees, 0}, {kShovels, 5}}}});
    run(0.1);
    items.onLogicUpdate(1);
    EXPECT_EQ(shown(), 2u);
    run(2);
    EXPECT_EQ(shown(), 1u);
}

TEST_F(BagScreen, TheChosenItemStaysThroughALostConnection)
{
    constexpr int kBees = 10202;
    IGameLogicListener& items = ItemManager::singleton();
    const auto logIn = [&](int32_t bees) {
        items.onQuickLogin();
        server.push(CMSG_ITEM_INFO{.items = {{{kBees, bees}}}});
        run(0.1);
        items.onLogicUpdate(1);
    };
    logIn(5);
    Probe bag(showUniqueDialog<CBagItemShopAllUI>(CBagItemShopAllUI::kBag));
    bag.cells<BagItemCell>("m_pLayerBaglist").front()->click();
    logIn(4);
    EXPECT_EQ(bag.cells<ItemSelectedUI>("m_pLayerBaglist").size(), 1u);
    logIn(0);
    EXPECT_TRUE(bag.visible("m_pTextTip"));
}

TEST_F(BagScreen, SoulsAreUsedAsLongAsThereIsRoom)
{
    constexpr int kSoul = 10801; // others are used by the hundred
    ItemManager::singleton();
    server.push(CMSG_ITEM_INFO{.items = {{{kSoul, 300}}}});
    run();
    Probe ui(showUniqueDialog<UsedItemInBatches>({.itemId = kSoul}));
    EXPECT_NE(ui.text("m_pTextItemcount").find("300"), std::string::npos) << ui.text("m_pTextItemcount");
}

TEST_F(BagScreen, AnotherKindOfBookIsNoWishForMore)
{
    constexpr int kBook = 10420, kTome = 10429;
    enterSample();
    auto& items = ItemConfig::singleton().rows;
    items[kTome] = items.at(kBook);
    items[kTome].Id = kTome, items[kTome].Value = 200'000;
    server.push(CMSG_ITEM_INFO{.items = {{{kBook, 60}, {kTome, 4}}}});
    run();
    auto* screen = showUniqueDialog<HeroUpgreadItemUI>(1);
    const auto books = Probe(screen).cells<HeroUpgreadItemCell>("m_pListView");
    ASSERT_EQ(books.size(), 2u);
    books[1]->click();
    TextField& count = *screen->ui.find(Name<TextField>("TextField_1"));
    count.openKeyboard();
    View::singleton().getTextInput()->insert("50");
    count.closeKeyboard();
    EXPECT_FALSE(CSystemTip::_getDialog());
    books[0]->click();
    EXPECT_FALSE(CSystemTip::_getDialog());
}

TEST_F(BagScreen, ALateAnswerLeavesTheNextBooksChosen)
{
    constexpr int kBook = 10420;
    enterSample();
    addItems(server, kBook, 5 - ItemManager::singleton().getItemCount(kBook));
    run(1);
    server.delayMs = 3000;
    auto* screen = showUniqueDialog<HeroUpgreadItemUI>(12);
    Probe(screen).click("m_pBtnOk");
    Widget& more = *screen->ui.find(Name<Widget>("m_pBtnAdd"));
    for (const TouchKind kind : {TouchKind::Began, TouchKind::Ended})
        more.getTouchFunction()(more, kind);
    run(4);
    EXPECT_EQ(ItemManager::singleton().getItemCount(kBook), 4);
    EXPECT_TRUE(screen->ui.find(Name<Widget>("m_pBtnOk"))->isEnabled());
}

TEST_F(BagScreen, ASecondTapReadsNoMoreBooks)
{
    constexpr int kBook = 10420;
    enterSample();
    server.delayMs = 150;
    for (const int books : {5, 1}) { // some are left, or none of this kind
        addItems(server, kBook, books - ItemManager::singleton().getItemCount(kBook));
        run(1);
        auto* screen = showUniqueDialog<HeroUpgreadItemUI>(12);
        run(0.5);
        const Widget& read = *screen->ui.find(Name<Widget>("m_pBtnOk"));
        const Size size = read.getContentSize();
        for (int time = 0; time < 2; ++time) {
            Touch touch(0, read.toWorldSpace({size.w / 2, size.h / 2}));
            EventDispatcher::singleton().touchBegan(touch);
            EventDispatcher::singleton().touchEnded(touch);
            run(0.1);
        }
        run(0.5);
        EXPECT_EQ(ItemManager::singleton().getItemCount(kBook), books - 1);
        EXPECT_EQ(read.isEnabled(), books > 1) << "for the next one";
        screen->closeDirectly();
    }
}
