#include "Config/Model.h"
#include "Engine/App/Director.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Random.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Scene.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Render/CSoldier.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Probe.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Battle/BallisticNode.h"
#include "UI/Battle/BattleMainUI.h"
#include "UI/Battle/BattleScenarioUi.h"
#include "UI/Battle/NewBattleMap.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Store/CGiftBuySuccess.h"

namespace {
class BattleScreens : public ScreenTest {
protected:
    BattleScreens() { useSample(kEnglish); }
};
} // namespace

TEST_F(BattleScreens, ALineWaitsForTheAnimationBeforeIt)
{
    constexpr int kArrives = 1, kShowsHow = 2; // the sample's stories
    Probe baron(showUniqueDialog<BattleScenarioUi>(kArrives));
    run(1);
    EXPECT_FALSE(baron.visible("m_pTalkPage"));
    run(1);
    EXPECT_TRUE(baron.visible("m_pTalkPage"));
    baron.click("m_pPanelTouchNext");
    run();
    EXPECT_FALSE(BattleScenarioUi::isSPlaying());

    auto* advice = showUniqueDialog<BattleScenarioUi>(kShowsHow); // while one reads it
    Probe ui(advice);
    run(5);
    EXPECT_TRUE(ui.visible("m_pTalkPage"));
    EXPECT_EQ(advice->findByName("m_pImageEffNode")->getChildren().size(), 1u);
    ui.click("m_pPanelTouchNext");
    run();
    EXPECT_FALSE(BattleScenarioUi::isSPlaying());
}

TEST_F(BattleScreens, OfAThrownStoneTheDustStays)
{
    const auto& effects = EffectConfigManager::singleton();
    constexpr int kStone = 10003, kArrow = 10008;
    const auto stone = make<BallisticNode>(*effects.getEffectConfig(kStone)),
               arrow = make<BallisticNode>(*effects.getEffectConfig(kArrow));
    Node* field = showUniqueDialog<BattleScenarioUi>(2);
    constexpr Vec2 kFrom{100, 100}, kTo{400, 200};
    for (int shot = 0; shot < 2; ++shot) { // they are used again
        for (const auto& node : {stone, arrow}) {
            node->setPosition(kFrom);
            node->setScale(0.4f);
            field->addChild(node);
            node->PlayBallist(2, kTo, 80);
        }
        run(1);
        const Vec2 flies = stone->findByName("EffRootNode")->toWorldSpace({});
        EXPECT_LT(flies.distance(arrow->toWorldSpace({})), 1);
        EXPECT_GT(flies.distance(field->toWorldSpace(kFrom)), 100);
        EXPECT_EQ(stone->getPosition(), kFrom);
        run(2);
        EXPECT_FALSE(stone->getParent());
    }
}

static bool isSeen(const Node& node, const std::string& picture)
{
    const auto* sprite = dynamic_cast<const Sprite*>(&node);
    return (sprite && sprite->getPicture() == picture) ||
        std::ranges::any_of(node.getChildren(), [&](const auto& child) { return isSeen(*child, picture); });
}

TEST_F(BattleScreens, InAStoryTheLordSpeaksForHimselfWhateverHisPortraitShows)
{
    constexpr int kHero = 11, kWoman = 2;
    memoryFiles()["resource/xml/newMapEventStory.xml"] =
        R"(<l><Line EventStoryId="1" EventStoryTid="w_battlestory_2"/></l>)";
    GetMainPlayer()->setValue(kAttrPortrait, kHero);
    GetMainPlayer()->setValue(kAttrFigure, kWoman);
    auto* story = showUniqueDialog<BattleScenarioUi>(1);
    EXPECT_EQ(
        story->ui.find(Name<ImageView>("m_pLeftPortraitSpt"))->getPicture(), "people/lord_full_woman.png");
}

TEST_F(BattleScreens, ABrokenGateLooksAsTheTableSays)
{
    constexpr auto kTable = "resource/xml/newMapModel.xml", kFort = "battle/battle_fort.png";
    std::string kinds = Files::singleton().readText(kTable);
    const std::string closed = "gridSize=\"2,2\" isBarrier=\"false\" ModeId=\"6\"";
    const size_t broken = kinds.find(closed);
    ASSERT_NE(broken, kinds.npos);
    kinds[broken + closed.size() - 2] = '1'; // the model of a fort
    memoryFiles()[kTable] = kinds;

    LogicBattle& logic = LogicBattle::singleton();
    const Connection chosen = logic.troopsAsked.connect([](const LogicBattle::Start& start) {
        start({1}, {{1, 300}});
    });
    logic.preparePEVBattle(2, 5);
    PVEHeroArmyInfo troop;
    troop.heroId = 1, troop.soldierId = 2002, troop.soldierCount = 300;
    server.push(CMSG_PVE_CHALLENGE_RETURN{.troops = {troop}});
    run(1);
    ASSERT_TRUE(logic.getStage());
    showUniqueDialog<NewBattleMap>();
    run(0.1);
    constexpr int kGate = 31;
    auto* gate = logic.getStage()->battle.objects.getBattleAttackableAgent(kGate);
    ASSERT_TRUE(gate);
    const Node& scene = *Director::singleton().getScene();
    EXPECT_FALSE(isSeen(scene, kFort));
    gate->forceKillAgent();
    run(0.1);
    EXPECT_TRUE(isSeen(scene, kFort));
}

TEST_F(BattleScreens, APurchaseThatTheStoreConfirmsLateHidesNoFight)
{
    ScreenOpeners::singleton();
    enterSample(kEnglish);
    std::ranges::find(Samples::all(), std::string("battle main"), &Sample::name)->open();
    CGiftPackManager::singleton().purchaseCame({.packTypeId = 301, .smallGift = {.rewards = {{2, 10001, 1}}}});
    run(3);
    EXPECT_FALSE(CGiftBuySuccess::_getDialog());
    BattleMainUI::_getDialog()->closeDirectly();
    run(3);
    EXPECT_TRUE(CGiftBuySuccess::_getDialog());
}

TEST_F(BattleScreens, TheEndTakesBackTheQuestionWhetherToLeaveAndNoNews)
{
    enterSample(kEnglish);
    std::ranges::find(Samples::all(), std::string("battle main"), &Sample::name)->open();
    auto& boxes = CMessageBoxMgr::singleton();
    constexpr auto kText = "tower_defense_battle_back_warning";
    const auto *shared = boxes.showTip(kText), *news = boxes.showTip(kText, CMessageBoxMgr::Boxes::Another);
    BattleMainUI::_getDialog()->askToLeave();
    EXPECT_TRUE(shared->isOpen());
    LogicBattle::singleton().resultCame({});
    EXPECT_FALSE(shared->isOpen());
    EXPECT_TRUE(news->isOpen());
    boxes.closeAll();
}

// Fought with taps on the field: what is seen in a mirror is not the battle.
TEST_F(BattleScreens, ABattleTakesTheSameCourseInBothLanguages)
{
    setDevice(720, 1280);
    const auto fight = [this](E_LANGUAGE_TYPE language) {
        enterSample(language);
        LogicBattle::singleton().OnGameReloaded();
        randomEngine().seed(7);
        std::ranges::find(Samples::all(), std::string("battle main"), &Sample::name)->open();
        auto* field = showUniqueDialog<NewBattleMap>();
        run(1);
        const auto tap = [&](const char* unit) {
            field->getWidgetAsync(unit, [&](Widget* place) {
                const Size size = place->getContentSize();
                Touch touch(0, place->toWorldSpace({size.w / 2, size.h / 2}));
                EventDispatcher::singleton().touchBegan(touch);
                EventDispatcher::singleton().touchEnded(touch);
            });
        };
        tap("clickObj_1");
        EXPECT_EQ(LogicBattle::singleton().getCheckedTroop(), 1);
        tap("clickObj_11");
        std::vector<std::string> course;
        const Battle& battle = LogicBattle::singleton().getStage()->battle;
        EXPECT_EQ(battle.getOrders().size(), 1u);
        for (int sec = 0; sec < 20; ++sec) {
            run(1);
            std::string& now = course.emplace_back();
            for (const auto& [id, unit] : battle.objects.getAgents()) {
                const Vec2 place = unit->getAgentPosition();
                now += std::to_string(id) + ": " + std::to_string(unit->getFightData().amount) + " at " +
                    std::to_string(int(place.x)) + ", " + std::to_string(int(place.y)) + "; ";
            }
        }
        field->closeDirectly();
        BattleMainUI::_getDialog()->closeDirectly();
        return course;
    };
    const auto fromLeft = fight(kEnglish);
    EXPECT_NE(fromLeft.front(), fromLeft.back());
    EXPECT_EQ(fight(kArabic), fromLeft);
}

template <class T>
static void findShown(const Node& node, std::vector<const T*>& found)
{
    if (const auto* shown = dynamic_cast<const T*>(&node); shown && shown->isVisible())
        found.push_back(shown);
    for (const auto& child : node.getChildren())
        findShown(*child, found);
}

TEST_F(BattleScreens, FiguresStandStillInIceAndAreGoneWithTheirTroop)
{
    enterSample(kEnglish);
    std::ranges::find(Samples::all(), std::string("battle main"), &Sample::name)->open();
    showUniqueDialog<NewBattleMap>();
    run(1);
    const auto figures = [] {
        std::vector<const CSoldier*> found;
        findShown(*Director::singleton().getScene(), found);
        return found;
    };
    auto& troop = *LogicBattle::singleton().getStage()->battle.objects.getBattleAttackableAgent(11);
    const auto all = figures();
    EXPECT_EQ(std::ranges::count_if(all, &CSoldier::isPauseAction), 0);
    troop.setFrozen(true);
    run(0.1);
    const auto frozen = std::ranges::count_if(all, &CSoldier::isPauseAction);
    EXPECT_GT(frozen, 0);
    EXPECT_LT(frozen, std::ssize(all));
    troop.hideAgent();
    run(0.1);
    EXPECT_EQ(std::ssize(figures()), std::ssize(all) - frozen);
}

TEST_F(BattleScreens, AWeakeningMarksEachSoldierUntilHeFalls)
{
    enterSample(kEnglish);
    std::ranges::find(Samples::all(), std::string("battle main"), &Sample::name)->open();
    showUniqueDialog<NewBattleMap>();
    run(1);
    LogicBattle::singleton().pause();
    const auto effects = [] {
        std::vector<const IEffect*> found;
        findShown(*Director::singleton().getScene(), found);
        return std::ssize(found);
    };
    auto& troop = dynamic_cast<BattleTroopAgent&>(
        *LogicBattle::singleton().getStage()->battle.objects.getBattleAttackableAgent(11));
    const auto before = effects();
    int soldiers = 0;
    troop.eachSoldier([&](const BattleSoldierAgent&) { ++soldiers; });
    troop.addSkillBonus({.value = 0, .look = 1});
    run(0.1);
    EXPECT_GT(soldiers, 1);
    EXPECT_EQ(effects() - before, soldiers);
    troop.forceKillAgent();
    run(0.1);
    EXPECT_LE(effects(), before + 1); // his plate tells it
}

TEST_F(BattleScreens, AStrategyIsUsedWhereTheFingerIsLiftedNotWhereACallTookItAway)
{
    enterSample(kEnglish);
    std::ranges::find(Samples::all(), std::string("battle main"), &Sample::name)->open();
    showUniqueDialog<NewBattleMap>();
    run(1);
    auto& logic = LogicBattle::singleton();
    const auto& orders = logic.getStage()->battle.getOrders();
    const auto cells = Probe(BattleMainUI::_getDialog()).cells<BattleMiceCell>("m_pMiceListView");
    ASSERT_FALSE(cells.empty());
    const Widget& mask = *cells.back()->ui.find(Name<Widget>("m_pTouchMask")); // of the bomb
    auto& events = EventDispatcher::singleton();
    for (const bool isLifted : {false, true}) {
        Touch touch(0, mask.toWorldSpace({5, 5}));
        events.touchBegan(touch);
        const Size view = View::singleton().getDesignSize();
        touch.moveTo({view.w / 2, view.h / 2}, {});
        events.touchMoved(touch);
        EXPECT_TRUE(logic.isPaused());
        isLifted ? events.touchEnded(touch) : events.touchCancelled(touch);
        EXPECT_FALSE(logic.isPaused());
        EXPECT_EQ(orders.size(), size_t(isLifted));
    }
}

TEST_F(BattleScreens, WhatIsPlacedIsSeenWhileItIsDragged)
{
    enterSample(kEnglish);
    std::ranges::find(Samples::all(), std::string("battle main"), &Sample::name)->open();
    auto* field = showUniqueDialog<NewBattleMap>();
    run(1);
    const auto isTowerSeen = [] {
        return isSeen(*Director::singleton().getScene(), "battle/battle_tower.png");
    };
    EXPECT_FALSE(isTowerSeen());
    SBattleMiceDispItemMeta tower;
    tower.type = 401;
    field->beginMice(tower, {});
    EXPECT_TRUE(isTowerSeen());
}
