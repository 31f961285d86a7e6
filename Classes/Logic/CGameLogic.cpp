#include "Logic/CGameLogic.h"

#include "App/AFAppEvent.h"
#include "App/AssetsDownloaderArab.h"
#include "App/AuthManager.h"
#include "App/CSystemEnvironment.h"
#include "App/ConselManager.h"
#include "App/GameFacts.h"
#include "App/PlatformImpl.h"
#include "App/UtilArSetting.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/App/Director.h"
#include "Engine/App/MainThread.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/CGameLoad.h"
#include "Logic/CKeepLive.h"
#include "Logic/CLoadingManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Net/NetCtrl.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Account/SystemMsg.h"

ILogicRunner::~ILogicRunner() = default;

void ILogicRunner::enter()
{
    CGameLogic::singleton().addRunner(this);
}

void ILogicRunner::exit()
{
    CGameLogic::singleton().removeRunner(this);
}

void CGameLogic::init()
{
    auto& subject = MessageSubject::singleton();
    if (!subject.getConnection()) subject.setConnection(NetCtrl::getInstance());
    auto& connection = *subject.getConnection();
    listen(connection.connectResult, [this](coState request, bool connected) {
        onConnectResult(request, connected);
    });
    listen(connection.connectionFailed, [this] { onConnectionFailed(); });

    using Self = CGameLogic;
    receive(
        &Self::onLoginSvr, &Self::onLoginDistribution, &Self::onGameSvr, &Self::onQuickLoginReturn,
        &Self::onSystemMessage, &Self::onWebPlacard, &Self::onPlayerMigrateResult, &Self::onMaintain,
        &Self::onTimeRefresh, &Self::onSynVersionControl);

    auto& facts = GameFacts::singleton();
    facts.isChoosingAccount = [this] { return m_eLoginState == E_LoginState_Choose; };
    facts.isOnGameServer = [this] { return isOnGameServer(); };
    listenToAccounts();
    listenToFiles();
}

void CGameLogic::listenToAccounts()
{
    auto& accounts = AuthManager::singleton();
    listen(accounts.networkMissing, [this] { onNetworkError(); });
    listen(accounts.tokenMissing, [] { showTip({.textId = "page_no_answer"}); });
    listen(accounts.loggedIn, [this](const SAccountLogin& login) { finishLoginAccount(login); });
    listen(accounts.accountInfoReceived, [](int64_t loginId, int loginType) {
        GetMainPlayer()->setLoginID(loginId, IsPCGuest());
        GetMainPlayer()->setLoginType(loginType);
    });
    listen(ConselManager::singleton().accountChosen, [this](int64_t loginId) {
        reloadGame();
        GetMainPlayer()->changePlayer(loginId);
    });
    listen(accounts.loginFailed, [this](const SLoginFailure& failure) {
        using Next = SLoginFailure::Next;
        if (failure.next == Next::Reconnect) return errorReconnetConfirm(failure.textId);
        if (!isGameState()) { // else the present account plays on
            if (failure.next == Next::ChooseAgain) chooseAccount();
            tipChanged(failure.textId, failure.values);
        }
        showTip({.textId = failure.textId, .values = failure.values});
    });
    listen(accounts.switchOffered, [](const SSwitchOffer& offer) {
        askPlayer({
            .textId = offer.textId,
            .values = offer.values,
            .stands = Stands::Lasts,
            .outsideTapCloses = false,
            .answered =
                [offer](int event) {
                    AuthManager::singleton().answerSwitchOffer(offer, event == Questions::kConfirmed);
                },
        });
    });
}

void CGameLogic::listenToFiles()
{
    auto& updates = AssetsDownloaderArab::singleton();
    listen(updates.nothingUpdated, [this] { requestLoginServerInfo(); });
    listen(updates.updated, [this] { reloadGame(Tables::Drop); });
    listen(updates.failed, [this] { errorUpdateConfirm(); });
    listen(updates.offered, [this](int64_t bytes) { offerUpdate(bytes); });
}

// States

bool CGameLogic::SetGameState(E_Game_State state)
{
    if (state == E_Game_State::None || state == m_gameState) return false;
    m_gameState = state;
    return true;
}

void CGameLogic::setLoginState(E_Login_State state)
{
    logLine("login state %d", int(state));
    m_eLoginState = state;
}

// The frame

void CGameLogic::Update(float seconds)
{
    handleMessages();
    for (ILogicRunner* runner : std::vector(m_runners)) // they come and go meanwhile
        if (isRunner(runner)) runner->run();
    for (IGameLogicListener* listener : std::vector(m_updateListeners))
        if (std::ranges::count(m_updateListeners, listener)) listener->onLogicUpdate(seconds);
}

void CGameLogic::addRunner(ILogicRunner* runner)
{
    if (!runner || isRunner(runner)) return;
    m_runners.push_back(runner);
    runner->onEnter();
}

void CGameLogic::removeRunner(ILogicRunner* runner)
{
    if (std::erase(m_runners, runner)) runner->onExit();
}

bool CGameLogic::isRunner(const ILogicRunner* runner) const
{
    return std::ranges::count(m_runners, runner);
}

void CGameLogic::RegUpdateListener(IGameLogicListener* listener)
{
    if (listener && !std::ranges::count(m_updateListeners, listener)) m_updateListeners.push_back(listener);
}

bool CGameLogic::UnRegUpdateListener(IGameLogicListener* listener)
{
    return listener && std::erase(m_updateListeners, listener);
}

void CGameLogic::onWillEnterForeground()
{
    if (m_timeOut) awaitAnswer(); // nobody waited in the background
    CKeepLive::singleton().resetNet();
    CKeepLive::singleton().requestServerTime(CKeepLive::When::Soon);
}

void CGameLogic::exitGame()
{
    MainThread::post([this] {
        closeConnect();
        Director::singleton().end();
        PlatformImpl::singleton().ExitGame();
    });
}

// Starting over

void CGameLogic::reloadGame(Tables tables)
{
    if (m_isReloading) return; // somebody who is being reset asks for what is under way
    setLoginState(E_LoginState_None);
    CGameLoad::singleton().exit();
    m_gameState = E_Game_State::None;
    auto& edition = UtilArSetting::singleton();
    edition.setIsConnectServer(false);
    m_isReloading = true;
    edition.addLanguageSearchPaths();
    closeConnect();
    if (tables == Tables::Drop) GameConfigManager::singleton().doReloaded();
    GameReloadManager::singleton().doReloaded();
    AFAppEvent::singleton().OnGameReloaded();
    AssetsDownloaderArab::singleton().reset(); // another language has other files
    m_isReloading = false;
    GetMainPlayer()->clearEffectInfo();
    preInitData();
    m_config.loginServers.clear(); // the next login asks for the configuration again
    loginRestarted();
    SetGameState(E_Game_State::Login);
}

void CGameLogic::onOtherPlayer()
{
    GetMainPlayer()->setServerId(std::max(0, getLastServer())); // which may be maintained
}

void CGameLogic::preInitData()
{
    m_hasTimedOut = false;
    const auto& environment = CSystemEnvironment::singleton();
    auto& texts = TextConfigManager::singleton();
    texts.localLanguage = environment.getLocalLanguage();
    texts.curLanguage = environment.getCurLanguage();
    CUrlConfig::singleton().checkAndLoadFile();
    texts.initFromFile(TextConfigManager::Login, texts.curLanguage);
}

void CGameLogic::onPlayerMigrateResult(const CMSG_PLAYER_MIGRATE_RESULT& m)
{
    if (m.migrateResult) return showTip({.textId = "move_server_refused"});
    reloadGame(); // the player is on another server now
}

MADE_HERE(CGameLogic);
