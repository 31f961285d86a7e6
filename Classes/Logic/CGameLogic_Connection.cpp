// The road from the login screen to the game server, and back to it after a lost connection.
#include "App/AuthManager.h"
#include "App/CSystemEnvironment.h"
#include "App/JavaCalls.h"
#include "App/PlatformImpl.h"
#include "App/UtilArSetting.h"
#include "Base/LookUp.h"
#include "Base/SSString.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Config/Xml/PrevImage.h"
#include "Config/XmlFile.h"
#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Random.h"
#include "Engine/Java/JavaCallback.h"
#include "Engine/Render/Texture.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLoad.h"
#include "Logic/CGameLogic.h"
#include "Logic/CKeepLive.h"
#include "Logic/CLoadingManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Net/NetCtrl.h"
#include "Net/Taps.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/SystemMsg.h"

static constexpr int kAnswerTimeOutMs = 45'000;
static constexpr int kMostAttempts = 3;
static constexpr char kLastServerKey[] = "curLServerNum";
static const auto kUserInfo = CMSG_USERINFO_RETURN{}.id;

namespace {
// How long a busy server is left alone. Each pause is longer than the last: thousands may be waiting.
struct BusyServer : Single<BusyServer> {
    int pauseMs = 0;
    int quickLogins = 0; // begun since the player's data came
    void forget() { pauseMs = quickLogins = 0; }
    int takePause()
    {
        constexpr int kFirstMs = 50, kLongestMs = 10'000;
        return pauseMs = std::clamp(pauseMs * 2, kFirstMs, kLongestMs);
    }
};
// After a lost line the server tells all anew. It is heard at once, when the last of it is there: so nobody ever sees the
// half of it, and until then all is as it was.
struct NewLogin : Single<NewLogin> {
    bool isComing = false; // the server has accepted it
    std::vector<std::unique_ptr<CMsg>> told;
    void forget() { isComing = false, told.clear(); }
};
} // namespace

static KeyValueStore& store()
{
    return KeyValueStore::singleton();
}

// The account

void CGameLogic::loginStart(bool direct)
{
    setLoginState(E_LoginState_Start);
    BusyServer::singleton().forget();
    // One of the files that come with the store's expansion file.
    if (Files::singleton().getSize("pmrt_new/font/font_battle1.fnt") < 1) {
        logLine("=======can't open obb file==========");
        UtilArSetting::singleton().setIsConnectServer(false);
        if (android_requestAndroidPermissions())
            noticeDue({.kind = SLoginNotice::FilesMissing, .text = tr("login_error_tip_15"), .value = 9});
        return;
    }
    for (const auto* row : PrevImageXml::singleton().getDataArr()) // while the servers answer
        if (!row->aName.empty()) TextureCache::singleton().load(row->aName, {});
    if (!direct || !GetMainPlayer()->getQoxID()) return requestConfigInfo();
    m_loginAttempts = kMostAttempts; // no other server takes its place
    const auto& environment = CSystemEnvironment::singleton();
    connectLoginSrv({environment.getLoginSrvIP(), environment.getLoginSrvPort()});
}

void CGameLogic::requestQoxID()
{
    if (!AuthManager::singleton().isAutoLogin()) return chooseAccount();
    setLoginState(E_LoginState_AutoLogin);
    AuthManager::singleton().loginByAutoLogin();
}

void CGameLogic::chooseAccount()
{
    setLoginState(E_LoginState_Choose);
    accountChoice(true);
}

void CGameLogic::finishLoginAccount(const SAccountLogin& login)
{
    const bool isPlaying = m_eLoginState > E_LoginState_Choose;
    accountChoice(false);
    AuthManager::singleton().setAutoLogin(true);
    if (isPlaying) reloadGame(); // first: what screens store as they close is the former player's
    GetMainPlayer()->setAccount(login);
    if (isPlaying) return;
    m_agreementLinks.clear();
    PlatformImpl::singleton().showAgreement();
}

void CGameLogic::retShowAgreement(bool show, const Texts& links)
{
    if (!show || links.empty()) return finishQoxidToLogin();
    if (links.size() > 3) retAgreementUrl({links.begin() + 3, links.end()});
    agreementDue(links);
}

void CGameLogic::retAgreementUrl(const Texts& links)
{
    m_agreementLinks.clear();
    for (size_t i = 0; i + 2 < links.size(); i += 3)
        m_agreementLinks[links[i]] = {links[i], links[i + 1], links[i + 2]};
}

void CGameLogic::finishQoxidToLogin()
{
    AuthManager::singleton().setAutoLogin(true);
    accountChoice(false);
    if (!readServerConfig()) requestLoginServerInfo();
}

// The connection

bool CGameLogic::isOnGameServer() const
{
    const auto* connection = MessageSubject::singleton().getConnection();
    const coState state = connection ? connection->getConnectState() : coState::Idle;
    return state == coState::GameServer || state == coState::QuickLogin;
}

void CGameLogic::connect(const SLoginServer& server, coState request)
{
    auto* connection = MessageSubject::singleton().getConnection();
    if (!connection->connectServer(server.host, server.port, request)) onConnectResult(request, false);
}

void CGameLogic::connectAgain(const SLoginServer& server, coState request) // it was busy
{
    MessageSubject::singleton().disconnect(); // before the server does it, which would be a failure
    DelayCaller::callOnce([=, this] { connect(server, request); }, BusyServer::singleton().takePause());
}

void CGameLogic::onConnectResult(coState request, bool connected)
{
    switch (request) {
    case coState::ConnectLogin: return connectLSResult(connected);
    case coState::ConnectGame: return connectGSResult(connected);
    case coState::ConnectQuick: return connectQuickResult(connected);
    default: return;
    }
}

void CGameLogic::onConnectionFailed()
{
    if (isGameState())
        return MessageSubject::singleton().onConnectClose(); // keep-alive asks for a quick login
    if (!Questions::singleton().isBlocking())
        errorReconnetConfirm("login_error_tip_3"); // else it is told why
}

void CGameLogic::closeConnect()
{
    m_isQuickLogin = false;
    NewLogin::singleton().forget();
    stopTimeOut();
    MessageSubject::singleton().disconnect();
    SSTimer::singleton().clearCallOnce();
}

static void hear(const CMsg& message)
{
    MessageSubject::singleton().onMessage(message);
    CLoadingManager::singleton().onMsg(message.id());
    CGameLoad::singleton().onMsg(message.id());
    CKeepLive::singleton().onMsg(message.id());
}

void CGameLogic::handleMessages()
{
    constexpr int kMostMessagesPerFrame = 10;
    constexpr int64_t kLoadingShareMs = 24;
    auto& login = NewLogin::singleton();
    // While the game loads, nobody plays yet: the player waits for the messages, not for frames.
    const int64_t end = m_gameState == E_Game_State::Entering ? wallClockMs() + kLoadingShareMs : 0;
    for (int i = 0; i < kMostMessagesPerFrame || wallClockMs() < end; ++i) {
        // A handler may have started the game anew.
        if (m_gameState == E_Game_State::None || !m_handlesMessages) return;
        auto message = MessageSubject::singleton().getConnection()->PickMsg();
        if (!message) return;
        const unsigned id = message->id();
        if (!login.isComing || id == CMSG_SERVER_MAINTAIN{}.id) {
            hear(*message);
            continue;
        }
        login.told.push_back(std::move(message));
        CKeepLive::singleton().resetNet(); // the line is alive, though its echo is heard later
        --i;                               // it costs nothing yet
        if (id != kUserInfo) continue;
        each([](IGameLogicListener& listener) { listener.onQuickLogin(); });
        for (const auto& told : std::exchange(login.told, {}))
            if (login.isComing) hear(*told); // else one of them has ended the game
        login.forget();
    }
}

void CGameLogic::awaitAnswer()
{
    m_timeOut = DelayCaller::create([this] { onLoginTimeOut(); });
    m_timeOut->start(kAnswerTimeOutMs);
}

// The login server

void CGameLogic::requestLoginServerInfo()
{
    const auto& servers = m_config.loginServers;
    if (servers.empty()) return requestConfigInfo();
    if (m_eLoginState > E_LoginState_UpdateOffered) return logLine("can't login game!!!");
    if (m_loginServerIndex < 0)
        m_loginServerIndex = store().getInt(kLastServerKey, randomInt(0, int(servers.size()) - 1));
    m_loginAttempts = 0;
    connectLoginSrv();
}

void CGameLogic::connectLoginSrv()
{
    auto& servers = m_config.loginServers;
    if (size_t(m_loginServerIndex) >= servers.size()) m_loginServerIndex = 0;
    if (!servers.empty()) {
        const SLoginServer server = servers[m_loginServerIndex];
        if (!server.host.empty() && server.port) return connectLoginSrv(server);
        servers.clear(); // what else it says is worth no more
    }
    errorReconnetConfirm("login_error_tip_1");
}

void CGameLogic::connectLoginSrv(const SLoginServer& server)
{
    setLoginState(E_LoginState_LoginServer);
    if (!PlatformImpl::singleton().isNetworkConnected()) return onNetworkError();
    m_loginServer = server;
    percentReached(15.f + std::max(0, m_loginServerIndex) % 5);
    setMsgRunState(true);
    connect(server, coState::ConnectLogin);
}

void CGameLogic::connectLSResult(bool connected)
{
    if (connected) {
        store().setInt(kLastServerKey, m_loginServerIndex);
        m_loginType = 0;
        return requestLoginIPToServer();
    }
    const size_t count = m_config.loginServers.size();
    if (++m_loginAttempts >= kMostAttempts || count < 2) return errorReconnetConfirm("login_error_tip_1");
    m_loginServerIndex = (m_loginServerIndex + 1) % int(count);
    connectLoginSrv();
}

std::string CGameLogic::getServerKey() const
{
    return "QOXID_LOGIN_SERVER_KEY" + std::to_string(GetMainPlayer()->getQoxID());
}

int CGameLogic::getLastServer() const
{
    return store().getInt(getServerKey(), -1);
}

// Asks for the player's country, which may have a server of its own.
void CGameLogic::requestLoginIPToServer()
{
    if (m_config.countryServers.empty() || getLastServer() != -1) return requestLoginGs();
    send(CMSG_LOGIN_DISTRIBUTUON_REQUEST{.playerId = GetMainPlayer()->getQoxID()});
    awaitAnswer();
}

void CGameLogic::onLoginDistribution(const CMSG_LOGIN_DISTRIBUTUON_RETURN& m)
{
    for (const auto& item : table::split(m.distributionInfo, ';')) {
        const auto pair = table::split(item, '=');
        if (pair.size() != 2 || pair[0] != "CountryCode") continue;
        if (const int* server = lookUp(m_config.countryServers, SSString::getLower(pair[1])))
            store().setInt(getServerKey(), *server);
    }
    requestLoginGs();
}

int CGameLogic::getSpecifiedServerId() const
{
    const auto* language =
        CLanguageConfig::singleton().getLanguageInfo(CSystemEnvironment::singleton().getLocalLanguage());
    return language ? lookUp(m_config.languageServers, language->flag, m_serverId) : m_serverId;
}

void CGameLogic::requestLoginGs()
{
    const int server = getLastServer();
    send(CMSG_LOGIN{
        .playerId = GetMainPlayer()->getQoxID(),
        .accessKey = GetMainPlayer()->getAccessKey(),
        .platformType = uint32_t(PlatformImpl::getType()),
        .serverId = uint32_t(server == -1 ? getSpecifiedServerId() : server),
        .gameId = CUrlConfig::singleton().getGameInfo()->gameId,
    });
    showLoginTip("login_error_connect_loginserver");
    awaitAnswer();
}

void CGameLogic::onLoginSvr(const CMSG_LOGIN_RETURN& m)
{
    percentReached(21);
    stopTimeOut();
    switch (m.result) {
    case 1: {
        auto& platform = PlatformImpl::singleton();
        platform.setPlayerInfo(GetMainPlayer()->getQoxID(), int(m.serverId));
        GetMainPlayer()->setServerId(int(m.serverId));
        store().setInt(getServerKey(), int(m.serverId));
        connectGameSrv({m.gameServerHost, m.gameServerPort}, m.loginToken);
        return platform.onLSVerifySuccess();
    }
    case 2: return connectAgain(m_loginServer, coState::ConnectLogin);
    case 3:
        closeConnect();
        AuthManager::singleton().setAutoLogin(false);
        return errorReconnetConfirm("login_error_tip_17");
    case 10:
        closeConnect();
        showLoginTip("login_error_not_gameservices");
        return errorReconnetConfirm("login_error_tip_6");
    default: closeConnect(); return errorReconnetConfirm("login_error_tip_7");
    }
}

// The game server

void CGameLogic::connectGameSrv(const SLoginServer& server, const std::string& key)
{
    setLoginState(E_LoginState_GameServer);
    if (!PlatformImpl::singleton().isNetworkConnected()) return onNetworkError();
    if (server.host.empty() || key.empty()) return errorReconnetConfirm("login_error_tip_4");
    m_gameServer = server;
    m_loginKey = key;
    percentReached(22);
    connect(server, coState::ConnectGame);
}

void CGameLogic::connectGSResult(bool connected)
{
    if (!connected) return errorReconnetConfirm("login_error_tip_2");
    send(CMSG_ENTER_GAME_REQUEST{
        .playerId = GetMainPlayer()->getQoxID(),
        .loginToken = m_loginKey,
        .language = uint8_t(CSystemEnvironment::singleton().getCurLanguage()),
        .gameId = CUrlConfig::singleton().getGameInfo()->gameId,
    });
    showLoginTip("login_error_connect_gameserver");
    awaitAnswer();
}

void CGameLogic::onGameSvr(const CMSG_ENTER_GAME_RETURN& m)
{
    percentReached(23);
    stopTimeOut();
    auto& loader = CGameLoad::singleton();
    switch (m.result) {
    case 1:
        SetGameState(E_Game_State::Entering);
        setLoginState(E_LoginState_Accepted);
        return isRunner(&loader) ? loader.reset() : loader.enter();
    case 3: return connectAgain(m_gameServer, coState::ConnectGame);
    case 6:
        m_loginType = kBanned;
        AuthManager::singleton().setAutoLogin(false);
        return errorReconnetConfirm("msg_account_prohibit");
    default:
        showLoginTip("login_error_connect_gameserver_failed");
        return errorReconnetConfirm(m.result == 100 ? "login_error_tip_14" : "login_error_tip_8");
    }
}

// The quick login: to the same game server, with the token that it gave

void CGameLogic::quickLogin()
{
    if (m_loginType == kBanned || Questions::singleton().isBlocking()) return;
    if (!PlatformImpl::singleton().isNetworkConnected()) return onNetworkError();
    if (!isGameState()) return errorReconnetConfirm("login_error_tip_3");
    if (m_gameServer.host.empty()) return errorReconnetConfirm("login_error_tip_4");
    auto& waiting = CLoadingManager::singleton();
    if (m_isQuickLogin && waiting.isGlobalMsgType(kUserInfo)) return;
    m_isQuickLogin = true;
    m_quickAttempts = 0;
    NewLogin::singleton().forget();
    Taps::singleton().lineBroke();
    waiting.setGlobalLoading(kUserInfo);
    // A line that breaks once more before the player's data have come, as in a tunnel, takes nothing from him: it is tried
    // again, more and more slowly, for as long as an answer is waited for.
    constexpr int kFirstPauseMs = 300, kMostDoublings = 4;
    if (!m_timeOut) awaitAnswer();
    const int pauseMs = kFirstPauseMs << std::min(BusyServer::singleton().quickLogins++, kMostDoublings);
    DelayCaller::callOnce([this] { connect(m_gameServer, coState::ConnectQuick); }, pauseMs);
}

void CGameLogic::connectQuickResult(bool connected)
{
    auto& waiting = CLoadingManager::singleton();
    if (connected) {
        m_loginType = 1;
        m_isQuickLogin = false;
        waiting.setGlobalLoading(kUserInfo);
        send(CMSG_QUICK_LOGIN_REQUEST{
            .playerId = GetMainPlayer()->getQoxID(),
            .reConnectToken = GetMainPlayer()->getReConnectToken(),
            .gameId = CUrlConfig::singleton().getGameInfo()->gameId,
        });
        return;
    }
    if (++m_quickAttempts >= kMostAttempts) {
        waiting.onMsg(kUserInfo);
        m_isQuickLogin = false;
        return errorReconnetConfirm("login_error_tip_5");
    }
    if (!PlatformImpl::singleton().isNetworkConnected()) return onNetworkError();
    m_isQuickLogin = true;
    DelayCaller::callOnce([this] { connect(m_gameServer, coState::ConnectQuick); }, 800);
}

void CGameLogic::onQuickLoginReturn(const CMSG_QUICK_LOGIN_RETURN& m)
{
    switch (m.result) {
    case 1: NewLogin::singleton().isComing = true; return;
    case 3: // busy
        BusyServer::singleton().quickLogins = 0;
        stopTimeOut();
        MessageSubject::singleton().disconnect(); // else the server does it, which begins another login
        return DelayCaller::callOnce([this] { quickLogin(); }, 2 * BusyServer::singleton().takePause());
    case 4: AuthManager::singleton().setAutoLogin(false); return errorReconnetConfirm("login_error_tip_9");
    default: return errorReconnetConfirm("login_error_tip_3");
    }
}

void CGameLogic::onUserInfoComplete()
{
    // What was asked for went with the line, until just now: but for what was kept, which goes out below.
    if (BusyServer::singleton().quickLogins && !Taps::singleton().isAnyAwaited()) {
        SSTimer::singleton().stopWaiting();
        CLoadingManager::singleton().clearLoading();
    }
    m_isQuickLogin = m_hasTimedOut = false;
    BusyServer::singleton().forget();
    stopTimeOut();
    Questions::singleton().withdraw(m_blockingBox);
    ItemManager::singleton().setPauseShowGetItemsTip(false);
    if (auto& accounts = AuthManager::singleton(); isGameState() && accounts.isFirstBindAccountSuccess())
        accounts.setBindAccountSuccessFlag(true); // it was bound while the connection was away
    beginWhatWasMissed();
    const bool hasLost = Taps::singleton().lineIsBack();
    userInfoComplete(); // after his orders: what is asked anew tells of them, too
    if (hasLost && isGameState()) showTip({.textId = "order_no_answer"});
}

// When it fails

void CGameLogic::block(SQuestion question, std::function<void()> confirmed)
{
    question.blocks = true;
    question.outsideTapCloses = false;
    question.answered = [confirmed = std::move(confirmed)](int event) {
        if (event == Questions::kConfirmed) confirmed();
    };
    m_blockingBox = askPlayer(std::move(question));
}

void CGameLogic::errorReconnetConfirm(const std::string& textId)
{
    stopTimeOut();
    block({.textId = textId}, [this] {
        if (AuthManager::singleton().isAutoLogin() || isGameState()) return reloadGame();
        closeConnect(); // a server that refuses may hang up late
        chooseAccount();
    });
}

void CGameLogic::onNetworkError()
{
    MainThread::post([this] {
        Questions::singleton().withdrawAll();
        raise("NETWORK_LOST"); // the boxes of screens close, too
        closeConnect();
        errorReconnetConfirm("login_error_tip_16");
    });
}

void CGameLogic::onLoginTimeOut()
{
    if (Questions::singleton().isBlocking()) return; // it is told already what went wrong
    if (!std::exchange(m_hasTimedOut, true)) errorReconnetConfirm("login_error_tip_13");
}

// Answers of the Java side

static void onShowAgreement(const std::vector<std::string>& links)
{
    CGameLogic::singleton().retShowAgreement(true, links);
}
static void onNotShowAgreement()
{
    logLine("retNotShowAgreement");
    CGameLogic::singleton().retShowAgreement(false, {});
}
static void onAgreementUrl(const std::vector<std::string>& links)
{
    CGameLogic::singleton().retAgreementUrl(links);
}
JAVA_CALLBACK(com_jniCallback, retShowAgreement, onShowAgreement, jni::Texts)
JAVA_CALLBACK(com_jniCallback, retNotShowAgreement, onNotShowAgreement)
JAVA_CALLBACK(com_jniCallback, retAgreementUrl, onAgreementUrl, jni::Texts)
