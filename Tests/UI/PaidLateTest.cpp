// The answer is late, the player closes the screen, opens it again and pays for the same once more: it is sold once.
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/MessageBox/SpendGold.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/CMainUI.h"

namespace {
// The name of a sample from Samples::all() and the button on its screen that pays.
struct Payment {
    const char *sample, *button;
};
const Payment kPayments[] = {
    {"training", "m_pBtnFairyrevive_gold"},
    {"upgrade", "m_pBtnBuildnow"},
    {"second builder", "m_pBtnGoldPay"},
    {"smithy", "m_pBtnForgeQuick0"},
    {"hero books", "m_pBtnOk"},
};

class PaidLate : public ScreenTest, public testing::WithParamInterface<Payment> {
protected:
    // One whole visit: opens the screen, pays and closes what is open without waiting for the
    // answer. A second call therefore meets a screen that has been opened anew.
    void pay()
    {
        const auto sample = std::ranges::find(Samples::all(), std::string(GetParam().sample), &Sample::name);
        ASSERT_NE(sample, Samples::all().end());
        auto* screen = dynamic_cast<IUniqueDialog*>(sample->open());
        ASSERT_TRUE(screen);
        run(1);
        // Throws away what opening the screen has sent, so that the next sent() tells of the
        // payment.
        server.sent();
        Probe(screen).click(GetParam().button);
        auto* question = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
        // Some payments may ask first and others not; both ways end with the order given.
        if (question && question->isOpen()) Probe(question).click("m_pButtonConfirm");
        for (IUniqueDialog* open : UIManager::singleton().getOpenScreens())
            open->closeDirectly();
    }
};
} // namespace

TEST_P(PaidLate, IsSoldOnce)
{
    enterSample();
    server.earn(kAttrGold, 10'000);
    run(1);
    // Longer than both visits, which run one second each, so the second payment is made while the
    // first is still unanswered.
    server.delayMs = 6000;
    pay();
    const std::string sent = server.sent();
    EXPECT_NE(sent, "");
    tell(CMSG_KEEP_LIVE_TEST{}); // the server has other things to say
    pay();
    const std::string again = server.sent();
    EXPECT_TRUE(again.empty() || again.starts_with("CMSG_KEEP_LIVE_TEST")) << again;
}
INSTANTIATE_TEST_SUITE_P(All, PaidLate, testing::ValuesIn(kPayments), [](const auto& info) {
    // Test names can't hold spaces: "second builder" becomes "second_builder".
    std::string name = info.param.sample;
    std::ranges::replace(name, ' ', '_');
    return name;
});

TEST_F(ScreenTest, GoldLeavesTheCitysHeaderAtOnce)
{
    enterSample();
    Probe city(showUniqueDialog<CMainUI>());
    const auto sample = std::ranges::find(Samples::all(), std::string("training"), &Sample::name);
    Probe barracks(dynamic_cast<IUniqueDialog*>(sample->open()));
    run(1);
    soldiers().setShowCostTip(false); // he wants no question any more
    const std::string before = city.text("m_pTextGoldnum");
    // No time runs between the click and the last check, so the header has to change before the
    // server has answered.
    server.delayMs = 6000;
    barracks.click("m_pBtnFairyrevive_gold");
    EXPECT_NE(city.text("m_pTextGoldnum"), before);
}

TEST_F(ScreenTest, AnOrderThatAwaitsItsAnswerSpendsNothingMore)
{
    enterSample();
    server.earn(kAttrGold, 1000);
    run(1);
    server.delayMs = 6000;
    // The second round comes 0.3 seconds later, with the first order still open. What he can spend
    // has to stay 100 below what he has, not 200, and another message in between must not release
    // the 100.
    for (int i = 0; i < 2; ++i, run(0.3)) {
        spendGold(100, [] { MessageSubject::singleton().send(CMSG_EMPLOY_WORKER_REQUEST{}); });
        tell(CMSG_KEEP_LIVE_TEST{}); // the server has other things to say
        EXPECT_EQ(GetMainPlayer()->getResValue(kAttrGold), GetMainPlayer()->getValue(kAttrGold) - 100);
    }
}
