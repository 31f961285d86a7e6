// A price that was agreed to when it brings nothing any more: the player keeps his gold and his items, and hears it.
#include "Base/DateTime.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/Activity/AnniversaryManager.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/Games/CFlipCardManager.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/DragonShopManager.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/LeagueSamples.h"
#include "UI/Bag/UsedItemInBatches.h"
#include "UI/Foundation/Events/GoodsShelf.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Lord/CRoleHeadSelect.h"
#include "UI/Lord/Equipment/LordEquipmentGemChangeUI.h"
#include "UI/Store/CBuyResourceTypeCell.h"
#include "UI/Store/CDragonShopUIAll.h"
#include "UI/Store/CIndependentShopListUI.h"
#include "UI/Store/ShopPurchase.h"

namespace {
using Act = std::function<void(double sec)>; // runs the game for so long
// A row of steps. Both tests below start with prepare, so it has to end just before the payment;
// meanwhile runs in the second test only.
struct Case {
    const char* name;
    void (*prepare)(LocalServer& server, const Act& run); // until he is asked to pay
    // Takes away what the price would have brought, between the preparation and the payment.
    void (*meanwhile)(LocalServer& server, const Act& run);
    // A plain function pointer: a lambda fits here only without captures, so what a payment needs
    // comes from the singletons or from constants.
    void (*pay)();
    const char* told = "nothing_paid"; // null: the question has closed by itself
};

CFlipCardManager& cards()
{
    return CFlipCardManager::singleton();
}
AnniversaryManager& party()
{
    return AnniversaryManager::singleton();
}

// Null when no window has this name and also when the window that has it is of another type.
CMessageBoxConfirm* question()
{
    return dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
}
// A failed ASSERT leaves this function only. The test that called it goes on, but without a click
// on null.
void agree() // to what is asked
{
    ASSERT_TRUE(question());
    Probe(question()).click("m_pButtonConfirm");
}

void endEvent(LocalServer& server, const Act& run, int event)
{
    server.obey("/event " + std::to_string(event) + " after");
    run(1);
}
// The event is a template argument because Case keeps plain function pointers, which can't carry a
// number along: end<630> and end<638> are two functions.
template <int event>
void end(LocalServer& server, const Act& run)
{
    endEvent(server, run, event);
}
void beginDay(LocalServer& server, const Act& run)
{
    server.obey("/midnight");
    run(20);
}
void leaveLeague(LocalServer&, const Act& run)
{
    leagues().doExit();
    run(1);
}

// Accepts and abandons one task after the other until no free one is left, so that the next has to
// be bought. The event has to run and the list has to be there before the first task can be read,
// and the front of the list is read anew in each round.
void takeAllTasks(LocalServer& server, const Act& run)
{
    server.obey("/event 630 now");
    run(1);
    mobilization().requestMobilizationActionTaskInfo();
    run(1);
    while (mobilization().getMobilizationTaskLeftTimes()) {
        const int task = mobilization().getTasks().front().taskId;
        mobilization().requestAcceptMobilizationTask(task);
        run(1);
        mobilization().requestAbandonMobilizationTask(task);
        run(1);
    }
}
void buyTask()
{
    mobilization().requestBuyMobilizationTaskTimes();
}

// Draws boards until the next one has a price in gold. The run stands in the head of the loop, so
// the price is read after each request has had a second for its answer.
void dealUntilPaid(LocalServer& server, const Act& run)
{
    addItems(server, cards().getUseItemAndNum().id, 100);
    cards().requestBoard();
    for (run(1); !cards().getReflashGoldNum(); run(1))
        cards().requestNewBoard();
}
// Turns the cards from 0 to kCards - 1, one a second, so that nothing on the board is left to turn
// when he pays for new ones.
void turnAll(LocalServer&, const Act& run)
{
    for (int card = 0; card < CFlipCardManager::kCards; ++card, run(1))
        cards().requestTurn(card);
}

// Gives 20 at a time until the pictures are complete, then goes on to the next day. The row that
// uses this still has gifts to give afterwards, up to getUsefulGifts().
void finishPictures(LocalServer& server, const Act& run)
{
    addItems(server, party().getDonateItemID(), 500);
    for (run(1); !party().isCompleted(); run(1))
        party().requestDonate(20);
    beginDay(server, run);
}

// Stops while the question is still open: the payment of this row is the answer to it, given by
// agree.
void askForExperience(LocalServer&, const Act& run)
{
    constexpr int kSmallBook = 3101;
    buyShopItem({.good = kSmallBook, .isUsedAtOnce = true});
    run(1);
    ASSERT_TRUE(UsedItemInBatches::_getDialog());
    Probe(UsedItemInBatches::_getDialog()).click("m_pBtnItemcheck");
    run(1);
}

void askForOtherGoods(LocalServer&, const Act& run)
{
    auto& camel = DragonShopManager::singleton();
    // The cost is looked at before the first request, so nothing is drawn if a refresh already
    // costs something. With a cost the button below asks first, and that question is what the row
    // needs.
    for (; !camel.getRefreshCost(); run(1))
        camel.requestRefreshShop();
    const auto pages = Probe(showUniqueDialog<CDragonShopUIAll>()).cells<CDragonShopPage>("m_pPanelShop");
    ASSERT_EQ(pages.size(), 1u);
    Probe(pages[0]).click("m_pButtonRefresh");
    run(1);
}

constexpr int kBanner = 10704;
// Without a fifth value a row expects the tip "nothing_paid". The round that is over has a tip of
// its own, and the last two rows have null, as there the open question has to vanish before he can
// agree.
const Case kCases[] = {
    {"ATaskWhenANewDayHasSome", takeAllTasks, beginDay, buyTask},
    {"ATaskOfALeagueThatHeHasLeft", takeAllTasks, leaveLeague, buyTask},
    {"ATaskOfARoundThatIsOver", takeAllTasks, end<630>, buyTask, "msg_event_league_accept_failure_2"},
    {"CardsAfterTheirEnd", dealUntilPaid, end<638>, [] { cards().requestNewBoard(); }},
    {"CardsWhenTheNextOnesAreFree", dealUntilPaid, turnAll, [] { cards().requestNewBoard(); }},
    {"AGiftWhenAllIsWon", finishPictures,
     [](LocalServer&, const Act& run) {
         // Gives exactly as many as still count, so that the single one of the payment is one too
         // many.
         party().requestDonate(party().getUsefulGifts());
         run(1);
     },
     [] { party().requestDonate(1); }},
    {"AGuardianWhoseTimeIsOver",
     [](LocalServer& server, const Act& run) {
         liveInLeague();
         addItems(server, kBanner, 1);
         run(1);
     },
     end<646>, [] { LogicAnubis::singleton().requestUseAnubisItem(kBanner, 640, 612); }},
    {"ExperienceOfASeasonThatIsOver", askForExperience, end<660>, agree, nullptr},
    {"OtherGoodsOnTheDayThatBringsThem", askForOtherGoods,
     [](LocalServer&, const Act& run) { run(double(DragonShopManager::getNextRefreshTime()) + 10); }, agree,
     nullptr},
};

// Brings a row up to its payment in the constructor. GoogleTest makes a new fixture for each test,
// so the payment of the first test can't spoil the start of the second.
class PaidInVain : public ScreenTest, public testing::WithParamInterface<Case> {
protected:
    PaidInVain()
    {
        enterSample();
        server.earn(kAttrGold, 10'000);
        // The steps are free functions and know nothing of the fixture, so its clock is handed to
        // them as a function.
        GetParam().prepare(server, [this](double sec) { run(sec); });
    }
    // Gold and items as the server counts them, not as the screens show them. The pair holds
    // copies, so a purse taken before a payment doesn't change with it.
    auto purse() { return std::pair(server.has(kAttrGold), server.data<Bag>("Item").counts); }
    // The second after the payment gives the answer time to come before the purse is looked at
    // again.
    void pay()
    {
        GetParam().pay();
        run(1);
    }
};
} // namespace

// The counterpart of the next test, which would also pass if the payment did nothing at all.
// Either gold or items may have changed.
TEST_P(PaidInVain, CostsSomethingWhileItBringsSomething)
{
    const auto before = purse();
    pay();
    EXPECT_NE(purse(), before);
}

TEST_P(PaidInVain, CostsNothingAfterwards)
{
    GetParam().meanwhile(server, [this](double sec) { run(sec); });
    // There is no payment in these rows: it is enough that the question is no longer open.
    if (!GetParam().told) {
        EXPECT_FALSE(question()->isOpen());
        return;
    }
    // Taken after meanwhile, which may itself spend something, as the gifts do.
    const auto before = purse();
    // Tips from the preparation would otherwise count as an answer to this payment.
    tips.clear();
    pay();
    EXPECT_EQ(purse(), before);
    EXPECT_TRUE(std::ranges::count(tips, GetParam().told));
}

// The names go into the test names unchanged, so they may hold letters, digits and underscores but
// no spaces.
INSTANTIATE_TEST_SUITE_P(All, PaidInVain, testing::ValuesIn(kCases), [](const auto& info) {
    return std::string(info.param.name);
});

// The goods of a shelf while others are on their way: none is bought, and none that comes looks as if it had been.
TEST_F(ScreenTest, ADrawnShelfSellsNothingWhileItChanges)
{
    enterSample();
    const auto pages = Probe(showUniqueDialog<CDragonShopUIAll>()).cells<CDragonShopPage>("m_pPanelShop");
    ASSERT_EQ(pages.size(), 1u);
    // Looked up anew at each call, since the cells may be others once the new goods are there.
    const auto first = [&] { return Probe(pages[0]).cells<GoodsCell>("m_pListViewItem").at(0); };
    run(1);
    // The new goods need three seconds. After one the old ones still stand there and can't be
    // bought; after four the new ones are there and their button leads to the question.
    server.delayMs = 3000;
    Probe(pages[0]).click("m_pButtonRefresh");
    run(1);
    EXPECT_FALSE(first()->ui.find(Name<Button>("m_pButtonBuy"))->isEnabled());
    run(3);
    Probe(first()).click("m_pButtonBuy");
    run(1);
    EXPECT_TRUE(question());
}

// What a list of help has against a lack.
class Help : public ScreenTest {
protected:
    Help()
    {
        enterSample();
        server.earn(kAttrGold, 10'000);
    }
    // Brings the count to exactly this number. The difference may be negative: with one in the
    // bag, hold(item, 0) adds -1.
    void hold(int item, int count)
    {
        addItems(server, item, count - ItemManager::singleton().getItemCount(item));
        run(1);
    }
    // The first row of the list of help on the given screen; at(0) throws if the list is empty.
    template <class Screen>
    static Probe first()
    {
        return Probe(Probe(Screen::_getDialog()).template cells<CBuyResourceTypeCell>("m_pListView").at(0));
    }
};

TEST_F(Help, WhatABuildingNeedsGoesIntoTheBag)
{
    constexpr int kHammer = 10102, kShop = 36;
    hold(kHammer, 1);
    CIndependentShopListUI::open({.shopType = kShop, .item = kHammer, .needed = 4});
    Probe hammer = first<CIndependentShopListUI>();
    EXPECT_FALSE(hammer.visible("m_pButtonSure")) << "using it would only lose it";
    hammer.click("m_pImageStar");
    run(1);
    Probe(UsedItemInBatches::_getDialog()).click("m_pBtnItemcheck");
    run(1);
    agree();
    run(1);
    // One in the bag and four needed: the purchase has to propose the three that are lacking, as
    // no number is chosen here.
    EXPECT_EQ(ItemManager::singleton().getItemCount(kHammer), 4);
}

TEST_F(Help, VigourIsUsedOneByOne)
{
    constexpr int kSoup = 10006;
    hold(kSoup, 2);
    CIndependentShopListUI::open({.shopType = kShopVigour});
    // One tap uses one soup at once, so two become one and no dialog asks how many.
    first<CIndependentShopListUI>().click("m_pButtonSure");
    run(1);
    EXPECT_FALSE(UsedItemInBatches::_getDialog());
    EXPECT_EQ(ItemManager::singleton().getItemCount(kSoup), 1);
}

// The change is asked for while he has the item, and the item is gone before he agrees. His
// consent was to the item, so gold must not step in for it, and the screen stays open.
TEST_F(Help, AFigureForAnItemNeverCostsGold)
{
    constexpr int kVisit = 10302;
    hold(kVisit, 1);
    Probe ui(showUniqueDialog<CRoleHeadSelect>(LordImage::Change));
    ui.click("m_pBtnRight");
    run(1);
    ui.click("m_pBtnChange");
    run(1);
    hold(kVisit, 0); // the answer to the figure before
    const int64_t gold = GetMainPlayer()->getValue(kAttrGold);
    agree();
    run(1);
    EXPECT_EQ(GetMainPlayer()->getValue(kAttrGold), gold);
    EXPECT_TRUE(CRoleHeadSelect::_getDialog());
}

TEST_F(Help, AToolThatIsBoughtTakesTheGemOut)
{
    constexpr int kRuby = 10601, kTool = 10661;
    auto& equipment = LogicLordEquipment::singleton();
    const int piece = equipment.GetAllEquipments().at(0).equipId;
    const auto gem = [&] { return equipment.FindEquipment(piece)->gems[0]; };
    // The answer to this request comes during the second that hold runs, which is why the gem is
    // checked after it.
    equipment.requestSetGem(piece, 0, kRuby);
    hold(kTool, 0);
    ASSERT_EQ(gem(), kRuby);
    showUniqueDialog<CLordRemoveGemItemUI>({piece, 0});
    first<CLordRemoveGemItemUI>().click("m_pImageStar");
    run(1);
    // One consent does both: it buys the tool, of which he has none, and takes the gem out with
    // it. The screen then closes.
    agree();
    run(1);
    EXPECT_FALSE(gem());
    EXPECT_FALSE(CLordRemoveGemItemUI::_getDialog());
}
