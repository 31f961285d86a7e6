#include "App/AuthManager.h"
#include "Config/Version.h"
#include "Engine/Widgets/WebView.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/CGlobalControl.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Question.h"
#include "Protocol/Events/AskAnswerMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/EventOperations/EventOperationsPageSign.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Help/CNewHelpUI.h"
#include "UI/Foundation/Notices/CMarqueeUI.h"
#include "UI/Foundation/Notices/CUpdateWebUI.h"
#include "UI/Foundation/Notices/CWebUI.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/SlowAnswer.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Watchtower/CWatchTowerUI.h"

namespace {

class Notices : public ScreenTest {
protected:
    Notices()
    {
        ScreenOpeners::singleton();
        memoryFiles()["ui/map_bg_new.csb"] = "panel - 0 0 768 1366\n"; // the city's
    }
    CGameLogic& game = CGameLogic::singleton();
};

struct HelpedScreen final : UniqueDialog<HelpedScreen> {
    HelpedScreen() : UniqueDialog({.layout = "helped.csb"}) {}
};

// A window with a list of 100 in 200 points
const char kHelpLayout[] = "panel - 0 0 768 1366\n"
                           "  panel m_pPanelContent 0 0 500 200 pin=centre\n"
                           "    list m_pListView 0 50 500 100 pin=top,bottom\n"
                           "      text m_pTextHelp 0 0 500 40 \"\"\n";

} // namespace

// News

TEST_F(Notices, NewsComeInTheirOrderAndLeaveAFightAlone)
{
    showUniqueDialog<NewCityMapUI>();
    std::string told;
    const auto tell = [&](News kind, const char* name) {
        tellNews(kind, [&told, name] { return told += name, showUniqueDialog<HelpedScreen>(); });
    };
    std::optional<Undisturbed> fight(std::in_place);
    tell(News::Invitation, "share ");
    tell(News::LordLevel, "lord ");
    tellNews(News::Barracks, [] { return nullptr; }); // it has been torn down since
    tell(News::LevelReward, "castle ");
    run(10);
    EXPECT_EQ(told, "");
    fight.reset();
    run(1);
    EXPECT_EQ(told, "") << "before he has seen how it ended";
    run(2);
    for (const char* expected : {"castle ", "castle lord ", "castle lord share "}) {
        EXPECT_EQ(told, expected);
        ASSERT_TRUE(HelpedScreen::_getDialog());
        HelpedScreen::_getDialog()->closeDirectly();
        run(1);
    }
    EXPECT_FALSE(isNewsWaiting());
}

TEST_F(Notices, NewsAreNotClosedByATapThatWasMeantForSomethingElse)
{
    memoryFiles()["helped.csb"] = "panel - 0 0 768 1366\n  panel touchclose 0 0 768 1366\n";
    const auto isOpenAfterTap = [this] {
        Touch finger(0, {100, 100});
        EventDispatcher::singleton().touchBegan(finger);
        EventDispatcher::singleton().touchEnded(finger);
        run(0.1);
        return HelpedScreen::_getDialog() != nullptr;
    };
    tellNews(News::Game, [] { return showUniqueDialog<HelpedScreen>(); });
    while (!HelpedScreen::_getDialog())
        run(0.1);
    EXPECT_TRUE(isOpenAfterTap());
    run(1);
    EXPECT_TRUE(isOpenAfterTap());
}

TEST_F(Notices, QuestionsLeaveAFightAloneAndComeOneAfterTheOther)
{
    const auto isAsked = [] {
        const auto* box = CUIDialogManager::getUIByName("messagebox_ok");
        return box && box->isOpen();
    };
    std::optional<Undisturbed> fight(std::in_place);
    askPlayer({.textId = "camel"});
    const auto over = askPlayer({.textId = "over"});
    askPlayer({.textId = "guest"});
    run(2);
    EXPECT_FALSE(isAsked());
    Questions::singleton().withdraw(over);
    fight.reset();
    for (const char* text : {"camel", "guest"}) {
        run(2);
        ASSERT_TRUE(isAsked());
        Probe box(CUIDialogManager::getUIByName("messagebox_ok"));
        EXPECT_EQ(box.text("m_pTextshuoming"), text);
        box.click("m_pButtonConfirm");
    }
    run(2);
    EXPECT_FALSE(isAsked());
}

TEST_F(Notices, NewsWaitForTheWindowsThatGreetThePlayer)
{
    auto& windows = CPopWindowManager::singleton();
    windows.regObserver(kPopVipLogin, [] { showUniqueDialog<HelpedScreen>(); });
    windows.openNextWindow();
    bool isTold = false; // what was built overnight
    tellNews(News::LevelReward, [&]() -> IUniqueDialog* { return isTold = true, nullptr; });
    run(2);
    EXPECT_FALSE(isTold);
    HelpedScreen::_getDialog()->closeDirectly();
    run(1);
    EXPECT_TRUE(isTold);
}

TEST_F(Notices, AnInvitationWaitsUntilNothingIsOpenInHisCityAndHeRests)
{
    auto* city = showUniqueDialog<NewCityMapUI>();
    showUniqueDialog<HelpedScreen>();
    bool isTold = false;
    tellNews(News::Invitation, [&]() -> IUniqueDialog* { return isTold = true, nullptr; });
    run(4);
    EXPECT_FALSE(isTold);
    EventDispatcher::singleton().keyReleased(kBackKey);
    EXPECT_FALSE(HelpedScreen::_getDialog());
    run(2);
    EXPECT_FALSE(isTold);
    city->closeDirectly(); // he looks for something on the map
    run(4);
    EXPECT_FALSE(isTold);
    showUniqueDialog<NewCityMapUI>();
    auto* alarm = showUniqueDialog<WarEffectUI>();
    run(4);
    EXPECT_FALSE(isTold);
    alarm->closeDirectly();
    run(1);
    EXPECT_TRUE(isTold);
}

TEST_F(Notices, NewsWaitForThePageThatHeHasAskedFor)
{
    server.delayMs = 3000;
    showUniqueDialog<HelpedScreen>()->closeDirectly();
    run(1);
    const auto link = make<Widget>();
    tapped(*link, [] { MessageSubject::singleton().send(CMSG_ASK_MODULE_INFO_REQUEST{}); });
    bool isTold = false;
    tellNews(News::LevelReward, [&]() -> IUniqueDialog* { return isTold = true, nullptr; });
    run(2.5);
    EXPECT_FALSE(isTold);
    run(1);
    EXPECT_TRUE(isTold);
}

TEST_F(Notices, NewsWaitUntilABannerHasBeenRead)
{
    CSystemTip::showTid("wall");
    bool isTold = false;
    tellNews(News::LordLevel, [&]() -> IUniqueDialog* { return isTold = true, nullptr; });
    run(1.5);
    EXPECT_FALSE(isTold);
    run(1.5);
    EXPECT_TRUE(isTold);
}

// Help

TEST_F(Notices, HelpButtonExplains)
{
    memoryFiles()["helped.csb"] = "panel - 0 0 768 1366\n  button m_pBtnHelp 0 0 64 64 \"smithy_help\"\n";
    Probe ui(showUniqueDialog<HelpedScreen>());
    EXPECT_EQ(ui.text("m_pBtnHelp"), "");
    ui.click("m_pBtnHelp");
    ASSERT_TRUE(CHelpUI::_getDialog());
    EXPECT_EQ(Probe(CHelpUI::_getDialog()).text("m_pTextHelp"), "smithy_help");
    callHelpUI("market_help"); // the open one
    EXPECT_EQ(Probe(CHelpUI::_getDialog()).text("m_pTextHelp"), "market_help");
}

TEST_F(Notices, HelpGrowsWithItsTextAsFarAsTheScreenAllows)
{
    memoryFiles()["ui/help_text.csb"] = kHelpLayout;
    const auto lines = [](int count) {
        std::string text = "a";
        for (int i = 1; i < count; ++i)
            text += "\na";
        return FilledText::plain(text);
    };
    auto* help = showUniqueDialog<CHelpUI>(lines(2));
    const Layout& panel = *help->ui.find(Name<Layout>("m_pPanelContent"));
    const ListView& list = *help->ui.find(Name<ListView>("m_pListView"));
    EXPECT_EQ(panel.getContentSize().h, 200);
    help->setContent(lines(20));
    const float text = help->ui.find(Name<Text>("m_pTextHelp"))->getContentSize().h;
    EXPECT_NEAR(panel.getContentSize().h, 100 + text, 1);
    EXPECT_FALSE(list.hasArrowHint());
    help->setContent(lines(200));
    EXPECT_EQ(panel.getContentSize().h, View::singleton().getDesignSize().h - 120);
    EXPECT_TRUE(list.hasArrowHint() && list.isTouchEnabled());
    help->setContent(lines(2));
    EXPECT_EQ(panel.getContentSize().h, 200);
}

// The marquee

TEST_F(Notices, GameSpeaksBeforeThePlayersShout)
{
    showMissingText = [](const std::string& id, const std::vector<TextValue>& values) {
        return id == "ui_msg_notice" ? values[0].text : id;
    };
    CGameLogic::singleton();
    auto& marquee = CMarqueeManager::singleton();
    const auto push = [&](const char* text, bool isShout) {
        marquee.pushNotice({.text = text, .isShout = isShout, .isChat = false});
    };
    push("first", false);
    push("C", true), push("B", false), push("E", true), push("D", false);
    marquee.pushNotice({.text = "[[F", .isLate = true, .isChat = false});
    push("[[G", true);
    std::string order;
    while (auto* bar = CMarqueeUI::_getDialog()) {
        order += Probe(bar).text("m_pTextContents") + ' ';
        const std::string shown = Probe(bar).text("m_pTextContents");
        for (int i = 0; i < 400 && CMarqueeUI::_getDialog() && Probe(bar).text("m_pTextContents") == shown;
             ++i)
            run(0.1);
    }
    EXPECT_EQ(order, "first B D C E [F [[G ");
}

TEST_F(Notices, AShoutBeginsWithItsFirstLetterInEachLanguage)
{
    for (const bool rightToLeft : {false, true})
        for (const char* shout : {"Soup!", "حساء!"}) {
            textDirection().rightToLeft = rightToLeft;
            CMarqueeManager::singleton().pushNotice({.text = shout, .isShout = true, .isChat = false});
            auto* bar = CMarqueeUI::_getDialog();
            ASSERT_TRUE(bar);
            const Node* words = bar->ui.find(Name<>("m_pTextContents"));
            const float from = words->getPosition().x;
            run(1);
            const bool isArabic = shout[0] != 'S';
            EXPECT_EQ(words->getPosition().x < from, isArabic == rightToLeft) << shout << rightToLeft;
            bar->closeDirectly();
        }
}

TEST_F(Notices, ClosedMarqueeDropsWhatWaits)
{
    auto& marquee = CMarqueeManager::singleton();
    marquee.pushNotice({.text = "a"});
    marquee.pushNotice({.text = "b"});
    Probe(CMarqueeUI::_getDialog()).click("m_pBtnClose");
    EXPECT_FALSE(CMarqueeUI::_getDialog());
}

TEST_F(Notices, AFloodOfShoutsHasAnEndAndLetsTheGameSpeak)
{
    showMissingText = [](const std::string& id, const std::vector<TextValue>& values) {
        return id == "ui_msg_notice" ? values[0].text : id;
    };
    auto& marquee = CMarqueeManager::singleton();
    for (int i = 0; i < 1000; ++i)
        marquee.pushNotice({.text = std::to_string(i), .isShout = true, .isChat = false});
    marquee.pushNotice({.text = "war", .isChat = false});
    std::vector<std::string> shown;
    for (; CMarqueeUI::_getDialog() && shown.size() < 100; run(0.5)) {
        const std::string text = Probe(CMarqueeUI::_getDialog()).text("m_pTextContents");
        if (shown.empty() || shown.back() != text) shown.push_back(text);
    }
    ASSERT_EQ(shown.size(), 51u);
    EXPECT_EQ(shown[1], "war");
    EXPECT_EQ(shown.back(), "49");
}

// Web pages

TEST_F(Notices, WebPageCallsBackOnceItIsClosed)
{
    int closed = 0;
    auto* page = showUniqueDialog<CWebUI>({.closed = [&] { ++closed; }});
    EXPECT_TRUE(Probe(page).visible("m_pTextSystem_webtitle"));
    page->initUI("https://example.org/terms");
    EXPECT_FALSE(Probe(page).visible("m_pTextSystem_webtitle"));
    const auto* web = dynamic_cast<WebView*>(page->ui.find(Name<>("m_pLayerWeb"))->getChildren()[0].get());
    EXPECT_EQ(web->getAddress(), "https://example.org/terms");
    Probe(page).click("m_pBtnClose");
    EXPECT_EQ(closed, 1);
}

TEST_F(Notices, TheEventPageKnowsThePlayerByATokenOnly)
{
    useSample(kEnglish);
    CUrlConfig::singleton().loadConfig();
    GetMainPlayer()->setAccessKey("secret");
    auto* page = showUniqueDialog<CActiveWebUI>();
    const Node* layer = page->ui.find(Name<>("m_pLayerWeb"));
    const auto& web = dynamic_cast<const WebView&>(*layer->getChildren()[0]);
    EXPECT_EQ(web.getAddress(), "") << "the key would log in whoever reads the address";
    AuthManager::singleton().requestSSOTokenCallBack("vk2_activity", "abc");
    EXPECT_TRUE(web.getAddress().ends_with("token=abc")) << web.getAddress();
}

// What players call themselves is in it.
TEST_F(Notices, NothingInTheMarqueeIsALink)
{
    CMarqueeManager::singleton().pushNotice({.text = "[color red]News[url example.org]"});
    const Text& contents = *CMarqueeUI::_getDialog()->ui.find(Name<Text>("m_pTextContents"));
    EXPECT_FALSE(dynamic_cast<const BBRichText&>(*contents.getChildren()[0]).isTouchEnabled());
}

TEST_F(Notices, BulletinMakesWayForTheNextWindow)
{
    auto& windows = CPopWindowManager::singleton();
    game.bulletinDue("one\\ntwo");
    EXPECT_EQ(Probe(CBulletinUI::_getDialog()).text("m_pTextContent"), "one\ntwo");
    game.eventPageDue();
    windows.onComplete();
    EXPECT_FALSE(CActiveWebUI::_getDialog());
    Probe(CBulletinUI::_getDialog()).click("m_pBtnClose");
    EXPECT_TRUE(CActiveWebUI::_getDialog());
}

TEST_F(Notices, WhoSignsAMissedDayIsNotAskedForTodayOnceMore)
{
    signs().signDue();
    CPopWindowManager::singleton().onComplete();
    ASSERT_TRUE(CDailyMainUI::_getDialog());
    signs().signDue(); // today still waits
    CDailyMainUI::_getDialog()->closeUI();
    run(1);
    EXPECT_FALSE(CDailyMainUI::_getDialog());
}

// Before the login

TEST_F(Notices, EachKindOfNoticeHasItsButtons)
{
    const struct {
        SLoginNotice::Kind kind;
        bool close, cancel, update, social;
    } cases[] = {
        {SLoginNotice::UpdateOffered, true, true, true, false},
        {SLoginNotice::UpdateRequired, true, false, true, false},
        {SLoginNotice::Maintenance, true, false, false, true},
        {SLoginNotice::FilesMissing, false, false, false, true},
    };
    for (const auto& c : cases) {
        game.noticeDue({.kind = c.kind, .text = "a"});
        Probe ui(CUpdateWebUI::_getDialog());
        EXPECT_EQ(ui.visible("m_pBtnClose"), c.close) << c.kind;
        EXPECT_EQ(ui.visible("m_pBtnCancel"), c.cancel) << c.kind;
        EXPECT_EQ(ui.visible("m_pBtnUpdate"), c.update) << c.kind;
        EXPECT_EQ(ui.visible("m_pBtnFacebook"), c.social) << c.kind;
    }
}

TEST_F(Notices, UpdateCanWait)
{
    int wentOn = 0;
    for (const char* button : {"m_pBtnCancel", "m_pBtnClose"}) {
        game.noticeDue({.kind = SLoginNotice::UpdateOffered, .goOn = [&] { ++wentOn; }});
        Probe ui(CUpdateWebUI::_getDialog());
        ui.click("m_pBtnUpdate"); // the browser takes a moment: no second tap
        EXPECT_FALSE(CUpdateWebUI::_getDialog()->ui.find(Name<Button>("m_pBtnUpdate"))->isEnabled());
        run(3.1);
        EXPECT_TRUE(CUpdateWebUI::_getDialog()->ui.find(Name<Button>("m_pBtnUpdate"))->isEnabled());
        ui.click(button);
        EXPECT_FALSE(CUpdateWebUI::_getDialog());
        run(0.1);
    }
    EXPECT_EQ(wentOn, 2);
}

TEST_F(Notices, MaintenanceCountsDownAndReloadsTheGame)
{
    auto& control = CGlobalControl::singleton();
    control.setMaintainEndTime("2024-03-15 10:00:00");
    const int64_t end = control.getMaintainEndTimeInt();
    game.noticeDue({.kind = SLoginNotice::Maintenance, .value = end - 60});
    Probe ui(CUpdateWebUI::_getDialog());
    EXPECT_EQ(ui.text("m_pTextSys_maintain_time"), "m_pTextSys_maintain_time(00:01:00)");
    sleep(40); // the app was in the background
    run(0.1);
    EXPECT_EQ(ui.text("m_pTextSys_maintain_time"), "m_pTextSys_maintain_time(00:00:20)");
    int restarts = 0;
    listen(game.loginRestarted, [&] { ++restarts; });
    run(21);
    EXPECT_FALSE(CUpdateWebUI::_getDialog());
    EXPECT_EQ(restarts, 1);

    game.noticeDue({.kind = SLoginNotice::Maintenance, .value = end - 60});
    const Node& buttons = *CUpdateWebUI::_getDialog()->ui.find(Name<>("m_pPanelBottom"));
    const float low = buttons.getPosition().y;
    control.setMaintainEndTime("");
    game.noticeDue({.kind = SLoginNotice::Maintenance, .value = end});
    EXPECT_EQ(buttons.getPosition().y, low + 12); // no time stands above them
    EXPECT_FALSE(Probe(CUpdateWebUI::_getDialog()).visible("m_pTextSys_maintain_time"));
}
