#include "Config/Building.h"
#include "Config/Xml/Castle.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Building/BuildingFacts.h"
#include "UI/Building/BuildingGains.h"
#include "UI/Building/CHonorBuildingDetail.h"
#include "UI/Building/CItemSpeedUpUI.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/City/BuildingLook.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Fortress/BuildingFortressLvUpUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/Growth/ResourceNeeds.h"
#include "UI/Foundation/Menus/ModelPopMenu.h"
#include "UI/Store/CBuyResourceUI.h"

TEST_F(ScreenTest, ALevelForGoldIsFollowedByTheOfferOfTheNext)
{
    constexpr int kSawmill = 71;
    enterSample();
    auto* screen = showUniqueDialog<CNewBuildingDetail>({kSawmill});
    Probe ui(screen);
    const int level = std::stoi(ui.text("m_pTextBuildlevel"));
    const auto isOn = [&] { return screen->ui.find(Name<Widget>("m_pBtnBuildnow"))->isEnabled(); };
    ui.click("m_pBtnBuildnow");
    auto* box = CUIDialogManager::getUIByName("messagebox_ok");
    ASSERT_TRUE(box);
    Probe(box).click("m_pButtonConfirm");
    run(2);
    ASSERT_TRUE(CNewBuildingDetail::_getDialog());
    EXPECT_EQ(ui.text("m_pTextBuildlevel"), std::to_string(level + 1));
    EXPECT_TRUE(isOn());
}

TEST_F(ScreenTest, AHoldThatRoseForGoldOffersItsNextLevelToo)
{
    constexpr int kFarmHold = 100;
    enterSample();
    const int level = buildings().getBuilding(kFarmHold)->getLevel();
    auto* screen = showUniqueDialog<BuildingFortressLvUpUI>({kFarmHold});
    Probe(screen).click("m_pBtnBuildnow");
    auto* box = CUIDialogManager::getUIByName("messagebox_ok");
    ASSERT_TRUE(box);
    Probe(box).click("m_pButtonConfirm");
    run(2);
    EXPECT_EQ(buildings().getBuilding(kFarmHold)->getLevel(), level + 1);
    ASSERT_TRUE(BuildingFortressLvUpUI::_getDialog());
    EXPECT_TRUE(screen->ui.find(Name<Widget>("m_pBtnBuildnow"))->isEnabled());
}

TEST_F(ScreenTest, NoRingChangesWhenALateAnswerBeginsTheWork)
{
    constexpr int kFarm = 71, kUpgrade = 3;
    enterSample();
    auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    server.delayMs = 3000;
    buildings().request(BuildingOperation::Upgrade, kFarm);
    run(1);
    city->onClickBuildingCell(kFarm, true);
    EXPECT_FALSE(city->getMenu()) << "it would offer the upgrade again, and then to end it on the same spot";
    run(3);
    city->onClickBuildingCell(kFarm, true);
    ASSERT_TRUE(city->getMenu());
    EXPECT_FALSE(city->getMenu()->getButton(kUpgrade));
}

TEST_F(ScreenTest, ARingGoesWithTheWorkThatItOffersToEnd)
{
    constexpr int kFootSoldiers = 1, kTheirBarracks = 28, kEndForGold = 29;
    enterSample();
    auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    soldiers().requestSoldierNormalProduce(LogicNewSoldier::getSoldierId(kFootSoldiers), 20);
    run(1);
    city->onClickBuildingCell(kTheirBarracks);
    run(1);
    ASSERT_TRUE(city->getMenu());
    EXPECT_TRUE(city->getMenu()->getButton(kEndForGold));
    run(soldiers().getSpecTrainRemainTime(kFootSoldiers) + 2);
    EXPECT_FALSE(city->getMenu());
}

TEST_F(ScreenTest, ALineOverABuildingGoesWhileTheNameOfTheNextWouldHideHalfOfIt)
{
    constexpr int kEmbassysPlace = 25, kNext = 27;
    enterSample();
    server.push(CMSG_SYNC_DEFEND_HERO_NUM{.defendHeroCount = 4});
    auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    run(1);
    const auto isShown = [&] { return city->getSign(kEmbassysPlace)->isVisible(); };
    EXPECT_TRUE(isShown());
    city->onClickBuildingCell(kNext);
    EXPECT_FALSE(isShown());
    server.push(CMSG_SYNC_DEFEND_HERO_NUM{.defendHeroCount = 5});
    run(1);
    EXPECT_FALSE(isShown()) << "drawn anew";
    city->onClickBuildingCell(kNext);
    EXPECT_TRUE(isShown());
}

TEST_F(ScreenTest, TheEmbassysLineFollowsTheRoomThatBonusesAdd)
{
    constexpr int kEmbassysPlace = 25, kMoreGuests = 304;
    enterSample();
    server.push(CMSG_SYNC_DEFEND_HERO_NUM{.defendHeroCount = 4});
    auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    run(1);
    const auto line = [&] {
        return Probe(dynamic_cast<IBaseUIComponent*>(city->getSign(kEmbassysPlace))).text("m_pText");
    };
    const std::string before = line();
    server.push(CMSG_EFFECT_INFO{.effects = {{kMoreGuests, 5000}}});
    run(1);
    EXPECT_NE(line(), before);
}

TEST_F(ScreenTest, TheButtonsOfARingStayLargeWhenTheCityGetsSmaller)
{
    constexpr int kCastlesPlace = 1;
    enterSample();
    auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    const auto sizeOnScreen = [city] {
        const Node& ring = *city->getMenu();
        return ring.toWorldSpace({100, 0}).distance(ring.toWorldSpace({}));
    };
    city->onClickBuildingCell(kCastlesPlace);
    run(1);
    ASSERT_TRUE(city->getMenu());
    const float before = sizeOnScreen();
    city->setScrollZoomScale(0.6f, 0);
    EXPECT_NEAR(sizeOnScreen(), before, 1);
}

TEST_F(ScreenTest, ABonusStandsBesideTheOneThatItReplaces)
{
    constexpr int kMarket = 26;
    enterSample();
    const auto loads = [](int level) { // the last but one, before the tax
        const auto gains = gainsOf(kMarket, level);
        const BuildingGain& load = gains.at(gains.size() - 2);
        return load.now.get().text + " to " + load.next.get().text;
    };
    EXPECT_EQ(loads(1), " to +5,000") << "a new one";
    EXPECT_EQ(loads(2), "+5,000 to +10,000");
}

TEST_F(ScreenTest, AStorehouseTellsOfGoodsThatItCantKeepYet)
{
    useSample(kEnglish);
    const std::string file = CBuildingFunctionConfig::file;
    std::string table = Files::singleton().readText(file);
    for (const std::string silver : {";6,1500", ";6,3000"})
        table.erase(table.find(silver), silver.size());
    memoryFiles()[file] = table;
    const auto gains = gainsOf(kStorehouse, 1);
    EXPECT_TRUE(std::ranges::any_of(gains, [](const BuildingGain& gain) {
        return gain.now.get().text == "0" && gain.next.get().text == "0";
    }));
}

TEST_F(ScreenTest, AHoldsUpgradeBringsOnlyBonusesThatItLacks)
{
    enterSample();
    const auto bonusesAt = [](int level) {
        std::string all;
        for (const BuildingGain& gain : gainsOf(kFirstHold, level))
            if (gain.icon.empty()) all += gain.now.get().text + " to " + gain.next.get().text + ", ";
        return all;
    };
    EXPECT_EQ(bonusesAt(1), "");
    EXPECT_EQ(bonusesAt(3), " to +10%, ") << "beside the one that stays";
}

TEST_F(ScreenTest, AnHonourLevelTellsOfWhatIsNewWithoutABefore)
{
    constexpr int kHonoured = kHonourLevel + 1;
    useSample(kEnglish);
    std::string levels, functions;
    for (int level = 1; level <= kHonoured; ++level) {
        levels += "<info power='" + std::to_string(level * 10) + "'/>";
        functions += level < kHonoured ? "<info/>" : "<info soldier_name='w_soldier_1001'/>";
    }
    memoryFiles()[CBuildingLevelUpConfig::file] = "<b><item build_Type='28'>" + levels + "</item></b>";
    memoryFiles()[CBuildingFunctionConfig::file] = "<b><walk><item>" + functions + "</item></walk></b>";
    memoryFiles()[Castle_gloryXml::file] = "<b><Building ID='28'><Level Level='31'/></Building></b>";
    buildings();
    server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 28, .kind = 28, .level = kHonourLevel}}});
    run();
    std::string told;
    Probe ui(showUniqueDialog<CHonorBuildingDetail>(28));
    for (auto* row : ui.cells<CBuildingBuffCell>("m_pListViewAll"))
        told += Probe(row).text("m_pTextName") + '|';
    EXPECT_EQ(told, "Soldiers: " + tr("w_soldier_1001") + "|Power gained: 10|");
}

TEST_F(ScreenTest, WhateverCanBeBuiltHasItsPlotInTheCity)
{
    enterSample();
    const auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    for (int position = 1; position <= CBuildingDataManager::kLastPosition; ++position)
        EXPECT_TRUE(!CBuildingAreaConfig::singleton().getBuildVec(position) || city->getBuildingLay(position))
            << position;
}

TEST_F(ScreenTest, OnlyAHoldThatObeysHasAnArrowToTheNextLevel)
{
    enterSample();
    const auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    const auto hasArrow = [city](const char* place) {
        const auto* badge =
            dynamic_cast<IBaseUIComponent*>(city->ui.reader.FindController(place)->getChildren().at(0).get());
        return badge && badge->ui.reader.FindController("FileNode_up")->isVisible();
    };
    EXPECT_TRUE(hasArrow("m_pLv_0100"));
    EXPECT_FALSE(hasArrow("m_pLv_0101")) << "enemies are there";
    EXPECT_FALSE(hasArrow("m_pLv_0102")) << "nobody has won it yet";
}

TEST_F(ScreenTest, AHoldGoesOnWhileItIsRaised)
{
    constexpr int kFarmHold = 100;
    enterSample();
    auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    const auto hasName = [city](int position) {
        city->onScrollBegin();
        const bool shown = city->ui.reader.FindController(numbered("name_node_0%d", position))->isVisible();
        city->onScrollEnd();
        return shown;
    };
    const CMainCityBuilding& hold = *buildings().getBuilding(kFarmHold);
    const RunningJob cart = lookOf(hold).job;
    EXPECT_GT(cart.secondsLeft(), 0);
    EXPECT_TRUE(hasName(kFarmHold)) << "its cart is always on the way";
    buildings().request(BuildingOperation::Upgrade, kFarmHold);
    run(1);
    const BuildingLook raised = lookOf(hold);
    EXPECT_NE(raised.job.endSec, cart.endSec);
    EXPECT_EQ(raised.tip, BuildingLook::Cycle);
    EXPECT_EQ(raised.cycle.endSec, cart.endSec);
    EXPECT_FALSE(hasName(kFarmHold));
}

TEST_F(ScreenTest, WhoBuysOneResourceSeesWhatElseIsNeeded)
{
    useSample(kEnglish);
    GetMainPlayer()->setValue(kAttrWood, 200);
    needsOfResources({{kAttrFood, 900}, {kAttrWood, 700}})[0].go();
    Probe shop(CBuyResourceUI::_getDialog());
    EXPECT_TRUE(shop.visible("m_pImageBtn_2")) << "food is chosen";
    EXPECT_NE(shop.text("m_pTextNeed").find("900"), std::string::npos);
    shop.click("m_pButton_1");
    EXPECT_EQ(shop.text("m_pTextNow"), "200");
    EXPECT_NE(shop.text("m_pTextNeed").find("700"), std::string::npos);
}

TEST_F(ScreenTest, WhoeverHelpsWithAWorkLeavesTheChosenNumberOfItems)
{
    constexpr int16_t kSawmill = 71, kKind = 52;
    constexpr int kFiveMinutes = 10101;
    enterSample();
    const auto work = [&](int seconds) {
        const int left = seconds + int(GetMainPlayer()->getBuildingFreeTime());
        server.push(CMSG_BUILDING_INFO{
            .buildings = {
                {.position = kSawmill,
                 .kind = kKind,
                 .level = 6,
                 .secondsLeft = left,
                 .state = kUpgrading}}});
        run(1);
    };
    work(1600);
    auto* screen = showUniqueDialog<CItemSpeedUpUI>({kSawmill, SpeedUpTarget::Building});
    screen->onClickItem(kFiveMinutes);
    const auto count = [&] { return Probe(screen).text("TextField_1"); };
    EXPECT_EQ(count(), "5");
    screen->ui.find(Name<TextField>("TextField_1"))->openKeyboard();
    View::singleton().getTextInput()->insert("2");
    View::singleton().closeKeyboard();
    work(1540);
    EXPECT_EQ(count(), "2");
    work(400);
    EXPECT_EQ(count(), "1") << "more would be wasted";
}
