// What a question is about may end while it is open. Then it closes, and nothing is thrown away, ended or paid for.
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/City/PatrolMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/LeagueSamples.h"
#include "UI/Child/ChildMarriageTaskUI.h"
#include "UI/Competition/Mobilization/MobilizationTaskUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Lord/CRoleUI.h"
#include "UI/Science/ScienceTreeSkill.h"
#include "UI/Soldier/CFariyProduceUI.h"
#include "UI/Soldier/HideSoldierUI.h"

namespace {
using Act = std::function<void(double sec)>; // runs the game for so long
struct EndingMatter {
    const char* name;
    void (*ask)(LocalServer& server, const Act& run);
    void (*end)(LocalServer& server);
    const char* request; // what "Yes" sends
};

constexpr uint64_t kChild = 9;
constexpr int kInfantry = 1;

void askToGiveUpTask(LocalServer& server, const Act& run)
{
    liveInLeague();
    server.obey("/event 630 now");
    run(1);
    mobilization().requestMobilizationActionTaskInfo();
    run(1);
    ASSERT_TRUE(mobilization().requestAcceptMobilizationTask(mobilization().getTasks().front().taskId));
    run(1);
    const auto own =
        Probe(showUniqueDialog<MobilizationTaskUI>()).cells<MobilizationTaskCell>("m_pPanelMine");
    ASSERT_EQ(own.size(), 1u);
    Probe(own[0]).click("m_pButtonAbandon");
}

void askToPart(LocalServer& server, const Act& run)
{
    CMSG_WIFE_SYNC_CHILD_INFO all;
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

const EndingMatter kMatters[] = {
    {"GiveUpATaskThatIsFinished", askToGiveUpTask, [](LocalServer& server) { server.obey("/pass 12"); },
     "CMSG_MOBILIZATION_GIVE_UP_TASK_REQUEST"},
    {"PartWhenTheWeddingIsReady", askToPart,
     [](LocalServer& server) {
         server.push(CMSG_WIFE_SYNC_CHILD_TASK_COMPLETE_INFO{
             .childId = kChild, .taskCompleteTime = uint64_t(server.now())});
     },
     "CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_REQUEST"},
    {"PayARansomThatHasRisen", askToPayRansom,
     [](LocalServer& server) {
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
         Probe(showUniqueDialog<ScienceTreeSkill_First>()).click("m_pBtnScience_1");
     },
     [](LocalServer&) { CScienceManager::singleton().sendGoldSpeedUp(); },
     "CMSG_SCIENCE_CANCEL_STUDY_REQUEST"},
};

class Question : public ScreenTest, public testing::WithParamInterface<EndingMatter> {
protected:
    Question()
    {
        enterSample();
        server.earn(kAttrGold, 10'000);
        GetParam().ask(server, [this](double sec) { run(sec); });
        run(1.2);
    }
    static bool isOpen() { return confirm() || CMessageBoxChoice::_getDialog(); }
    static void agree()
    {
        if (confirm()) return Probe(confirm()).click("m_pButtonConfirm");
        Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonYes");
    }

private:
    static CMessageBoxConfirm* confirm()
    {
        auto* box = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
        return box && box->isOpen() ? box : nullptr;
    }
};
} // namespace

TEST_P(Question, CanBeAnsweredWhileItsMatterStands)
{
    ASSERT_TRUE(isOpen());
    server.sent();
    agree();
    EXPECT_NE(server.sent().find(GetParam().request), std::string::npos);
}

TEST_P(Question, EndsWithItsMatter)
{
    ASSERT_TRUE(isOpen());
    GetParam().end(server);
    run(1.5);
    EXPECT_FALSE(isOpen());
}

INSTANTIATE_TEST_SUITE_P(All, Question, testing::ValuesIn(kMatters), [](const auto& info) {
    return std::string(info.param.name);
});
