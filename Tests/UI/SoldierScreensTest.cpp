#include "LocalServer/City/Barracks.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Building/CBuildingBuyRes.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Hero/HeroDetailUI.h"
#include "UI/MainUI/QueueSlots.h"
#include "UI/Soldier/CFariyProduceUI.h"
#include "UI/Soldier/CFariyReliveUI.h"
#include "UI/Soldier/ExpeditionSoldierItem.h"
#include "UI/Soldier/SoldierCells.h"
#include "UI/Soldier/SoldierLevelUp.h"
#include "UI/Wall/CCityDurableUI.h"

namespace {

class SoldierScreens : public ScreenTest { // a player of the sample in his city
protected:
    SoldierScreens() { enterSample(); }
    template <class Request, class Screen>
    void expectAskedAgain(Screen* screen, const char* button)
    {
        int asked = 0;
        for (int time = 0; time < 2; ++time) {
            server.once<Request>([&](auto&) { ++asked; }); // it refuses without a word
            Probe(screen).click(button);
            run(1);
        }
        EXPECT_EQ(asked, 2);
        screen->closeDirectly();
    }
};

} // namespace

TEST_F(SoldierScreens, WhoIsRefusedMayAskAgainAtOnce)
{
    const int barracks = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kBarracks);
    expectAskedAgain<CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST>(
        showUniqueDialog<CFariyProduceUI>(barracks), "m_pBtnFairyrevive_revive");
    expectAskedAgain<CMSG_SOLDIER_NORMAL_CURE_REQUEST>(
        showUniqueDialog<CFariyReliveUI>(), "m_pBtnFairyrevive_revive");
}

TEST_F(SoldierScreens, ASecondTapTrainsNobodyAndFindsNothingMissing)
{
    ScreenOpeners::singleton();
    const int barracks = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kBarracks);
    auto* screen = showUniqueDialog<CFariyProduceUI>(barracks);
    const int soldier = LogicNewSoldier::getSoldierId(1);
    const int count = std::stoi(screen->ui.find(Name<TextField>("m_pTextFairyrevivelist_num"))->getText());
    soldiers().setShowCostTip(false); // he wants no question any more
    GetMainPlayer()->setValue(kAttrGold, LogicNewSoldier::goldToProduce(soldier, count));
    for (const auto& [resource, amount] : LogicNewSoldier::costToProduce(soldier, count))
        GetMainPlayer()->setValue(resource, amount); // for these, and no more
    server.delayMs = 9000;
    for (const char* button : {"m_pBtnFairyrevive_gold", "m_pBtnFairyrevive_revive"})
        for (const bool isFirst : {true, false}) {
            server.sent();
            Probe(screen).click(button);
            EXPECT_EQ(server.sent().find("PRODUCE_REQUEST") != std::string::npos, isFirst) << button;
            EXPECT_FALSE(CUIDialogManager::getUIByName("messagebox_ok")) << button;
            EXPECT_FALSE(CBuildingBuyRes::_getDialog()) << button;
        }
    GetMainPlayer()->setValue(kAttrFood, 0); // he has some in his bag
    for (const bool isFirst : {true, false}) {
        Probe(screen).click("m_pBtnFairyrevive_revive");
        auto* boxes = CBuildingUseRes::_getDialog();
        EXPECT_EQ(boxes != nullptr, isFirst);
        if (boxes) Probe(boxes).click("m_pBtnUse");
    }
}

TEST_F(SoldierScreens, HisSoldiersArriveWhileHeLooksOn)
{
    constexpr int kFood = 1'000'000;
    server.workSec = 2;
    server.earn(kAttrFood, kFood), server.earn(kAttrWood, kFood), server.earn(kAttrIron, kFood);
    run();
    auto* screen = showUniqueDialog<CFariyProduceUI>(
        CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kBarracks));
    for (int training = 0; training < 7; ++training) {
        run(1.15); // each begins in another part of a second
        const int64_t before = soldiers().getSoldierNumByType(1);
        Probe(screen).click("m_pBtnFairyrevive_revive");
        run(3.5);
        EXPECT_GT(soldiers().getSoldierNumByType(1), before) << training;
    }
}

TEST_F(SoldierScreens, TheWayToHisBarracksLeadsThereThoughTheyAreAtWork)
{
    auto* city = showUniqueDialog<NewCityMapUI>();
    auto& buildings = CBuildingDataManager::singleton();
    const int barracks = buildings.getHighestLvlBuidingIndex(kBarracks);
    buildings.request(BuildingOperation::Upgrade, barracks);
    run();
    ASSERT_TRUE(buildings.getBuilding(barracks)->isBusy());
    Probe screen(showUniqueDialog<CFariyProduceUI>(barracks));
    screen.click("m_pButtonRight"); // a soldier that they don't know yet
    screen.click("m_pButtonUpgrade");
    run(0.5);
    EXPECT_EQ(city->getMainCityUI()->getSelectedBuilding(), barracks);
}

TEST_F(SoldierScreens, AStarIsPaidForOnceHoweverOftenTheHeroIsTapped)
{
    constexpr int kPupil = 3, kPieces = 10403;
    addItems(server, kPieces, 99);
    run();
    auto* screen = showUniqueDialog<HeroDetailUI>(kPupil);
    screen->onLabelChanged(HeroDetailUI::kSkills);
    Probe ui(screen);
    server.sent();
    server.delayMs = 9000;
    for (int time = 0; time < 2; ++time) {
        ui.click("m_pBtnUp");
        run();
        for (HeroInfoCell* cell : ui.cells<HeroInfoCell>("m_pListViewHero"))
            if (cell->getHeroID() == kPupil) cell->click();
        EXPECT_EQ(server.sent().find("CMSG_HERO_UPGRADE_SKILL_LEVEL") == std::string::npos, time > 0);
    }
}

TEST_F(SoldierScreens, AHeroWhoComesJoinsTheRowBelowTheOthers)
{
    Probe ui(showUniqueDialog<HeroDetailUI>(3));
    const auto count = [&ui] { return ui.cells<HeroInfoCell>("m_pListViewHero").size(); };
    const size_t before = count();
    const auto known = HeroDataManager::singleton().getHeroIDSortByFightPower();
    int stranger = 1;
    while (std::ranges::count(known, stranger))
        ++stranger;
    server.push(CMSG_HERO_INFO{.heroes = {{{.heroId = stranger}}}});
    run();
    EXPECT_EQ(count(), before + 1);
}

TEST_F(SoldierScreens, WhoIsChosenForHealingStaysSoWhenTroopsComeHome)
{
    Probe ui(showUniqueDialog<CFariyReliveUI>());
    const auto wounded = [&ui] { return ui.cells<ExpeditionSoldierItem>("m_pListViewWounded"); };
    ASSERT_FALSE(wounded().empty());
    ASSERT_GT(wounded()[0]->amount(), 1) << "at first all of them";
    wounded()[0]->choose(1);
    muster(server, 1, 10);
    run();
    EXPECT_EQ(wounded()[0]->amount(), 1);
}

TEST_F(SoldierScreens, AFireThatWentOutMeanwhileIsNotPaidFor)
{
    server.push(CMSG_SYN_CITYDEFENSE_FIRE{.fireTime = 5});
    run();
    Probe(showUniqueDialog<CCityDurableUI>()).click("m_pBtnGold");
    run(6);
    EXPECT_FALSE(CUIDialogManager::getUIByName("messagebox_ok")->isOpen());
}

TEST_F(SoldierScreens, TheServerTakesWhatTheGameSays)
{
    const PlayerUser& player = *GetMainPlayer();
    constexpr int kCheaperTraining = 404, kType = 1, kCount = 7;
    const int soldier = soldiers().getAllSoldierData().begin()->first;
    const auto costsBefore = LogicNewSoldier::costToProduce(soldier, kCount);
    CScienceManager::singleton().sendGoldSpeedUp(); // the research that runs
    run();
    CScienceManager::singleton().sendGoldStudy(kCheaperTraining);
    run(1);
    CLogicStateManager::singleton().synchronization();
    const auto costs = LogicNewSoldier::costToProduce(soldier, kCount);
    ASSERT_FALSE(costs.empty());
    EXPECT_LT(costs[0].value, costsBefore[0].value);
    const int64_t had = player.getValue(costs[0].id);
    soldiers().requestSoldierNormalProduce(soldier, kCount, {});
    run();
    EXPECT_EQ(had - player.getValue(costs[0].id), costs[0].value);

    int64_t gold = player.getValue(kAttrGold);
    const int64_t toFinish = LogicNewSoldier::goldForTime(soldiers().getSpecTrainRemainTime(kType));
    soldiers().requestSoldierGoldSpeedProduce(kType);
    run();
    EXPECT_GT(toFinish, 0);
    EXPECT_EQ(gold - player.getValue(kAttrGold), toFinish);

    bool isOver = false;
    for (int time = 0; time < 3; ++time) { // attacks that invaders reward
        const int price = player.getAlienBuyAtkTimesCost(isOver);
        gold = player.getValue(kAttrGold);
        LogicAnubis::singleton().requestBuyAlienTimes();
        run();
        EXPECT_EQ(gold - player.getValue(kAttrGold), price) << time;
    }
}

TEST_F(SoldierScreens, WhoIsTrainedComesOutBeforeTheNext)
{
    server.obey("/peace");
    const int64_t before = soldiers().getSoldierNumByType(1);
    for (int time = 0; time < 2; ++time) {
        soldiers().requestSoldierNormalProduce(1002, 7);
        run(3600);
    }
    EXPECT_EQ(soldiers().getSoldierNumByType(1), before + 7);
    soldiers().collectSoldierProduce();
    run();
    EXPECT_EQ(soldiers().getSoldierNumByType(1), before + 14);
}

TEST_F(SoldierScreens, TheListOfWorksTellsWhoCanBeFetched)
{
    const auto says = [] {
        const auto groups = getQueueGroups();
        return std::ranges::find(groups, int(kQueueTraining), &QueueGroup::kind)->slots.at(0).hint;
    };
    EXPECT_EQ(says(), "");
    soldiers().requestSoldierNormalProduce(1002, 7);
    run(3600);
    EXPECT_EQ(says(), tr("main_ui_queue_cell_ready"));
}

TEST_F(SoldierScreens, SoldiersRiseWithTheirBarracks)
{
    auto& buildings = CBuildingDataManager::singleton();
    const int barracks = buildings.getHighestLvlBuidingIndex(kBarracks);
    const int64_t count = soldiers().getSoldierNumById(1002);
    EXPECT_GT(count, 0);
    Probe screen(showUniqueDialog<CFariyProduceUI>(barracks));
    for (int level = buildings.getHighestLvl(kBarracks); level < 8; ++level, run())
        MessageSubject::singleton().send(
            CMSG_BUILDING_OPERAT_REQUEST{.operation = 9, .position = int16_t(barracks)});
    run();
    EXPECT_EQ(soldiers().getSoldierLevel(1), 3);
    EXPECT_EQ(soldiers().getSoldierNumById(1003), count);
    EXPECT_EQ(screen.text("m_pTextName"), tr(LogicNewSoldier::getSoldierConfigById(1003)->Name));
    EXPECT_TRUE(screen.visible("m_pPanelProduce")) << "they can be trained at once";
}

TEST_F(SoldierScreens, WhoComesHomeIsCountedOnce)
{
    Probe screen(showUniqueDialog<CFariyProduceUI>(
        CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kBarracks)));
    const std::string all = screen.text("m_pTextTotalValue");
    server.push(CMSG_HERO_QUEUE_EXPEDITION_INFO{
        .expeditions = {{.expeditionId = 7, .heroes = {{{.heroId = 1, .heroTroops = 100}}}}}});
    run(1);
    EXPECT_NE(screen.text("m_pTextTotalValue"), all);
    server.push(CMSG_HERO_QUEUE_ARMY_RETURN{.expeditionId = 7});
    run(1);
    EXPECT_EQ(screen.text("m_pTextTotalValue"), all);
}

using SoldierSkills = ScreenTest;
TEST_F(SoldierSkills, EndWithTheFirstThatNobodyKnows)
{
    memoryFiles()[Soldiers_skillXml::file] = "<s><L Skill='1'/><L Skill='2'/></s>";
    LogicNewSoldier::Cell soldier;
    soldier.Skill = {2, 1, 7, 2};
    EXPECT_EQ(skillsOf(soldier), std::vector({2, 1}));
}

TEST_F(SoldierScreens, ABarracksTellsOnlyOfOtherSoldiers)
{
    ScreenOpeners::singleton();
    for (const int16_t level : {6, 8}) {
        server.push(CMSG_BUILDING_OPERAT_RETURN{
            .operation = uint8_t(BuildingOperation::UpgradeForGold),
            .building = {.position = 28, .kind = 28, .level = level}});
        run(1);
        ASSERT_EQ(CSoldierLvUpTip::_getDialog() != nullptr, level == 8) << level;
    }
    CSoldierLvUpTip::_getDialog()->closeDirectly();
}
