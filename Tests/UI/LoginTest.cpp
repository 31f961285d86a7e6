#include "App/AuthManager.h"
#include "App/CSystemEnvironment.h"
#include "App/UtilArSetting.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Java/JavaBridge.h"
#include "Logic/CMergeServerManager.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Gallery.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/CLoadingUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/MessageBox/SimpleMessageBox.h"
#include "UI/Foundation/Notices/CUpdateWebUI.h"
#include "UI/Foundation/Notices/CWebUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Login/AccountOther.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Login/LoginChooseLanguage.h"
#include "UI/Login/LoginServiceUI1.h"
#include "UI/Login/LoginUI.h"
#include "UI/Login/LogoUI.h"
#include "UI/Login/MergeServerUI.h"
#include "UI/Login/OldPlayerReturnUI.h"

namespace {

class Login : public ScreenTest {
protected:
    Login()
    {
        memoryFiles()["resource/local/language.xml"] =
            "<l><l key='0' name='English' flag='en'/><l key='1' name='English' flag='en'/>"
            "<l key='14' name='Arabic' flag='ar'/></l>";
        memoryFiles()["resource/local/text/text_login_en.xml"] =
            "<t><g><t Id='login_version_tip_max' t='1'/><t Id='login_version_tip_1' t='a tip'/>"
            "<t Id='choose_language_text' t='a language'/></g></t>";
        CLanguageConfig::singleton().loadData();
        CSystemEnvironment::singleton().setCurLanguage(kEnglish);
        TextConfigManager::singleton().initFromFile(TextConfigManager::Login, kEnglish);
    }
    CGameLogic& game = CGameLogic::singleton();
};

} // namespace

TEST_F(Login, TheLogoFadesAwayOverTheLoginScreen)
{
    showUniqueDialog<LogoUI>()->initUI();
    run(0.2);
    ASSERT_TRUE(LoginUI::_getDialog());
    EXPECT_TRUE(LoginUI::_getDialog()->isShown()) << "below the logo";
    run(2);
    EXPECT_FALSE(LogoUI::_getDialog());
}

TEST_F(Login, TheBarFollowsTheLogin)
{
    Probe ui(showUniqueDialog<LoginUI>());
    game.percentReached(37.9f);
    run(0.1);
    EXPECT_EQ(ui.text("m_pTextPer"), "login_percent_loading(37)");
    EXPECT_FLOAT_EQ(ui.percent("m_pLoadingBarBg"), 37.9f);
    game.percentExpected(50, 1);
    game.percentReached(37.9f); // told again: the bar runs on
    run(0.6);
    EXPECT_GT(ui.percent("m_pImgLoadingProgress"), 40);
    game.percentReached(60);
    run(2);
    EXPECT_EQ(ui.percent("m_pImgLoadingProgress"), 60);
}

TEST_F(Login, TipsTakeTurnsWhileTheGameLoads)
{
    Probe ui(showUniqueDialog<LoginUI>());
    game.tipChanged("login_error_tip_18", {"915"});
    EXPECT_EQ(ui.text("m_pTextLoading"), "login_error_tip_18(915)");
    CGameLoad::singleton().began();
    EXPECT_EQ(ui.text("m_pTextLoading"), "a tip");
    game.tipChanged("", {});
    EXPECT_FALSE(ui.visible("m_pTextLoading"));
    run(6);
    EXPECT_TRUE(ui.visible("m_pTextLoading"));
}

TEST_F(Login, OffersTheLastAccountAndTheOthers)
{
    AuthManager::singleton().setLastLoginType(kLoginFacebook);
    Probe ui(showUniqueDialog<LoginUI>());
    EXPECT_FALSE(ui.visible("m_pPanelChooseLogin"));
    game.accountChoice(true);
    EXPECT_FALSE(ui.visible("m_pPanelAutoLogin"));
    EXPECT_EQ(ui.text("m_pTextSwitch"), "setting_account_login_4");
    EXPECT_TRUE(ui.visible("m_pImageIcon"));

    ui.click("m_pBtnOtherLogin");
    std::string ways;
    for (auto* cell : Probe(AccountOther::_getDialog()).cells<AccountOtherCell>("m_pListView"))
        ways += Probe(cell).text("m_pTextSwitch").back();
    EXPECT_EQ(ways, "321") << "in this order";
}

TEST_F(Login, OneTapLogsInOnce)
{
    ScreenOpeners::singleton();
    Probe ui(showUniqueDialog<LoginUI>());
    game.accountChoice(true);
    ui.click("m_pBtnLastLogin");
    const auto* spinner = CLoadingUI::_getDialog();
    ASSERT_TRUE(spinner);
    EXPECT_TRUE(spinner->isShown()) << "the login screen hides it";
    EXPECT_EQ(UIManager::singleton().getOpenScreens().back(), spinner);
    AuthManager::singleton().retLoginError(5, 0, "");
    run(0.1);
    EXPECT_FALSE(CLoadingUI::_getDialog());
}

TEST_F(Login, AStrayTapDeclinesNoOtherAccount)
{
    ScreenOpeners::singleton();
    memoryFiles()["ui/messagebox_ok.csb"] = "panel - 0 0 768 1366\n  panel touchclose 0 0 768 1366\n";
    AuthManager::singleton().retSwitchResult(0, 0, "");
    const auto* box = CUIDialogManager::getUIByName("messagebox_ok");
    ASSERT_TRUE(box);
    box->ui.reader.FindWidget("touchclose")->click();
    EXPECT_TRUE(box->isVisible());
    EventDispatcher::singleton().keyReleased(kBackKey);
    EXPECT_FALSE(box->isVisible());
}

TEST_F(Login, TheFirstStartAsksForALanguage)
{
    showUniqueDialog<LoginUI>();
    AuthManager::singleton().serviceStarted();
    auto* choice = LoginChooseLanguage::_getDialog();
    ASSERT_TRUE(choice);
    Probe ui(choice);
    const auto rows = ui.cells<LoginLanguageCell>("m_pListView");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_TRUE(Probe(rows[0]).visible("m_pImageChoosePoint"));
    EXPECT_EQ(Probe(rows[1]).text("m_pTextsetting_lang"), "Arabic") << "the style's own words don't show";
    rows[1]->click();
    EXPECT_FALSE(Probe(rows[0]).visible("m_pImageChoosePoint"));
    EXPECT_TRUE(Probe(rows[1]).visible("m_pImageChoosePoint"));
    ui.click("m_pBtnNext");
    EXPECT_EQ(CSystemEnvironment::singleton().getCurLanguage(), kArabic);
    EXPECT_FALSE(LoginChooseLanguage::_getDialog());

    showUniqueDialog<LoginUI>();
    AuthManager::singleton().serviceStarted();
    EXPECT_FALSE(LoginChooseLanguage::_getDialog()) << "only once";
}

TEST_F(Login, GoesOnWhenTheLanguagesCannotBeShown)
{
    memoryFiles()["ui/login_choose_language.csb"] = "this is no layout";
    showUniqueDialog<LoginUI>();
    AuthManager::singleton().serviceStarted();
    EXPECT_FALSE(LoginChooseLanguage::_getDialog() && LoginChooseLanguage::_getDialog()->getParent());
    run(2);
    EXPECT_EQ(game.getLoginState(), E_LoginState_Start);
}

TEST_F(Login, GoingBackFromTheLanguagesLeadsIntoTheGame)
{
    showUniqueDialog<LoginUI>();
    AuthManager::singleton().serviceStarted();
    EventDispatcher::singleton().keyReleased(kBackKey);
    EXPECT_FALSE(LoginChooseLanguage::_getDialog());
    EXPECT_EQ(game.getLoginState(), E_LoginState_None);
    run(2);
    EXPECT_EQ(game.getLoginState(), E_LoginState_Start);
}

TEST_F(Login, MissingFilesAreReportedUntilTheyHaveCome)
{
    Probe ui(showUniqueDialog<LoginUI>());
    auto& edition = UtilArSetting::singleton();
    const struct {
        const char* name;
        int state;
        bool isAtOnce, isLater;
    } cases[] = {{"may still come", 3, false, true}, {"given up", 4, true, true}, {"other", 5, false, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        edition.setObbDownloadState(c.state, 0);
        EXPECT_EQ(bool(CUpdateWebUI::_getDialog()), c.isAtOnce);
        run(13);
        EXPECT_EQ(bool(CUpdateWebUI::_getDialog()), c.isLater);
        edition.setObbDownloadState(1, 0);
        EXPECT_FALSE(CUpdateWebUI::_getDialog());
    }
    edition.setObbDownloadProgress(50, 100);
    EXPECT_EQ(ui.percent("m_pImgLoadingProgress"), 56);
    EXPECT_EQ(ui.text("m_pTextLoading"), "update_tip");
}

TEST_F(Login, FilesThatHaveComeButCannotBeReadAreReported)
{
    ScreenOpeners::singleton();
    game.SetGameState(E_Game_State::Login);
    java().answer("requestAndroidPermissions", [](auto&) { return true; });
    UtilArSetting::singleton().setObbDownloadState(1, 0);
    EXPECT_EQ(game.getLoginState(), E_LoginState_None) << "the login screen is not there yet";
    showUniqueDialog<LoginUI>();
    UtilArSetting::singleton().setObbDownloadState(1, 0);
    EXPECT_TRUE(CUpdateWebUI::_getDialog());
}

TEST_F(Login, ThePlayerAnswersForThePermission)
{
    ScreenOpeners::singleton();
    for (const bool agrees : {true, false}) {
        AuthManager::singleton().showRequestPermissionDialog("News", "May we call?", "No", "Yes");
        Probe ui(SimpleMessageBox::_getDialog());
        EXPECT_EQ(ui.text("m_pTextTitle") + ui.text("m_pTextCancel") + ui.text("m_pTextOK"), "NewsNoYes");
        java().takeCalls();
        ui.click(agrees ? "m_pBtnRightConfirm" : "m_pBtnLeftConfirm");
        const auto calls = java().takeCalls();
        ASSERT_EQ(calls.size(), 1u);
        EXPECT_EQ(calls[0].arguments, std::vector<JavaValue>{int32_t(agrees)});
        EXPECT_FALSE(SimpleMessageBox::_getDialog());
    }
}

TEST_F(Login, APermissionLetsTheLoginGoOn)
{
    LoginUI::s_android_AutoLogin(0); // before there is a login screen
    run(1);
    showUniqueDialog<LoginUI>();
    LoginUI::s_android_AutoLogin(1); // refused
    run(1.5);
    EXPECT_EQ(game.getLoginState(), E_LoginState_None);
    run(1);
    EXPECT_EQ(game.getLoginState(), E_LoginState_Start);

    game.setLoginState(E_LoginState_LoginServer);
    LoginUI::s_android_AutoLogin(0);
    run(2);
    EXPECT_EQ(game.getLoginState(), E_LoginState_LoginServer) << "it is under way";
}

TEST_F(Login, TermsShowTheDocumentsThatExist)
{
    const struct {
        const char* name;
        std::vector<std::string> links;
        bool both, terms, privacy; // the panel for both; the buttons of the other one
    } cases[] = {
        {"both", {"1", "a", "Terms", "2", "b", "Privacy"}, true, true, true},
        {"privacy only", {"2", "b", "Privacy"}, false, false, true},
        {"none", {}, false, false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        game.retAgreementUrl(c.links);
        Probe ui(showUniqueDialog<LoginServiceUI1>({"Title", "Text", "Yes"}));
        EXPECT_EQ(ui.text("m_pTextTitle"), "Title");
        EXPECT_EQ(ui.text("m_pTextContent"), "Text");
        EXPECT_EQ(ui.visible("m_pPanelTwo"), c.both);
        EXPECT_EQ(ui.visible("m_pPanelOne"), !c.both);
        EXPECT_EQ(ui.visible("m_pBtnTermsService1"), c.terms);
        EXPECT_EQ(ui.visible("m_pBtnPrivacyPolicy1"), c.privacy);
    }
    game.retAgreementUrl({"2", "http://example.org/privacy", "Privacy"});
    Probe(showUniqueDialog<LoginServiceUI1>({"Title", "Text", "Yes"})).click("m_pBtnPrivacyPolicy1");
    EXPECT_TRUE(CWebUI::_getDialog());
}

TEST_F(Login, AReturningPlayerTakesOnePageAfterTheOther)
{
    memoryFiles()["resource/xml/global.xml"] =
        "<g><PlayerReturnreward Reward='1,5;2,6' Reward2='1,1;2,2;3,3;4,4;5,5;6,6;7,7;8,8'/></g>";
    auto* screen = showUniqueDialog<OldPlayerReturnUI>({0, 1});
    Probe ui(screen);
    const auto slots = [&] {
        int count = 0;
        for (int i = 1; i <= 6; ++i)
            count += screen->ui.reader.FindController(numbered("Node_%d", i))->isVisible();
        return count;
    };
    EXPECT_EQ(slots(), 2);
    ui.click("m_pBtnReceive");
    EXPECT_EQ(slots(), 6);
    ui.click("m_pBtnReceive");
    EXPECT_FALSE(OldPlayerReturnUI::_getDialog());
    EXPECT_EQ(server.sent(), "CMSG_RECEIVE_OLD_PLAYER_REWARD 0\nCMSG_RECEIVE_OLD_PLAYER_REWARD 1");
}

TEST_F(Login, AMergeTellsItsKingdomsAndEndsWithItsTime)
{
    memoryFiles()["xml/server_merge_time.xml"] = "<m><m ID='4' Operation='note' Rule='rule'/></m>";
    GetMainPlayer()->setServerId(2);
    CMergeServerManager::singleton();
    server.push(CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG{
        .merges = {{4, {.beginTime = server.now() - 10, .endTime = server.now() + 5, .serverIds = {1, 2}}}}});
    run();
    auto* screen = showUniqueDialog<MergeServerUI>();
    EXPECT_EQ(Probe(screen).cells("m_pListViewTip").size(), 2u);
    run(4);
    EXPECT_TRUE(MergeServerUI::_getDialog());
    run(2);
    EXPECT_FALSE(MergeServerUI::_getDialog());
}

using Terms = ScreenTest; // with the sample's texts
TEST_F(Terms, ScrollWhenTheyAreLong)
{
    useSample(kEnglish);
    std::string text;
    for (int i = 0; i < 500; ++i)
        text += "be kind ";
    const auto* terms = showUniqueDialog<LoginServiceUI1>({"Title", text, "Yes"});
    const auto* list = dynamic_cast<const ListView*>(terms->ui.reader.FindController("m_pListView"));
    ASSERT_TRUE(list);
    EXPECT_TRUE(list->hasArrowHint() && list->isTouchEnabled());
}

// The windows after the login
namespace {

struct OpenPage final : UniqueDialog<OpenPage> {
    OpenPage() : UniqueDialog({.layout = "page.csb"}) {}
};

class PopWindows : public ScreenTest {
protected:
    void queue(E_POP_WINDOW kind, const std::string& name)
    {
        windows.regObserver(kind, [this, name] { opened += name + ' '; });
    }
    CPopWindowManager& windows = CPopWindowManager::singleton();
    std::string opened;
};

} // namespace

TEST_F(PopWindows, OpenOneAfterTheOtherInTheirOrder)
{
    queue(kPopActivity, "events");
    queue(kPopVipLogin, "first vip");
    queue(kPopVipLogin, "vip");
    queue(kPopGiftPack, "gifts");
    queue(kPopBeginnerSign, "beginner");
    queue(kPopDailySign, "daily"); // not beside the beginner's
    windows.onCloseWindow();
    EXPECT_EQ(opened, "") << "the game is still loading";
    windows.onComplete();
    EXPECT_EQ(opened, "gifts ");
    for (int i = 0; i < 5; ++i)
        windows.onCloseWindow();
    EXPECT_EQ(opened, "gifts vip beginner events ");
}

TEST_F(PopWindows, WhoWasAwayIsWelcomedAfterTheWindowThatGreetsHimAlready)
{
    memoryFiles()["resource/xml/global.xml"] = "<g><PlayerReturnreward Reward='1,5'/></g>";
    ScreenOpeners::singleton();
    queue(kPopVipLogin, "vip");
    queue(kPopActivity, "events");
    windows.onComplete();
    CGameLoad::singleton().oldPlayerPagesDue({0});
    EXPECT_FALSE(OldPlayerReturnUI::_getDialog());
    windows.onCloseWindow();
    ASSERT_TRUE(OldPlayerReturnUI::_getDialog());
    EXPECT_EQ(opened, "vip ");
    Probe(OldPlayerReturnUI::_getDialog()).click("m_pBtnReceive");
    EXPECT_EQ(opened, "vip events ");
}

TEST_F(PopWindows, WhoPlaysIsGreetedWhenHeRests)
{
    memoryFiles()["ui/map_bg_new.csb"] = "panel - 0 0 768 1366\n";
    windows.onComplete();
    showUniqueDialog<NewCityMapUI>();
    showUniqueDialog<OpenPage>();
    queue(kPopVipLogin, "vip"); // a day begins
    queue(kPopBeginnerSign, "beginner");
    run(10);
    windows.onCloseWindow(); // it had come by itself
    EXPECT_EQ(opened, "") << "he looks at something";
    OpenPage::_getDialog()->closeDirectly();
    EXPECT_EQ(opened, "");
    for (int i = 0; i < 5; ++i) {
        EventDispatcher::singleton().keyReleased(kBackKey);
        run(2);
    }
    EXPECT_EQ(opened, "") << "he does something";
    run(3);
    EXPECT_EQ(opened, "vip ");
    windows.onCloseWindow();
    EXPECT_EQ(opened, "vip beginner ");
}

TEST_F(PopWindows, TheTutorialDropsThem)
{
    bool isInTutorial = true;
    CGameLogic::singleton().isInTutorial = [&] { return isInTutorial; };
    queue(kPopVipLogin, "vip");
    queue(kPopActivity, "events");
    windows.onComplete();
    EXPECT_EQ(opened, "");
    isInTutorial = false;
    windows.onCloseWindow();
    EXPECT_EQ(opened, "events ");
}

TEST_F(PopWindows, OneLoginsWindowsNeverShowAfterTheNext)
{
    queue(kPopActivity, "events");
    windows.regObserverByEvent(kPopReturnHome, [this] { opened += "home "; });
    GameReloadManager::singleton().doReloaded();
    windows.onComplete();
    windows.onReturnHome();
    EXPECT_EQ(opened, "");
}
