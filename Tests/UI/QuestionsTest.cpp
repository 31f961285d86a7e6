// What a question is about may end while it is open. Then it closes, and nothing is thrown away, ended or paid for.
#include "LocalServer/Events/Counts.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/BankMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/PatrolMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/LeagueSamples.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Bank/BankInfoDetailUI.h"
#include "UI/Child/ChildMarriageTaskUI.h"
#include "UI/Child/ChildrenMainUI.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Competition/Mobilization/MobilizationTaskUI.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/League/LeagueManageUI.h"
#include "UI/Lord/CRoleUI.h"
#include "UI/Lord/Equipment/LordPieces.h"
#include "UI/Map/CMapTimeProgressInfo.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Science/ScienceTreeSkill.h"
#include "UI/Soldier/CFariyProduceUI.h"
#include "UI/Soldier/HideSoldierUI.h"
#include "UI/Wall/CCityDurableUI.h"

namespace {
using Act = std::function<void(double sec)>; // runs the game for so long
// One row of the table: how a question is brought up, what ends its matter meanwhile, and what
// agreeing sends. Both steps are plain function pointers, so the lambdas in the table capture
// nothing and are handed the server and the clock.
struct EndingMatter {
    // Becomes part of the test's name, where GoogleTest accepts neither spaces nor duplicates.
    const char* name;
    // Gets the clock because a pushed message needs time to be handled before the screen that
    // shows it is opened.
    void (*ask)(LocalServer& server, const Act& run);
    void (*end)(LocalServer& server);
    const char* request; // what "Yes" sends
};

constexpr uint64_t kChild = 9;
constexpr int kPlot = 71, kQueue = 3, kRing = 601, kPiece = 50;

// Goes the way a player would: join a league, start the event, fetch the tasks, accept the first
// and press its abandon button. A failed ASSERT leaves just this function, not the test; the test
// then notices that no box is open.
void askToGiveUpTask(LocalServer& server, const Act& run)
{
    liveInLeague();
    server.obey("/event 630 now");
    run(1);
    mobilization().requestMobilizationActionTaskInfo();
    run(1);
    // front() needs at least one task, so the answer to the request above must have come in by
    // now.
    mobilization().requestAcceptMobilizationTask(mobilization().getTasks().front().taskId);
    run(1);
    const auto own =
        Probe(showUniqueDialog<MobilizationTaskUI>()).cells<MobilizationTaskCell>("m_pPanelMine");
    ASSERT_EQ(own.size(), 1u);
    Probe(own[0]).click("m_pButtonAbandon");
}

void askToPart(LocalServer& server, const Act& run)
{
    CMSG_WIFE_SYNC_CHILD_INFO all;
    // The deadline is 9000 seconds ahead, far more than a test runs, so the engagement does not
    // lapse by itself.
    all.children[kChild] = {
        .childId = kChild,
        .headId = 1,
        .identityStatus = ChildDataManager::kEngaged,
        .partnerPlayerName = "Lady Nettle",
        .deadline = uint64_t(server.now() + 9000)};
    server.push(all);
    run(1);
    Probe(showUniqueDialog<ChildMarriageTaskUI>(kChild)).click("m_pBtnCancel");
}

// What the player's child and its partner are to each other.
CMSG_WIFE_SYNC_CHILD_INFO marriage(int status, int64_t deadline = 0)
{
    // Called twice in the divorce case: without a deadline for the married pair, then with one for
    // the pair that is parting. Nothing else differs, so the question has to react to the status
    // or the deadline.
    ChildInfo child{
        .childId = kChild,
        .headId = 1,
        .identityStatus = uint8_t(status),
        .partnerPlayerName = "Lady Nettle",
        .deadline = uint64_t(deadline)};
    child.task.completionResult = 1;
    CMSG_WIFE_SYNC_CHILD_INFO all;
    all.children[kChild] = child;
    return all;
}

void askForDivorce(LocalServer& server, const Act& run)
{
    server.push(marriage(ChildDataManager::kMarried));
    run(1);
    Probe nursery(showUniqueDialog<ChildrenMainUI>());
    nursery.click("m_pBtnMarried");
    nursery.click("m_pBtnDivorce");
}

void askToTrain(LocalServer&, const Act& run)
{
    // Borrows the gallery's "training" sample instead of setting up a barracks here. What it opens
    // must also be an IUniqueDialog, or the helper stops before the click.
    const auto sample = std::ranges::find(Samples::all(), std::string("training"), &Sample::name);
    auto* barracks = dynamic_cast<IUniqueDialog*>(sample->open());
    ASSERT_TRUE(barracks);
    run(1);
    Probe(barracks).click("m_pBtnFairyrevive_gold");
}

void rob(LocalServer& server)
{
    // Earning the negative of what is there leaves nothing: with 500 in stock, -500 is earned and
    // 0 remains.
    for (const int resource : LogicLordPrison::kResources)
        server.earn(resource, -server.has(resource));
}

void callRally(LocalServer& server)
{
    // Serves two rows: it ends the question about leaving the league, and it is the matter of the
    // one about calling off a rally.
    server.push(CMSG_SYNC_OWNER_BUILDUP{
        .buildups = {{.buildupId = 1, .buildupFlag = 1, .buildupEndTime = uint32_t(server.now() + 9000)}}});
}

void putBuilding(LocalServer& server, int level, BuildingState state, int secondsLeft = 0)
{
    // Both buildings are sent again on each call, and just the one on kPlot varies. Upgrading with
    // 0 seconds left means that the time is up although the level has not risen yet.
    CMSG_BUILDING_INFO all;
    all.buildings.push_back({.position = 1, .kind = 1, .level = 8});
    all.buildings.push_back(
        {.position = kPlot,
         .kind = 52,
         .level = int16_t(level),
         .secondsLeft = secondsLeft,
         .state = int8_t(state)});
    server.push(all);
}

void askToStopBuilding(LocalServer& server, const Act& run)
{
    constexpr int kStop = 7;
    // Two rows start from this upgrade. One ends it at level 7 and idle, the other leaves it at
    // level 6 and upgrading but without time left; the question must close either way.
    putBuilding(server, 6, kUpgrading, 9000);
    run(1);
    COpeatorBuilding::singleton().command(kStop, kPlot);
}

void invest(LocalServer& server, int64_t secondsLeft)
{
    // A negative number puts the end into the past: -1 makes the investment due since one second.
    server.push(CMSG_INVEST_INFO{
        .goldAmount = 100, .planIndex = 1, .investEndTime = server.now() + secondsLeft, .bankLevel = 1});
}

void askToPayRansom(LocalServer& server, const Act& run)
{
    server.push(CMSG_LORD_CATCH_BASE_SYN{
        .ransomFood = 10,
        .startTime = server.now(),
        .endTime = server.now() + 9000,
        .captorId = 1004,
        .state = LogicLordPrison::kCaptured});
    run(1);
    Probe(showUniqueDialog<CRoleUI>()).click("m_pBtnAcceptWant");
}

// Each row pairs a question with an event that makes its answer pointless or changes its terms.
// Both tests below run over the whole table, so a new question needs no more than a new row.
const EndingMatter kMatters[] = {
    {"GiveUpATaskThatIsFinished", askToGiveUpTask,
     [](LocalServer& server) { countForTask(server, CommonTask::Food, 10'000); },
     "CMSG_MOBILIZATION_GIVE_UP_TASK_REQUEST"},
    {"PartWhenTheWeddingIsReady", askToPart,
     [](LocalServer& server) {
         server.push(CMSG_WIFE_SYNC_CHILD_TASK_COMPLETE_INFO{
             .childId = kChild, .taskCompleteTime = uint64_t(server.now())});
     },
     "CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_REQUEST"},
    {"PayARansomThatHasRisen", askToPayRansom,
     [](LocalServer& server) {
         // Changes a copy and pushes it whole, so captor, times and state stay and just the price
         // moves, from 10 to 1000 food. The lord is still a captive, yet the box must close, or
         // "Yes" would accept a price that was not shown.
         auto own = LogicLordPrison::singleton().getLordCatchBaseInfo();
         own.ransomFood *= 100;
         server.push(own);
     },
     "CMSG_LORD_PAY_RANSOM_REQUEST"},
    {"CallAPatrolBackThatIsHome",
     [](LocalServer& server, const Act& run) {
         server.push(CMSG_SYNC_PATROL_INFO{.level = 1, .endTime = server.now() + 9000});
         run(1);
         Probe(showUniqueDialog<HideSoldierUI>()).click("m_pBtnUndo");
     },
     [](LocalServer& server) { server.push(CMSG_SYNC_PATROL_INFO{}); }, "CMSG_CANCEL_PATROL_REQUEST"},
    {"StopAResearchThatIsDone",
     [](LocalServer&, const Act&) {
         // Nothing is pushed or run first, so the research must already be going when the case
         // begins. It ends through the player's own speed-up, not through a pushed message.
         Probe(showUniqueDialog<ScienceTreeSkill_First>()).click("m_pBtnScience_1");
     },
     [](LocalServer&) { CScienceManager::singleton().sendGoldSpeedUp(); },
     "CMSG_SCIENCE_CANCEL_STUDY_REQUEST"},
    {"StopABuildingThatStands", askToStopBuilding, [](LocalServer& server) { putBuilding(server, 7, kIdle); },
     "CMSG_BUILDING_OPERAT_REQUEST"},
    {"StopABuildingWhoseTimeIsUp", askToStopBuilding,
     [](LocalServer& server) { putBuilding(server, 6, kUpgrading); }, "CMSG_BUILDING_OPERAT_REQUEST"},
    {"TrainForWhatHeHasBeenRobbedOf", askToTrain, rob, "CMSG_SOLDIER_GOLD_PRODUCE_REQUEST"},
    {"LeaveALeagueWhoseRallyHasBegun",
     [](LocalServer&, const Act& run) {
         liveInLeague();
         run(1);
         Probe(showUniqueDialog<LeagueManageUI>()).click("m_pBtnExit");
     },
     callRally, "CMSG_EXIT_LEAGUE"},
    {"CallOffARallyThatHasSetOff",
     [](LocalServer& server, const Act& run) {
         callRally(server);
         run(1);
         // at(0) throws when there is no entry, so the second before it must have turned the
         // pushed rally into one.
         CMapTimeProgressInfo::act(CMapTimeProgressInfo::getAll().at(0));
     },
     [](LocalServer& server) { server.push(CMSG_SYNC_OWNER_BUILDUP{}); }, "CMSG_EXIT_BUILDUP"},
    {"CallTroopsHomeThatComeAnyway",
     [](LocalServer& server, const Act& run) {
         // The same queue number goes into the recall and into the message that stops the
         // collecting; that ties the end to this question.
         server.push(CMSG_NOTIFY_COLLECT_INFO{.totalTime = 900, .remainingTime = 900, .queueId = kQueue});
         run(1);
         askAndRecall(kQueue);
     },
     [](LocalServer& server) { server.push(CMSG_NOTIFY_STOP_COLLECT{.queueId = kQueue}); },
     "CMSG_BACK_DEFEND"},
    {"GiveUpAnInvestmentThatIsDue",
     [](LocalServer& server, const Act& run) {
         invest(server, 9000);
         run(1);
         Probe(showUniqueDialog<BankInfoDetailUI>(1)).click("m_pBtnGiveUp");
     },
     [](LocalServer& server) { invest(server, -1); }, "CMSG_INVEST_CANCEL_REQUEST"},
    {"HurryALordWhoIsHome",
     [](LocalServer& server, const Act& run) {
         server.push(CMSG_LORD_CATCH_BASE_SYN{
             .startTime = server.now(),
             .endTime = server.now() + 9000,
             .state = LogicLordPrison::kReturning});
         run(1);
         Probe(showUniqueDialog<CRoleUI>()).click("m_pBtnReturn");
     },
     [](LocalServer& server) { server.push(CMSG_LORD_CATCH_BASE_SYN{}); }, "CMSG_LORD_BACK_LORD_REQUEST"},
    {"DivorceWhoIsLeavingAlready", askForDivorce,
     [](LocalServer& server) { server.push(marriage(ChildDataManager::kParting, server.now() + 9000)); },
     "CMSG_WIFE_CHILD_MARRY_DIVORCE_REQUEST"},
    {"PutOutAFireThatIsOut",
     [](LocalServer& server, const Act& run) {
         server.push(CMSG_SYN_CITYDEFENSE_FIRE{.fireTime = 9000});
         run(1);
         Probe(showUniqueDialog<CCityDurableUI>()).click("m_pBtnGold");
     },
     [](LocalServer& server) { server.push(CMSG_SYN_CITYDEFENSE_FIRE{}); }, "CMSG_OUTFIRE_REQUEST"},
    {"DestroyAPieceThatHeWears",
     [](LocalServer& server, const Act& run) {
         // The piece is first reported as owned, and the end reports the same pair as worn. It
         // still exists, but the question about destroying it must not stay open.
         server.push(CMSG_LORD_NEW_EQUIP_SYN{.equips = {{kPiece, kRing}}});
         run(1);
         askToDestroy(kPiece);
     },
     [](LocalServer& server) {
         server.push(CMSG_LORD_EQUIP_SYN{.worn = {{{kPiece, kRing}, 0}}});
     },
     "CMSG_LORD_EQUIP_DECOMPOSE"},
};

// GoogleTest builds the fixture anew for each test and row, so the constructor's setup is repeated
// for each pairing. The tests differ in what happens once the box is open.
class Question : public ScreenTest, public testing::WithParamInterface<EndingMatter> {
protected:
    Question()
    {
        enterSample();
        // Comes before the question, so that an answer with a price in gold finds some in hand.
        server.earn(kAttrGold, 10'000);
        GetParam().ask(server, [this](double sec) { run(sec); });
        run(1.2);
    }
    // The rows lead to two kinds of box, and a test does not care which one it got.
    static bool isOpen() { return confirm() || CMessageBoxChoice::_getDialog(); }
    static void agree()
    {
        if (confirm()) return Probe(confirm()).click("m_pButtonConfirm");
        Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonYes");
    }

private:
    static CMessageBoxConfirm* confirm()
    {
        // Finding the box by name is not enough: one that is there but not open counts as none.
        auto* box = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
        return box && box->isOpen() ? box : nullptr;
    }
};
} // namespace

TEST_P(Question, CanBeAnsweredWhileItsMatterStands)
{
    ASSERT_TRUE(isOpen());
    // Reads off what the setup has sent, so that the next read is about the answer.
    server.sent();
    // No time runs between the click and the check, so the request has to go out at once.
    agree();
    EXPECT_NE(server.sent().find(GetParam().request), std::string::npos);
}

TEST_P(Question, EndsWithItsMatter)
{
    ASSERT_TRUE(isOpen());
    GetParam().end(server);
    // Nobody presses a button here; the box has 1.5 seconds to notice the end and close by itself.
    run(1.5);
    EXPECT_FALSE(isOpen());
}

// Names the cases after their rows, as in All/Question.EndsWithItsMatter/PutOutAFireThatIsOut.
INSTANTIATE_TEST_SUITE_P(All, Question, testing::ValuesIn(kMatters), [](const auto& info) {
    return std::string(info.param.name);
});

TEST_F(ScreenTest, AQuestionOutlastsALoginThatTellsTheEndAnew)
{
    RunningJob job{.endSec = SSTimer::getTimeCountSEC() + 300, .totalSec = 300};
    // The lambda holds the job by reference, so stands() sees the changes made below.
    const Stands stands = whileRuns([&] { return job; });
    job.endSec += 3; // it was heard so late
    EXPECT_TRUE(stands());
    // The end is now 63 seconds later than at first, too much to be the same job heard late.
    job.endSec += 60; // another one
    EXPECT_FALSE(stands());
}
