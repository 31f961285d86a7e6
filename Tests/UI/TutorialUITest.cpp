#include "Engine/App/View.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Widgets/Button.h"
#include "Logic/CSpineModel.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Logic/Tutorial/ScriptWords.h"
#include "Tests/UI/Gallery.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Tutorial/CTutorialOverlay.h"
#include "UI/Tutorial/CTutorialUI.h"
#include "UI/Tutorial/GuideScreens.h"
#include "UI/Tutorial/NpcQuestionAndAnswerUI.h"
#include "UI/Tutorial/ScreenWords.h"
#include "UI/Tutorial/StoryScreens.h"

namespace {
class TwoButtons final : public UniqueDialog<TwoButtons> {
public:
    TwoButtons() : UniqueDialog({.layout = "ui/two.csb"}) {}
    void bindController() override
    {
        ui.click("m_pBtnLeft", [this] { taps += 'l'; });
        ui.click("m_pBtnRight", [this] { taps += 'r'; });
    }
    std::string taps;
};

class TutorialFocus : public ScreenTest {
protected:
    TutorialFocus()
    {
        memoryFiles()["ui/two.csb"] = "panel - 0 0 768 1366\n  button m_pBtnLeft 100 600 100 100\n  button "
                                      "m_pBtnRight 500 600 100 100\n";
        memoryFiles()["ui/tutorial.csb"] = "panel - 0 0 768 1366\n  panel m_pPanelFocus 0 0 768 1366\n";
        screen = showUniqueDialog<TwoButtons>();
        focus = showUniqueDialog<CTutorialUI>();
        run(1);
    }
    void tap(Vec2 at)
    {
        View::singleton().touchBegan(0, View::singleton().toFrame(at));
        View::singleton().touchEnded(0, View::singleton().toFrame(at));
        run(0.1);
    }
    const Vec2 left{150, 650}, right{550, 650};
    TwoButtons* screen = nullptr;
    CTutorialUI* focus = nullptr;
};
} // namespace

TEST_F(ScreenTest, AStorysPicturesGoWithItUnlessTheNextOneNeedsThem)
{
    useSample(kEnglish);
    memoryFiles()["xml/tutorial.xml"] =
        "<all><ManualTutorial id='1'><Step func='ShowChapterAnimationUI' effId='9101'/></ManualTutorial>"
        "<ManualTutorial id='2'><Step func='Halt'/></ManualTutorial></all>";
    auto& tutorials = CTutorialManager::singleton();
    ScreenOpeners::singleton();
    tutorials.onComplete();
    tutorials.RunManualStep(1);
    run(0.1);
    EXPECT_TRUE(ChapterAnimationUI::_getDialog());
    tutorials.RunManualStep(2);
    run(1);
    EXPECT_TRUE(ChapterAnimationUI::_getDialog());
    tutorials.RunManualStep(1);
    run(1);
    EXPECT_FALSE(ChapterAnimationUI::_getDialog());
}

TEST_F(ScreenTest, ATutorialThatEndsAGuideCanBeSkippedAsAnyOther)
{
    useSample(kEnglish);
    memoryFiles()["xml/tutorial.xml"] =
        "<all><ManualTutorial id='1'><Step func='Halt'/></ManualTutorial></all>";
    memoryFiles()["xml/task_guide.xml"] = "<all><Guide id='6'><Step func='Halt'/></Guide></all>";
    ScreenOpeners::singleton(); // before the managers know each other, as at the game's start
    auto& tutorials = CTutorialManager::singleton();
    auto& guides = CTaskGuideManager::singleton();
    tutorials.onComplete();
    guides.RunGuide(6);
    ASSERT_TRUE(guides.isInGuide());
    tutorials.RunManualStep(1);
    EXPECT_FALSE(guides.isInGuide());
    EXPECT_TRUE(CTutorialUI::_getDialog());
}

TEST_F(TutorialFocus, OnlyTheControlInTheRingCanBeTapped)
{
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnRight"), true});
    tap(left);
    EXPECT_EQ(screen->taps, "");
    EXPECT_FALSE(focus->wasUsed(this));
    tap(right);
    EXPECT_EQ(screen->taps, "r"); // its own click, once
    EXPECT_TRUE(focus->wasUsed(this));
}

TEST_F(TutorialFocus, ATappedControlHoldsTheRingNoLonger)
{
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnRight"), true});
    tap(right); // it opens a question, say, and the script goes on there
    tap(left);
    EXPECT_EQ(screen->taps, "rl");
    EXPECT_TRUE(focus->wasUsed(this)); // should its step ask after all
}

TEST_F(TutorialFocus, AGuideTakesNoTapAway)
{
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnRight"), false});
    tap(left);
    EXPECT_FALSE(focus->wasUsed(this));
    tap(right);
    EXPECT_EQ(screen->taps, "lr");
}

TEST_F(TutorialFocus, AMereHintGoesWhenHeDoesSomethingElse)
{
    memoryFiles()["xml/tutorial.xml"] =
        "<all><ManualTutorial id='1'><Step func='Click' ui='two' node='m_pBtnRight' force='0'/>"
        "<Step func='Halt'/></ManualTutorial></all>";
    auto& tutorials = CTutorialManager::singleton();
    tutorials.onComplete();
    tutorials.RunManualStep(1);
    run(0.2);
    ASSERT_TRUE(focus->getFocus().control);
    tap(left);
    EXPECT_EQ(screen->taps, "l");
    EXPECT_FALSE(focus->getFocus().control);
}

TEST_F(TutorialFocus, AGuidePointsAtNothingThatIsGrey)
{
    memoryFiles()["xml/task_guide.xml"] =
        "<all><Guide id='6'><Step func='Click' ui='two' node='m_pBtnLeft'/></Guide></all>";
    auto& guides = CTaskGuideManager::singleton();
    guides.RunGuide(6);
    run(0.2);
    EXPECT_TRUE(focus->getFocus().control);
    screen->ui.gray("m_pBtnLeft", true); // he has paid for the level, and can't have the next
    run(0.2);
    EXPECT_FALSE(focus->getFocus().control);
    EXPECT_FALSE(guides.isInGuide());
}

TEST_F(TutorialFocus, NothingIsTakenAwayWhenItsControlIsGone)
{
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnRight"), true});
    screen->ui.hide("m_pBtnRight");
    tap(left);
    EXPECT_EQ(screen->taps, "l");
    focus->clear();
    tap(left);
    EXPECT_EQ(screen->taps, "ll");
}

TEST_F(TutorialFocus, WhatGoesAtTheFirstTouchWasTappedToo) // a harvest
{
    Widget* button = screen->ui.reader.FindWidget("m_pBtnLeft");
    focus->point({this, button, true, ""});
    run(0.1);
    View::singleton().touchBegan(0, View::singleton().toFrame(left));
    button->setVisible(false);
    run(1.5);
    EXPECT_TRUE(focus->isHeld(this));
    View::singleton().touchEnded(0, View::singleton().toFrame(left));
    EXPECT_FALSE(focus->isHeld(this));
    EXPECT_TRUE(focus->wasUsed(this));
}

TEST_F(TutorialFocus, TheHintHidesNeitherTheControlNorWhatIsToReadOrTap)
{
    memoryFiles()["ui/tutorial.csb"] =
        "panel - 0 0 768 1366\n  panel m_pPanelFocus 0 0 768 1366\n"
        "    panel m_pPanelHint 24 600 720 176\n      text m_pTextHint 0 0 9 9\n";
    memoryFiles()["ui/two.csb"] =
        "panel - 0 0 768 1366\n  text m_pTextPrice 100 800 500 40 \"12\"\n"
        "  button m_pBtnLeft 100 600 100 100\n  text m_pTextGain 100 340 500 40 \"7\"\n"
        "  button m_pBtnRight 100 900 60 60\n";
    screen->closeUI();
    focus->closeUI();
    run(1);
    screen = showUniqueDialog<TwoButtons>();
    focus = showUniqueDialog<CTutorialUI>();
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnLeft"), true, "hint"});
    run(0.5);
    const Node* hint = focus->ui.reader.FindController("m_pPanelHint");
    ASSERT_TRUE(hint);
    const float low = hint->getPosition().y, high = low + hint->getContentSize().h;
    for (const auto& [name, from, to] :
         {std::tuple{"price", 800, 840}, {"control", 600, 700}, {"gain", 340, 380}, {"other", 900, 960}})
        EXPECT_TRUE(high <= float(from) || low >= float(to)) << name << ": " << low << " to " << high;
}

TEST_F(ScreenTest, ATutorialLetsThePlayerFinishAndRead)
{
    const auto isFree = [] { return ScriptCondition::holdAll("NoDialog", {}); };
    ASSERT_TRUE(isFree());
    CSystemTip::showTid("tip"); // it would stand in the shade
    int halfSec = 0;
    for (; halfSec < 20 && !isFree(); ++halfSec)
        run(0.5);
    EXPECT_GT(halfSec, 2 * 3) << "what follows from it is still to be told";
    EXPECT_LT(halfSec, 20);
}

TEST_F(TutorialFocus, TheRingGoesWhenNoStepAsksForItAnyMore)
{
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnRight"), true});
    run(2);
    tap(left);
    EXPECT_EQ(screen->taps, "l");
}

TEST_F(TutorialFocus, WhoWaitsGoesOnWhenTheScreenIsClosedInAnotherWay)
{
    memoryFiles()["xml/steps.xml"] = "<all><Step wait='1'/><Step/></all>";
    const table::XmlFile steps("xml/steps.xml");
    StepState atEnd = StepState::Done;
    for (const auto* step : table::children(steps.root(), "Step")) {
        screen = showUniqueDialog<TwoButtons>();
        run(1);
        EXPECT_EQ(pointAt({step}, screen->ui.reader.FindWidget("m_pBtnLeft")), StepState::Waits);
        screen->closeDirectly();
        EXPECT_EQ(pointAt({step}, nullptr), std::exchange(atEnd, StepState::Lost));
    }
}

TEST_F(TutorialFocus, AStoryThatStaysLetsTheWantedTapThrough)
{
    memoryFiles()["xml/steps.xml"] = "<all/>";
    const table::XmlFile step("xml/steps.xml");
    showUniqueDialog<CTutorialOverlay>();
    run(1);
    tap(left);
    EXPECT_EQ(screen->taps, "");
    pointAt({step.root()}, screen->ui.reader.FindWidget("m_pBtnLeft"));
    run(0.3);
    tap(left);
    EXPECT_EQ(screen->taps, "l");
}

TEST_F(TutorialFocus, NoTalkIsReadByATapThatWasMeantForSomethingElse)
{
    memoryFiles()["xml/steps.xml"] = "<all/>";
    const table::XmlFile page("xml/steps.xml");
    auto* story = showUniqueDialog<CTutorialOverlay>();
    story->playFile({page.root()});
    run(0.1);
    tap(left);
    EXPECT_FALSE(story->wasTouched({page.root()}));
    run(0.3);
    tap(left);
    EXPECT_TRUE(story->wasTouched({page.root()}));
}

TEST_F(TutorialFocus, TheButtonOfAQuestionCanBePointedAt)
{
    EXPECT_FALSE(findTutorialControl("messagebox_ok", "m_pButtonConfirm"));
    CMessageBoxMgr::singleton().showConfirm({.text = "question", .stands = Stands::IsRead}, [] {});
    run(1);
    EXPECT_TRUE(findTutorialControl("messagebox_ok", "m_pButtonConfirm"));
}

TEST_F(ScreenTest, WhoTellsAStoryMayBeASkeleton)
{
    useSample(kEnglish);
    memoryFiles()["story.xml"] =
        "<Model parent='m_pPanelNpc' file='figures/wilkin.json' skin='herald'><Timeline name='cheer'/>"
        "<Timeline name='idle'/></Model>";
    const table::XmlFile script("story.xml");
    auto* story = showUniqueDialog<CTutorialOverlay>();
    story->loadFile("ui/guide_talk.csb");
    story->loadModel({script.root()});
    const Node* place = story->findByName("m_pPanelNpc");
    ASSERT_TRUE(place && !place->getChildren().empty());
    const auto* figure = dynamic_cast<const Skeleton*>(place->getChildren().front().get());
    ASSERT_TRUE(figure);
    std::string acts;
    for (int i = 0; i < 50; ++i, run(0.1))
        if (const std::string act = figure->getAnimation() + ' '; !acts.ends_with(act)) acts += act;
    EXPECT_TRUE(acts.starts_with("cheer idle cheer ")) << acts;
}

TEST_F(ScreenTest, AQuestionTakesOneAnswerAndTellsItOnce)
{
    std::string told;
    const auto answered = [&](bool isRight) { told += isRight ? 'r' : 'w'; };
    for (const char* answer : {"m_pBtnLeft", "m_pBtnRight"}) {
        auto* screen = showUniqueDialog<NpcQuestionAndAnswerUI>(
            {.question = {"question", {"one", "two"}, 2}, .answered = answered, .isOptional = false});
        Probe ui(screen);
        screen->onKeyBackImplement(); // he has to answer
        EXPECT_TRUE(screen->isOpen());
        ui.click(answer);
        ui.click("panel_touch_close");
        run(1);
        EXPECT_FALSE(NpcQuestionAndAnswerUI::_getDialog());
    }
    EXPECT_EQ(told, "wr");
}

TEST_F(ScreenTest, WhoTapsOnThroughAStoryDecidesNothingUnread)
{
    memoryFiles()["ui/guide_choice_1.csb"] = "panel - 0 0 768 1366\n  button m_pButtonYes 100 600 100 100\n";
    bool isDecided = false;
    const auto decidesByTap = [&] {
        const Vec2 at = View::singleton().toFrame({150, 650});
        View::singleton().touchBegan(0, at);
        View::singleton().touchEnded(0, at);
        return isDecided;
    };
    decidesByTap(); // on the line before
    showUniqueDialog<CGuideChoiceUI>({.chosen = [&](bool) { isDecided = true; }});
    run(0.6);
    EXPECT_FALSE(decidesByTap());
    run(2);
    EXPECT_TRUE(decidesByTap());
}

// Scripts of other servers use them, too.
TEST(ScriptWords, AllExist)
{
    static constexpr const char* kConditions[] = {
        "AtBigMap",
        "AtMainCity",
        "AtNoviceMap",
        "BuildBusy",
        "BuildFirst",
        "BuildLV",
        "BuildNum",
        "BuildsLevel",
        "CamelGuide",
        "CanWifeHunt",
        "ChapterCanComplete",
        "ChapterEnd",
        "ChapterOpen",
        "DefendNPC",
        "DefendTrade",
        "EnterHarem",
        "FirstClickMap",
        "FirstClickUnion",
        "ForClientVersion",
        "GatherResource",
        "GuideFortressAuto",
        "GuideJvdianDefeat",
        "GuideJvdianVictory",
        "GuideNewAdult",
        "GuideNewChild",
        "GuidePVE2Auto",
        "GuidePVE2End",
        "GuidePVE3Auto",
        "GuidePVE4Auto",
        "GuidePVE5Auto",
        "GuidePVEResult",
        "GuidePVEResultFail",
        "GuidePveAuto",
        "GuidePveMice",
        "HaveGoldWorker",
        "HeroAtHome",
        "HeroAtHomeEqual",
        "IsNodeVisible",
        "ItemExist",
        "JoinBattle",
        "JoinLeague",
        "LeaderSkillOpen",
        "NeverJoinLeague",
        "NewMarriage",
        "NoDialog",
        "NotExistUI",
        "NotJoinBattle",
        "NotProtectPeople",
        "OnlineTime",
        "OpenArea",
        "OpenUI",
        "PVEChallenged",
        "PowerTaskValid",
        "ProtectPeople",
        "RuinsBossOpen",
        "RuinsMineOpen",
        "SoldierNotHome",
        "TutorialDone",
        "TutorialNotDone",
        "WishActivity",
        "false",
        "start"};
    static constexpr const char* kActions[] = {
        "AddEffectNode",
        "BGM",
        "BattleMapFocusPos",
        "BuildingEffect",
        "BuildingSay",
        "Click",
        "CloseChapterAnimationUI",
        "CloseChapterOpenningUI",
        "CloseCityMenu",
        "ClosePlay",
        "CloseTutorialUI",
        "CloseUI",
        "Delay",
        "DispatchCustomEvent",
        "DoAccelerate",
        "DoMakeTrap",
        "DoTechResearch",
        "DoTenDraw",
        "DominionAttack",
        "EnterKingdomMap",
        "EnterMainCity",
        "EnterNoviceMap",
        "ExitHeroShowUI",
        "FocusDominionByPos",
        "FocusMapMarch",
        "FocusMapObjByID",
        "FocusMonsterByID",
        "FocusTradingMarch",
        "Halt",
        "HangupBattle",
        "HeroShowUI",
        "JoinLeague",
        "ListenForBuildDone",
        "LoadFile",
        "MainCityBurn",
        "MarkAsDone",
        "MiceGuideVisible",
        "MonsterFlyItem",
        "MoveMainCityMap",
        "NearestDominion",
        "NoviceMapBuilding",
        "NoviceMapFocusPos",
        "NoviceMapMarch",
        "NoviceMapRemoveMarch",
        "NoviceMapRemoveMonster",
        "NoviceMapScene",
        "NoviceMapSetMarchStatus",
        "PageAt",
        "OpenRuinsMap",
        "PlayAudio",
        "PlayBattleReport",
        "PlayChapterAnimation",
        "PlayFile",
        "ProviceMapAddArrowEffect",
        "ProviceMapAddDominionEffect",
        "PveMiceUse",
        "ScaleToNoviceIcon",
        "ScrollToRuinsDoor",
        "SetBuildStorage",
        "SetControl",
        "SetPlotButtonTipVisible",
        "SetTouchSwallow",
        "SetTutorialScrollEnabled",
        "SetVisible",
        "SetWifeScene",
        "ShowBattleResult",
        "ShowChapterAnimationUI",
        "ShowChapterOpenningUI",
        "ShowDialog",
        "ShowGuideChoice",
        "ShowGuideOpenningUI",
        "ShowNpcScienceEff",
        "ShowNpcWishEff",
        "ShowRewardEffect",
        "ShowRoleHeadSelectUI",
        "ShowTip",
        "SkipThisTutorial",
        "StoryFollowMapMarch",
        "StoryMoveKindomMap",
        "StoryMoveProvinceMap",
        "StorySetMapMarch",
        "StorySetProvinceMapBanner",
        "StorySetProvinceMapName",
        "StoryShowKindomMap",
        "StoryShowProvinceMap",
        "StoryZoomProvinceMap",
        "TouchEnable",
        "UnlockBuild",
        "WaitForBuildDone",
        "WaitForCustomEvent",
        "WaitForEnterCity",
        "WaitForEnterMap",
        "WaitForFocusDominion",
        "WaitForMapAlliance",
        "WaitForMapResource",
        "WaitForUI",
        "WaitForUIClose",
        "WifeBubble"};
    for (const char* name : kConditions)
        EXPECT_TRUE(ScriptCondition::find(name)) << name;
    for (const char* name : kActions)
        EXPECT_TRUE(ScriptAction::find(name) || ScriptGoal::find(name)) << name;
}
