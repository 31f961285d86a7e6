#include "Config/Building.h"
#include "Logic/CLoadingManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Tests/World.h"

static bool s_isThere[3], s_wasTapped[3]; // three buttons

static StepState tap(const ScriptStep& s)
{
    const int button = s.number("button");
    if (s_wasTapped[button]) return s_wasTapped[button] = false, StepState::Done;
    return s_isThere[button] ? StepState::Waits : StepState::Lost;
}

static const ScriptAction s_tap("Tap", nullptr, tap, [](auto& s) { return s_isThere[s.number("button")]; });
static std::vector<int64_t> s_stagedMs;
static const ScriptAction s_stage("Stage", [](auto&) { s_stagedMs.push_back(SSTimer::getTimeCountMS()); });
static const ScriptCondition s_never("Never", [](auto&) { return false; });
static const ScriptCondition s_away("AtMainCity", [](auto&) { return false; });
static const ScriptEvent s_event("CakeBurnt");
static bool s_hasCake = false;
static const ScriptCondition s_baked("HasCake", [](auto&) { return s_hasCake; });
static const ScriptGoal s_cake("GetCake", [](auto&) -> const char* {
    return s_hasCake ? nullptr : s_isThere[0] ? "InKitchen" : "Outside";
});

namespace {
class Tutorial : public World {
protected:
    Tutorial()
    {
        for (int i = 0; i < 3; ++i)
            s_isThere[i] = s_wasTapped[i] = false;
        s_hasCake = false;
        server.isNewPlayer = true;
    }
    void begin(const std::string& script)
    {
        memoryFiles()["xml/tutorial.xml"] = "<all skiptime='5000'>" + script + "</all>";
        tutorials.onComplete();
        enter();
        run(1);
        server.sent();
    }
    void tapButton(int button)
    {
        s_wasTapped[button] = true;
        run(0.3);
    }
    void order(int closed) // the button's window closes, and the answer is late
    {
        server.once<CMSG_BUILDING_OPERAT_REQUEST>([](auto&) {});
        server.delayMs = 3500;
        MessageSubject::singleton().send(CMSG_BUILDING_OPERAT_REQUEST{});
        s_isThere[closed] = false;
        run(3);
    }
    PlotTaskManager& plot = PlotTaskManager::singleton(); // tutorials wait for its news
    CTutorialManager& tutorials = CTutorialManager::singleton();
};
} // namespace

TEST_F(Tutorial, TheFirstThatMayBeginRunsOnceAndTheServerRemembersIt)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='start,Never'/><Tutorial id='2' cond='start,!Never'><Step "
          "func='Tap'/></Tutorial>");
    EXPECT_TRUE(tutorials.isInTutorial());
    tapButton(0);
    EXPECT_FALSE(tutorials.isInTutorial());
    EXPECT_EQ(server.sent(), "CMSG_COMPLETE_GUIDE_REQUEST 2 0");
    run(5);
    EXPECT_FALSE(tutorials.isInTutorial());
    EXPECT_FALSE(tutorials.isTutorialDone(1));
}

TEST_F(Tutorial, WhatWaitsForNothingIsDoneTogether)
{
    s_stagedMs.clear();
    begin("<Tutorial id='1' cond='start'><Step func='Stage'/><Step func='Stage'/><Step func='Tap'/>"
          "<Step func='Stage'/></Tutorial>");
    ASSERT_EQ(s_stagedMs.size(), 2u);
    EXPECT_EQ(s_stagedMs[0], s_stagedMs[1]);
}

TEST_F(Tutorial, WhoeverLosesTheWayIsLedBackToIt)
{
    s_isThere[0] = s_isThere[1] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap' button='0'/><Step func='Tap' button='1'/>"
          "<Step func='Tap' button='2'/></Tutorial>");
    tapButton(0);
    s_isThere[1] = false; // its window was closed
    run(2);
    s_isThere[1] = true;
    tapButton(1); // the first button is asked for again: this one does not count
    EXPECT_TRUE(tutorials.isInTutorial());
    tapButton(0);
    s_isThere[2] = true;
    run(0.3);
    tapButton(2);
    EXPECT_FALSE(tutorials.isInTutorial());
}

TEST_F(Tutorial, WhatHeDoesInHisOwnWayIsPassedOver)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap' button='0' cond='!HasCake'/><Step "
          "func='Stage'/></Tutorial>");
    s_isThere[0] = false;
    run(0.3);
    s_stagedMs.clear();
    s_hasCake = true;
    run(0.3);
    EXPECT_FALSE(s_stagedMs.empty());
}

TEST_F(Tutorial, AGuideBeginsWhenATutorialSoonEnds)
{
    memoryFiles()["xml/task_guide.xml"] = "<all><Guide id='6'><Step func='Tap' button='1'/></Guide></all>";
    auto& guides = CTaskGuideManager::singleton();
    s_isThere[0] = s_isThere[1] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap' button='0'/></Tutorial>"
          "<ManualTutorial id='2'><Step func='Tap' button='0'/></ManualTutorial>");
    for (const bool isSoon : {false, true}) {
        guides.RunGuide(6);
        run(isSoon ? 1 : 5);
        EXPECT_FALSE(guides.isInGuide());
        tapButton(0);
        EXPECT_EQ(guides.isInGuide(), isSoon);
        if (!isSoon) tutorials.RunManualStep(2);
    }
}

TEST_F(Tutorial, WhoAwaitsAnAnswerIsNotLedBackToWhatHeHasDone)
{
    s_isThere[0] = s_isThere[1] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap' button='0'/><Step func='Tap' "
          "button='1'/></Tutorial>");
    tapButton(0);
    order(1);
    s_isThere[1] = true;
    run(0.3);
    tapButton(1);
    EXPECT_FALSE(tutorials.isInTutorial());
}

TEST_F(Tutorial, WhoseLineIsAwayIsNotLost)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap' button='0'/></Tutorial>");
    CLoadingManager::singleton().setGlobalLoading(CMSG_USERINFO_RETURN{}.id);
    s_isThere[0] = false; // the spinner takes the taps
    run(10);
    EXPECT_TRUE(tutorials.isInTutorial());
}

TEST_F(Tutorial, AGoalStaysWhereItIsWhileAnAnswerIsAwaited)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='start'><Step func='GetCake'><InKitchen func='Tap' button='1'/><Outside "
          "func='Stage'/></Step></Tutorial>");
    s_stagedMs.clear();
    order(0);
    EXPECT_TRUE(s_stagedMs.empty());
    run(0.8);
    EXPECT_FALSE(s_stagedMs.empty());
}

TEST_F(Tutorial, NothingIsLockedWhenNoStepCanBeDone)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap' button='0'/></Tutorial>");
    s_isThere[0] = false;
    run(10);
    EXPECT_FALSE(tutorials.isInTutorial()); // it rests, and is not done
    EXPECT_FALSE(tutorials.isTutorialDone(1));
    s_isThere[0] = true;
    run(61);
    EXPECT_TRUE(tutorials.isInTutorial());
}

TEST_F(Tutorial, AReloadEndsItAndItBeginsAnew)
{
    s_isThere[0] = s_isThere[1] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap' button='0'/><Step func='Tap' "
          "button='1'/></Tutorial>");
    tapButton(0);
    GameReloadManager::singleton().doReloaded();
    EXPECT_FALSE(tutorials.isInTutorial());
    tutorials.onComplete();
    enter();
    run(1);
    tapButton(1);
    EXPECT_TRUE(tutorials.isInTutorial()); // the first button comes first again
}

TEST_F(Tutorial, WhatTheServerHasNotHeardOfIsToldAgain)
{
    begin("<Tutorial id='1' cond='start'/>");
    run(1);
    server.sent();
    server.push(CMSG_SYN_ALL_COMPLETE_GUIDE{.guideIds = {7}}); // the line broke as it ended
    run();
    EXPECT_EQ(server.sent(), "CMSG_COMPLETE_GUIDE_REQUEST 1 0");
}

TEST_F(Tutorial, OnlyOneOfThoseAtTheStartRuns)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap'/></Tutorial><Tutorial id='2' cond='start'/>");
    tapButton(0);
    run(2);
    EXPECT_EQ(server.sent(), "CMSG_COMPLETE_GUIDE_REQUEST 1 0");
}

TEST_F(Tutorial, HowLongNewcomersStayIsRecorded)
{
    memoryFiles()["xml/tutorial.xml"] = "<all RecordTime='5;1334'/>"; // minutes; he came today
    tutorials.onComplete();
    server.setExtra(kExtraClientVersion, 2'010'000);
    enter();
    server.sent();
    for (const auto& [seconds, record] : {std::pair(1, "90005 0"), {60, "91334 0"}}) {
        run(seconds);
        const std::string sent = server.sent(); // beside what else the city tells
        EXPECT_NE(sent.find(std::string("CMSG_COMPLETE_GUIDE_REQUEST ") + record), sent.npos) << sent;
    }
}

TEST_F(Tutorial, WhoHasPassedTheBeginningNeedsNoLessonForNewcomers)
{
    begin("<Tutorial id='1' cond='AtMainCity,TutorialNotDone' not_id='9' forNew='1'/>"
          "<Tutorial id='2' cond='AtMainCity,Never' forNew='1'/><Tutorial id='3' cond='AtMainCity'/>");
    tutorials.SkipTutorialForOldVersion();
    EXPECT_EQ(server.sent(), "CMSG_COMPLETE_GUIDE_REQUEST 1 1");
}

TEST_F(Tutorial, SkippingEndsTheWholeGroup)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='start' skip='1' group='4'><Step func='Tap'/></Tutorial>"
          "<Tutorial id='2' cond='start' skip='1' group='4'/><Tutorial id='3' cond='Never' group='4'/>"
          "<Tutorial cond='Never' skip='1' group='4'/>");
    tutorials.SkipAllStep();
    EXPECT_EQ(server.sent(), "CMSG_COMPLETE_GUIDE_REQUEST 1 1\nCMSG_COMPLETE_GUIDE_REQUEST 2 1");
    run(2);
    EXPECT_FALSE(tutorials.isInTutorial());
}

TEST_F(Tutorial, AGoalLeadsOnFromWhereverThePlayerStands)
{
    begin("<Tutorial id='1' cond='start'><Step func='GetCake'><Outside func='Tap' button='1'/>"
          "<InKitchen func='Tap' button='2'/></Step></Tutorial>");
    s_isThere[0] = true; // in the kitchen now
    run(0.3);
    tapButton(2);
    EXPECT_TRUE(tutorials.isInTutorial()); // once more: there is no cake yet
    s_hasCake = true;
    run(0.3);
    EXPECT_FALSE(tutorials.isInTutorial());
}

TEST_F(Tutorial, AStepIsPassedOverWhenItsConditionFailsAndRunsWhenNobodyKnowsIt)
{
    s_isThere[1] = s_isThere[2] = true;
    begin("<Tutorial id='1' cond='start'><Step func='GetCake' cond='Never'><Outside func='Tap' button='1'/>"
          "</Step><Step func='Tap' button='2' cond='IsFullMoon'/></Tutorial>");
    EXPECT_TRUE(tutorials.isInTutorial());
    tapButton(2);
    EXPECT_FALSE(tutorials.isInTutorial());
}

TEST_F(Tutorial, TheServerGetsTimeToBeginWhatWasOrdered)
{
    begin("<Tutorial id='1' cond='start'><Step func='WaitForBuildDone' idx='52'/></Tutorial>");
    EXPECT_TRUE(tutorials.isInTutorial()); // nobody builds yet
    run(3);
    EXPECT_FALSE(tutorials.isInTutorial());
}

TEST_F(Tutorial, OneOfSeveralNewFarmsIsEnough)
{
    memoryFiles()[CClientBuildingConfigManager::file] =
        "<r><item build_Type='51'><info level='1'/></item><item build_Type='52'><info level='1'/></item></r>";
    CBuildingDataManager::singleton();
    begin("<Tutorial id='1' cond='start'><Step func='WaitForBuildDone' idx='52'/></Tutorial>");
    server.push(CMSG_BUILDING_INFO{
        .buildings = {
            {.position = 71, .kind = 52, .level = 1, .secondsLeft = 50, .state = kConstructing},
            {.position = 72, .kind = 52, .level = 1, .secondsLeft = 5000, .state = kConstructing},
            {.position = 73, .kind = 51, .level = 1, .secondsLeft = 10, .state = kConstructing}}});
    run(5);
    server.push(CMSG_BUILDING_OPERAT_RETURN{
        .operation = int8_t(BuildingOperation::FinishBuilding),
        .building = {.position = 73, .kind = 51, .level = 1}});
    run(1);
    EXPECT_TRUE(tutorials.isInTutorial());
    server.push(CMSG_BUILDING_OPERAT_RETURN{
        .operation = int8_t(BuildingOperation::FinishBuilding),
        .building = {.position = 71, .kind = 52, .level = 1}});
    run();
    MainThread::run();
    run(1);
    EXPECT_FALSE(tutorials.isInTutorial());
}

TEST_F(Tutorial, AnEventCountsForOneStep)
{
    s_stagedMs.clear();
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='start'><Step func='Tap'/><Step func='Stage' cond='CakeBurnt'/>"
          "<Step func='Stage' cond='CakeBurnt'/></Tutorial>");
    raise("CakeBurnt");
    tapButton(0);
    run(1);
    EXPECT_FALSE(tutorials.isInTutorial());
    EXPECT_EQ(s_stagedMs.size(), 1u);
}

TEST_F(Tutorial, AnEventCountsUntilATutorialHasBegunWithIt)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='CakeBurnt' client='1'><Step func='Tap'/></Tutorial>");
    EXPECT_FALSE(tutorials.isInTutorial());
    raise("CakeBurnt");
    run(1);
    EXPECT_TRUE(tutorials.isInTutorial());
    tapButton(0);
    run(1);
    EXPECT_FALSE(tutorials.isInTutorial()); // it may come again, with the next event
}

TEST_F(Tutorial, TheFirstTapOnTheMapCountsForAllThatWaitForIt)
{
    s_isThere[0] = true;
    begin("<Tutorial id='1' cond='FirstClickMap'><Step func='Tap'/></Tutorial>"
          "<Tutorial id='2' cond='FirstClickMap'><Step func='Tap'/></Tutorial>");
    EXPECT_FALSE(tutorials.isInTutorial());
    raise("ClickMainUIMapButton");
    for (int id = 1; id <= 2; ++id) {
        run(1);
        EXPECT_TRUE(tutorials.isInTutorial());
        tapButton(0);
        EXPECT_TRUE(tutorials.isTutorialDone(id));
    }
}
