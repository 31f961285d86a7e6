/*
 * Plays the server for the screens of city buildings: holds, the castle and its skins, the bank
 * and the wish pool. A test pushes messages, lets them work with run(), clicks through a Probe,
 * and then checks both what the screen shows and the text of what was sent. CityVisits has the
 * managers made up front and offers put() to set the buildings. Bare calls of server.sent() throw
 * away what has been sent so far, so that a later comparison sees only what the clicks caused.
 */
#include "Config/Xml/Village.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBankManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/SkinMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Bank/BankInfoDetailUI.h"
#include "UI/City/CBuildingCitySkin.h"
#include "UI/City/CWarDamageRecoupUI.h"
#include "UI/City/CWishPoolUI.h"
#include "UI/Fortress/BuildingFortressEventUI.h"
#include "UI/Fortress/BuildingFortressInfoUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"

namespace {

// Services of the city with the sample's tables.
class CityVisits : public ScreenTest {
protected:
    // The sample comes first, then the managers; their results are dropped because the calls are
    // only there to have them exist before a test pushes messages.
    CityVisits()
    {
        useSample(kEnglish);
        CBuildingDataManager::singleton();
        CBuildingFortressManager::singleton();
        CBankManager::singleton();
        CWishPoolManager::singleton();
        ItemManager::singleton();
    }
    void put(std::vector<MSG_BUILDING_INFO> buildings)
    {
        server.push(CMSG_BUILDING_INFO{.buildings = std::move(buildings)});
        run();
        server.sent();
    }
    // Position and kind are the same number, so a test can name a building by one value. What the
    // tests call happy travels as areaState.
    static MSG_BUILDING_INFO building(int16_t kind, int16_t level, int8_t happy = 0)
    {
        return {.position = kind, .kind = kind, .level = level, .areaState = happy};
    }
};

} // namespace

TEST_F(CityVisits, PeopleOfAHoldAreAnsweredOnce)
{
    put({building(100, 4, 3)});
    Probe ui(showUniqueDialog<BuildingFortressEventUI>({100, 101}));
    // Answers a single request. The building's update goes out before the result, so the screen
    // has to cope with the new state 4 while it still waits for the rewards.
    server.once<CMSG_CPART_BUILD_EVENT_REQUEST>([&](auto& answer) {
        EXPECT_EQ(answer.wrongAnswer, 0); // the sample's second answer is right
        server.push(CMSG_UPDATE_BUILDING{.building = building(100, 4, 4)});
        CMSG_CPART_BUILD_EVENT_RETURN result{.rewards = {{10001, 3}}};
        result.questions[100] = 101; // they may have another one, or it names those that were answered
        server.push(result);
    });
    // Both clicks come before run(), so no answer has arrived when the second is made. It must be
    // ignored: the text sent holds one request, with answer 0.
    ui.click("m_pBtnRight");
    ui.click("m_pBtnLeft");
    run();
    EXPECT_EQ(server.sent(), "CMSG_CPART_BUILD_EVENT_REQUEST 100 0");
    EXPECT_TRUE(ui.visible("img_state_up"));
    EXPECT_FALSE(ui.visible("m_pBtnLeft"));
    EXPECT_EQ(ui.cells("m_pListViewReward").size(), 1u);
}

TEST_F(CityVisits, PeopleOfAHoldCanBeLeftWithoutTheirAnswer)
{
    put({building(100, 4, 3)});
    Probe ui(showUniqueDialog<BuildingFortressEventUI>({100, 101}));
    // Takes the request and stays silent, so the screen waits for a result that doesn't come.
    server.once<CMSG_CPART_BUILD_EVENT_REQUEST>([](auto&) {});
    ui.click("m_pBtnRight");
    run(1);
    EXPECT_FALSE(ui.visible("panel_touch_close"));
    run(10);
    // Nobody has clicked to close it: the screen must have gone by itself during the longer wait.
    EXPECT_FALSE(BuildingFortressEventUI::_getDialog());
    size_t told = 0;
    // Counts entries and not amounts: 3 of an item and 50 food make 2. The screen is already gone,
    // so the news has to come from ItemManager.
    listen(
        ItemManager::singleton().rewardsCame, [&](const SRewards& gains) { told += gains.rewards.size(); });
    server.push(CMSG_CPART_BUILD_EVENT_RETURN{.rewards = {{10001, 3}, {kAttrFood, 50}}});
    run();
    EXPECT_EQ(told, 2u) << "he hears of the reward all the same";
}

TEST_F(ScreenTest, ACastleThatFellTwiceIsToldOfOnce)
{
    enterSample();
    // Must exist before the castle falls, as the test relies on it to open the screen.
    ScreenOpeners::singleton();
    CGameLogic::singleton().SetGameState(E_Game_State::InGame);
    // Both calls come before the first run(), so the second is made while the first is still
    // waiting to be shown.
    buildings().castleRebuilt();
    buildings().castleRebuilt();
    run(3);
    ASSERT_TRUE(CLostReturn::_getDialog());
    CLostReturn::_getDialog()->closeDirectly();
    // Leaves time for a second screen to appear; a check straight after closing would prove
    // nothing.
    run(3);
    EXPECT_FALSE(CLostReturn::_getDialog());
}

TEST_F(ScreenTest, WhoGetsAnotherSkinSeesTheOneThatHeWears)
{
    constexpr int kWorn = 2, kOfAPost = 10001;
    enterSample();
    Probe ui(showUniqueDialog<CBuildingCitySkin>());
    server.push(CMSG_SYNC_SKIN_INFO{.skinIds = {kWorn}});
    server.push(CMSG_CHANGE_SKIN_RETURN{.skinId = kWorn});
    run();
    ui.click("m_pTabBtn2");
    run(1);
    EXPECT_TRUE(ui.visible("m_pImageUsed"));
    // Turns to a skin that he doesn't wear, so that the last check can tell whether the screen
    // went back by itself.
    ui.click("m_pButtonLeft");
    run(1);
    EXPECT_FALSE(ui.visible("m_pImageUsed"));
    // The list grows by one while he looks elsewhere. There is no further click, so the news alone
    // must lead back to the skin in use.
    server.push(CMSG_SYNC_SKIN_INFO{.skinIds = {kWorn, kOfAPost}});
    run(1);
    EXPECT_TRUE(ui.visible("m_pImageUsed"));
}

TEST_F(CityVisits, AHoldIsFoughtForWhenTheCastleIsHighEnough)
{
    // The castle's level counts only for a hold in state 0: at level 4 it bars the fight there,
    // but not in state 1, where the fight is open and no reward is listed. In state 3 there is a
    // reward but no fight.
    const struct {
        const char* name;
        int16_t castle;
        int8_t happy;
        bool canFight, hasReward;
    } cases[] = {
        {"castle too low", 4, 0, false, true}, // the sample wants level 5
        {"never won", 5, 0, true, true},
        {"lost again", 4, 1, true, false},
        {"it is his", 5, 3, false, true},
    };
    for (const auto& c : cases) {
        put({building(1, c.castle), building(103, 1, c.happy)});
        auto* screen = showUniqueDialog<BuildingFortressInfoUI>(103);
        Probe ui(screen);
        EXPECT_EQ(ui.visible("m_pTextPowerTip1"), c.canFight) << c.name;
        EXPECT_EQ(!ui.cells("m_pListViewReward").empty(), c.hasReward) << c.name;
        // Closed so that the next case opens the screen anew with its own buildings.
        screen->closeUI();
    }
}

TEST_F(CityVisits, AHoldsScreenClosesWhenTheServerSaysSo)
{
    put({building(1, 8), building(103, 1)});
    showUniqueDialog<BuildingFortressInfoUI>(103);
    // Tells whether the screen is still open after the answer. Operation 8 leaves it open; 19
    // closes it when it names the 103 on show, not when it names 102.
    const auto answer = [&](int8_t operation, int16_t kind) {
        server.push(
            CMSG_BUILDING_OPERAT_RETURN{.operation = uint8_t(operation), .building = building(kind, 1)});
        run();
        return BuildingFortressInfoUI::_getDialog() != nullptr;
    };
    EXPECT_TRUE(answer(8, 103));
    EXPECT_TRUE(answer(19, 102)) << "that is another one";
    EXPECT_FALSE(answer(19, 103));
}

TEST_F(CityVisits, TheBankTakesWholeUnitsAndGivesThemBackWithInterest)
{
    put({building(10, 1)});
    // 1000 under plan 2 comes back with 18 percent on top, 7 under plan 0 comes back as it was,
    // and plan 3 gives 0, as does an amount of 0.
    const struct {
        int64_t gold;
        int plan;
        int64_t back;
    } cases[] = {{1000, 2, 1180}, {7, 0, 7}, {1000, 3, 0}, {0, 1, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(CBankManager::getFinallyGoldNum(c.gold, 1, c.plan), c.back) << c.gold << ' ' << c.plan;

    // Of 640 gold the first click offers one unit of 100, under the plan 1 that the screen was
    // opened with.
    GetMainPlayer()->setValue(kAttrGold, 640); // in chests of a hundred
    Probe ui(showUniqueDialog<BankInfoDetailUI>(1));
    server.once<CMSG_INVEST_REQUEST>([](auto&) {});
    ui.click("m_pBtnProcess");
    EXPECT_EQ(server.sent(), "CMSG_INVEST_REQUEST 100 1");
    // The deposit lies under plan 2 while the screen shows plan 1, so a hint takes the place of
    // the button.
    server.push(CMSG_INVEST_INFO{.goldAmount = 100, .planIndex = 2, .investEndTime = 1, .bankLevel = 1});
    run();
    EXPECT_TRUE(ui.visible("m_pTextTip")); // it lies in another one
    EXPECT_FALSE(ui.visible("m_pBtnProcess"));
    const int64_t term = CBankManager::findPlan(1, 2)->term;
    // With 1 the end lies a second beyond the full term. The time left must show that second too,
    // and run(0) lets no time pass before it is read.
    for (const int64_t clockAheadSec : {0, 1}) { // of the server, when it counts from the first second on
        server.push(CMSG_INVEST_INFO{
            .goldAmount = 100,
            .planIndex = 2,
            .investEndTime = server.now() + term + clockAheadSec,
            .bankLevel = 1});
        run(0);
        EXPECT_EQ(CBankManager::singleton().job().secondsLeft(), term + clockAheadSec);
    }
}

TEST_F(CityVisits, WishesAreFreeThenTakeItemsThenGold)
{
    const auto tell = [&](int free, int items) {
        CMSG_ITEM_INFO bag;
        bag.items.push_back({10701, items});
        server.push(bag);
        // The values go in by position: the pool's level, then the free wishes, with the rest at
        // zero.
        server.push(CMSG_WISHINGPOOL_INFO{.info = {1, free, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}});
        run();
        server.sent();
    };
    GetMainPlayer()->setValue(kAttrGold, 5000);
    tell(2, 3);
    Probe ui(showUniqueDialog<CWishPoolUI>());
    const struct {
        const char* name;
        int free, items;
        const char* shown;
        bool asksHowMany;
    } cases[] = {
        {"free", 2, 3, "m_pTextBtnFree", true},
        {"with items", 0, 3, "m_pTextBtnFreenum", true},
        {"for gold", 0, 0, "m_pTextBtnGoldnum", false},
    };
    // The first case has free wishes and items at once, which shows that the free ones go first.
    for (const auto& c : cases) {
        tell(c.free, c.items);
        EXPECT_TRUE(ui.visible(c.shown)) << c.name;
        ui.click("m_pButtonWish");
        EXPECT_EQ(FreeWishCountUI::_getDialog() != nullptr, c.asksHowMany) << c.name;
        EXPECT_EQ(server.sent(), "") << c.name; // he is asked first
        // Left open, it would make the check of the next case see the old window.
        if (auto* count = FreeWishCountUI::_getDialog()) count->closeUI();
    }
}

TEST_F(CityVisits, WishesForGoldGoOnAtTheLastPrice)
{
    GetMainPlayer()->setValue(kAttrGold, 5000);
    server.push(CMSG_WISHINGPOOL_INFO{.info = {.poolLevel = 1, .foodWishes = 7, .foodGoldWishes = 7}});
    run();
    Probe ui(showUniqueDialog<CWishPoolUI>());
    // After seven wishes for gold there must still be a price, and the wish must still go through.
    EXPECT_EQ(ui.text("m_pTextBtnGoldnum"), "50");
    server.sent();
    ui.click("m_pButtonWish");
    // A wish for gold has to be confirmed in a message box before anything is sent.
    Probe(CUIDialogManager::getUIByName("messagebox_ok")).click("m_pButtonConfirm");
    run();
    EXPECT_NE(server.sent().find("CMSG_WISHING"), std::string::npos);
}
