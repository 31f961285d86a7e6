/*
 * Runs the login screen from the start until the login is left. bindController registers the
 * listeners that setGameConfig needs, as it starts the account service; the serviceStarted signal
 * leads to initPanel, which settles the language and then the way to autoConnect. There the login
 * starts, unless the game's files are not ready: then a download is requested and the loginDue
 * signal carries on. Meanwhile signals set the bar and the tip, and update copies the bar's value
 * to the percent text and the marks.
 */
#include "UI/Login/LoginUI.h"

#include "App/AssetsDownloaderArab.h"
#include "App/AudioManager.h"
#include "App/AuthManager.h"
#include "App/CSystemEnvironment.h"
#include "App/OpenUrl.h"
#include "App/PlatformImpl.h"
#include "App/UtilArSetting.h"
#include "Config/Version.h"
#include "Engine/App/View.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/Log.h"
#include "Engine/Java/JavaCallback.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/TextField.h"
#include "Logic/CGameLoad.h"
#include "Logic/CSpineModel.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Notices/CUpdateWebUI.h"
#include "UI/Foundation/ProgressActions.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Login/AccountOther.h"
#include "UI/Login/LoginChooseLanguage.h"

#include <cstdlib>

static constexpr int kBackgroundMusic = 3, kCustomerServicePage = 3;
static constexpr Name<LoadingBar> kBar{"m_pImgLoadingProgress"}, kBarBehind{"m_pLoadingBarBg"};
static constexpr Name<Text> kTip{"m_pTextLoading"};
static constexpr Name<TextField> kAccount{"m_pTextName"}, kServer{"m_pTextServer"};

// Asked afresh each time: onAutoLoginClicked clears the flag, and the autoConnect that follows
// then takes the ordinary way instead of connectByHand.
static bool isTypedIn() // the account, in test editions
{
    return CSystemEnvironment::singleton().s_bLoginControlFlag;
}

static constexpr char kLanguageChosenKey[] = "FIRST_LOGIN_CHOOSE_KEY";
bool IsChooseLanguageFlag()
{
    return KeyValueStore::singleton().getBool(kLanguageChosenKey);
}
void SetChooseLanguageFlag()
{
    KeyValueStore::singleton().setBool(kLanguageChosenKey, true);
}

void LoginUI::bindController()
{
    ui.localise(
        "m_pTextCurrent_Version", "m_pTextServer_Version", "m_pTextResource_Version",
        "m_pTextCustomer_Service", "m_pBtnOtherLogin");
    ui.hide("m_pLayerLogin", "Panel_Customer_Service", "m_pPanelChooseLogin");
    ui.show("m_pPanelAutoLogin");
    if (isTypedIn()) bindManualLogin();
    const View& view = View::singleton();
    // Keeps the top panel out of the unsafe strip: with a height of 1280 and a safe top of 60 it
    // goes to 1220.
    if (Node* top = view.hasSafeArea() ? ui.find(Name<Layout>("m_pPanelTop")) : nullptr)
        top->setPosition({top->getPosition().x, getContentSize().h - view.getSafeTop()});
    // Measured before the first tip, because setTipByContext resizes the label and wraps at this
    // width.
    if (const Text* tip = ui.find(kTip)) m_tipWidth = tip->getContentSize().w;
    ui.text("m_pTextResource_Version_Num", own, AssetsDownloaderArab::singleton().getLocalVersion());
    ui.click("m_pBtnCustomer_Service", [] { OpenUrl::open_urlByType(kCustomerServicePage); });
    ui.click("m_pBtnLastLogin", [this] { onBtnLastLogin(); });
    ui.click("m_pBtnOtherLogin", [] { showUniqueDialog<AccountOther>(); });
    listenToLogin();
    listenToFiles();
    AudioManager::singleton().PlayBackground(kBackgroundMusic, true);
}

void LoginUI::bindManualLogin()
{
    ui.localise("m_pBtnEnter", "m_pBtnAuto");
    ui.input(kAccount);
    ui.input(kServer);
    ui.click("m_pBtnEnter", [this] { onEnterButtonClicked(); });
    ui.click("m_pBtnAuto", [this] { onAutoLoginClicked(); });
}

void LoginUI::listenToLogin()
{
    listen(game().percentReached, [this](float percent) { onSetLoadPercent(percent); });
    listen(
        game().percentExpected, [this](float percent, float seconds) { processToPercent(percent, seconds); });
    listen(
        game().tipChanged, [this](const std::string& textId, const auto& values) { setTip(textId, values); });
    listen(game().accountChoice, [this](bool choose) { changeChooseLoginPanel(choose); });
    listen(game().serverVersionKnown, [this](const std::string& version) {
        ui.text("m_pTextServer_Version_Num", own, version);
    });
    listen(CGameLoad::singleton().began, [this] { autoplayTip(); });
    listen(game().loginLeft, [this] { closeUI(); });
    listen(AuthManager::singleton().serviceStarted, [this] { initPanel(); });
}

void LoginUI::listenToFiles()
{
    auto& updates = AssetsDownloaderArab::singleton();
    listen(updates.began, [this] {
        setTip("");
        // The new wording shows with the next change of the percent, as update writes the text
        // only then.
        setPercentTid("login_percent_updating");
    });
    listen(updates.progressed, [this](float percent) { onSetLoadPercent(percent); });
    auto& edition = UtilArSetting::singleton();
    listen(edition.obbProgressed, [this](float percent) {
        // Maps the download's 0 to 100 onto 12 to 100: 50 gives 56.
        onSetLoadPercent(12 + percent * 0.88f); // the start has filled the rest
        setTip("update_tip");
    });
    listen(edition.obbFailed, [this](int state) {
        setTip("update_error_failed");
        showDownloadError(state);
    });
    listen(edition.obbFinished, [this] {
        // 0 calls off a notice that is still waiting and closes one that is open.
        showDownloadError(0);
        setTip("login_error_connect_device_info");
        processToPercent(12, 10);
    });
    // The signal is ignored outside the login state. With isNew the game is reloaded and its
    // tables dropped; otherwise the connect flag is set before loginStart, because autoConnect
    // returns early on it and so doesn't start a second login.
    listen(edition.loginDue, [](bool isNew) {
        if (!game().isLoginState()) return;
        if (isNew) return game().reloadGame(CGameLogic::Tables::Drop);
        UtilArSetting::singleton().setIsConnectServer(true);
        logLine("UtilArSetting setObbDownloadState completed");
        game().loginStart();
    });
}

void LoginUI::initControls()
{
    showBackground();
    ui.percent(kBar, 0);
    ui.percent(kBarBehind, 0);
    ui.text("m_pTextCurrent_Version_Num", own, CUrlConfig::singleton().getGameInfo()->version);
    ui.text("m_pTextServer_Version_Num", own, "       "); // until it is known
    m_tipStyle = *TextConfigManager::singleton().getConfig("login_version_tip_max");
    // The style's text holds the number of tips. atoi turns text without a leading number into 0,
    // and randTip then does nothing.
    m_tips = std::atoi(m_tipStyle.text.c_str());
    PlatformImpl::singleton().setGameConfig(); // the account service starts with it
}

void LoginUI::showBackground()
{
    if (!ui.reader.FindController("Panel_1")) return;
    const struct {
        Name<> holder;
        std::string file;
    } figures[] = {
        {"m_pNodeSpine", "pmrt_new/spine/denglu"},
        {"m_pNodeSpineBg", "pmrt_new/spine/denglu_2"},
    };
    for (const auto& figure : figures)
        if (const auto model = CSpineModel::createModel(figure.file + ".json", figure.file + ".atlas"))
            if (Node* holder = ui.find(figure.holder)) holder->addChild(model);
    ui.effect("m_pPanelBg", 7200);
    ui.effect("m_pPanelBg1", 7204);
    ui.effect("m_pPanelBg2", 7205);
    ui.effect("m_pNodeCursor", 7251);
    const auto& languages = CLanguageConfig::singleton();
    const auto* language = languages.getLanguageInfo(CSystemEnvironment::singleton().getCurLanguage());
    // The logo depends on the language; an unknown language or an id of 0 or less shows none.
    if (!language || language->logoEffectID <= 0) return;
    const bool hasPanel = ui.reader.FindController("m_pPanelLogo");
    ui.effect(hasPanel ? "m_pPanelLogo" : "m_pNodeLogo", language->logoEffectID);
}

void LoginUI::initData(const NoData&)
{
    onSetLoadPercent(0);
    // Ends randTip's rotation, which would otherwise replace the state's text within five seconds.
    if (Text* tip = ui.find(kTip)) tip->stopAllActions();
    // States other than 0 and 1 count as failed, and kind 4 shows the notice without delay.
    switch (UtilArSetting::singleton().getObbDownloadState()) {
    case 0: setTip("update_tip"); break;
    case 1:
        setTip("login_error_connect_device_info");
        processToPercent(10, 10);
        break;
    default: setTip("update_error_failed"); showDownloadError(4);
    }
    scheduleUpdate();
}

// Progress

void LoginUI::update(float)
{
    // The bar may be moved by an action as well as by a signal, so its value is read here each
    // time. At 40 percent of a bar 600 wide the marks stand at 240.
    const LoadingBar* bar = ui.find(kBar);
    if (!bar) return;
    const float percent = bar->getPercent(), x = percent * bar->getContentSize().w / 100;
    // m_shownPercent starts at -1, so even 0 is written once; later the text changes only with the
    // bar. The cast cuts off, so 56.9 reads 56.
    if (m_shownPercent != percent) {
        m_shownPercent = percent;
        ui.text("m_pTextPer", m_percentTid, int(percent));
        ui.percent(kBarBehind, percent);
    }
    for (const Name<> mark : {"m_pProjectNode", "m_pNodeLight"})
        if (Node* node = ui.find(mark)) node->setPosition({x, node->getPosition().y});
}

void LoginUI::onSetLoadPercent(float percent)
{
    LoadingBar* bar = ui.find(kBar);
    // A value sent twice in a row is ignored and so leaves a running processToPercent alone: after
    // 30, a move towards 50 isn't thrown back by another 30.
    if (!bar || m_setPercent == percent) return;
    m_setPercent = percent;
    bar->stopAllActions();
    bar->setPercent(percent);
}

void LoginUI::processToPercent(float target, float seconds)
{
    LoadingBar* bar = ui.find(kBar);
    if (!bar) return;
    // Two progress actions at once would fight over the bar.
    bar->stopAllActions();
    bar->runAction(CLoadingBarProgressAction::create(bar->getPercent(), target, seconds));
}

void LoginUI::setTip(const std::string& textId, const std::vector<std::string>& values)
{
    ui.show(kTip, !textId.empty());
    if (!textId.empty()) setTipByContext(formatText(textId, {values.begin(), values.end()}));
}

void LoginUI::setTipByContext(const std::string& text)
{
    Text* tip = ui.find(kTip);
    if (!tip) return;
    // The height is left open while the text wraps, then the label takes the rendered height.
    tip->setTextArea({m_tipWidth, 0});
    applyText(*tip, m_tipStyle, text);
    tip->setContentSize({m_tipWidth, tip->getRenderedSize().h});
}

void LoginUI::randTip()
{
    Text* tip = ui.find(kTip);
    if (!tip || m_tips < 1) return;
    // With 5 tips this picks login_version_tip_1 to login_version_tip_5. The same one may come
    // twice running.
    setTip("login_version_tip_" + std::to_string(lrand48() % m_tips + 1));
    // Drops the pending turn first, so that a second autoplayTip doesn't leave two rotations
    // running.
    tip->stopAllActions();
    tip->runAction(act::sequence(act::delay(5), act::call([this] { randTip(); })));
}

void LoginUI::showDownloadError(int kind)
{
    static constexpr char kKey[] = "showDownloadError";
    // Each call first cancels the pending notice. Kind 2 followed five seconds later by 1 shows
    // nothing; 2 followed by 3 starts the 12 seconds anew.
    unschedule(kKey);
    const auto notice = [kind](float) {
        showUniqueDialog<CUpdateWebUI>(
            {.kind = SLoginNotice::FilesMissing, .text = tr("login_error_tip_15"), .value = kind});
    };
    if (kind == 4)
        notice(0);
    else if (kind == 2 || kind == 3)
        scheduleOnce(kKey, notice, 12);
    else if (auto* open = CUpdateWebUI::_getDialog())
        open->closeUI();
}

// The account

void LoginUI::initPanel()
{
    ui.show("Panel_Customer_Service");
    ui.show("m_pLayerLogin", isTypedIn());
    if (isTypedIn()) {
        if (const uint64_t id = GetMainPlayer()->getQoxID()) ui.plain(kAccount, std::to_string(id));
        ui.plain(kServer, CSystemEnvironment::singleton().getLoginSrvIP());
    }
    if (IsChooseLanguageFlag()) { // a player who returns waits for nothing
        if (!isTypedIn()) autoConnect();
        return;
    }
    if (!showUniqueDialog<LoginChooseLanguage>()) chooseLanguageFinish(); // it can't be read
}

void LoginUI::chooseLanguageFinish()
{
    // Stored before the login goes on, so that the next start skips the question and initPanel
    // goes straight to autoConnect.
    SetChooseLanguageFlag();
    if (!isTypedIn()) onAutoLoginClicked();
}

void LoginUI::onAutoLoginClicked()
{
    CSystemEnvironment::singleton().s_bLoginControlFlag = false;
    ui.hide("m_pLayerLogin");
    scheduleOnce(
        "autoConnect", [this](float) { autoConnect(); }, 1.8f);
}

void LoginUI::onEnterButtonClicked()
{
    // The test flag stays set, so autoConnect ends in connectByHand, which shows the layer again
    // if the account can't be used.
    ui.hide("m_pLayerLogin");
    View::singleton().closeKeyboard();
    autoConnect();
}

void LoginUI::autoConnect()
{
    const auto& edition = UtilArSetting::singleton();
    // The account service and the player's permission both lead here, in any order.
    if (edition.IsConnectServer() || game().getLoginState() > E_LoginState_Start) return;
    // Without the files the login can't start yet: the download is requested, and the listener for
    // loginDue starts the login later. With a typed account no download is requested here.
    if (!edition.ObbDownloadFinish()) {
        if (!isTypedIn()) AndroidRequestApkExpansionDownload();
        return;
    }
    if (isTypedIn()) return connectByHand();
    logLine(" LoginUI::autoConnect  1");
    game().loginStart();
}

void LoginUI::connectByHand()
{
    const std::string server = ui.typed(kServer);
    // strtoll reads the leading number: "12ab" gives 12, while empty or other text gives 0, which
    // is refused below.
    const int64_t id = std::strtoll(ui.typed(kAccount).c_str(), nullptr, 10);
    if (!id) {
        ui.show("m_pLayerLogin");
        return showTip({.textId = "login_error_connect_qoxid_failed"});
    }
    GetMainPlayer()->changePlayer(id);
    // An empty server field keeps the address set so far.
    if (!server.empty()) CSystemEnvironment::singleton().setLoginSrvIP(server);
    logLine(" LoginUI::autoConnect  3");
    game().loginStart(!IsPCGuest());
}

void LoginUI::changeChooseLoginPanel(bool choose)
{
    ui.show("m_pPanelAutoLogin", !choose);
    ui.show("m_pPanelChooseLogin", choose);
    if (choose) m_lastWay.show(AuthManager::singleton().getLoginType());
}

void LoginUI::onBtnLastLogin()
{
    auto& accounts = AuthManager::singleton();
    accounts.loginAccountByType(accounts.getLastLoginType());
}

void LoginUI::s_android_AutoLogin(int result)
{
    // Only 0 goes on to the login. As long as there is no screen, the call repeats itself after a
    // delay of 2000. After the last delay the screen is looked up afresh, since it may have closed
    // in the meantime.
    if (result != 0) return;
    if (!_getDialog()) return DelayCaller::callOnce([] { s_android_AutoLogin(0); }, 2000);
    DelayCaller::callOnce(
        [] {
            UtilArSetting::singleton().addLanguageSearchPaths();
            if (LoginUI* screen = _getDialog()) screen->autoConnect();
        },
        1000);
}
JAVA_CALLBACK(com_jniCallback, PermissionsRet, LoginUI::s_android_AutoLogin, jni::Int)
