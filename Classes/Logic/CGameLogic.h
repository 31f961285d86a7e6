#pragma once
#include "Base/VectorRegister.h"
#include "Logic/Manager.h"
#include "Logic/Question.h"
#include "Logic/ServerConfig.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

enum class coState;
enum class E_Game_State {
    None,
    Login,
    Entering, // the game server has accepted the player; the game loads
    InGame,
    Background, // a long pause is over, and the game starts anew
};
enum E_Login_State {
    E_LoginState_None,
    E_LoginState_Start,
    E_LoginState_Config,
    E_LoginState_AutoLogin,
    E_LoginState_Choose, // the player chooses an account
    E_LoginState_LoginServer,
    E_LoginState_GameServer,
    E_LoginState_Accepted,
    E_LoginState_UserInfo,
    E_LoginState_Complete = 10,
    E_LoginState_UpdateOffered = 100, // beyond this one, nobody logs in
    E_LoginState_UpdateRequired,
    E_LoginState_Maintenance,
};

// Work that runs every frame while it is entered.
class ILogicRunner {
public:
    virtual ~ILogicRunner();
    virtual void run() = 0;
    virtual void onEnter() = 0;
    virtual void onExit() = 0;
    void enter();
    void exit();
};

// Joins CGameLogic for the quick logins, and RegUpdateListener for the frames.
class IGameLogicListener {
public:
    virtual ~IGameLogicListener() = default;
    virtual void onQuickLogin() {}
    virtual void onLogicUpdate(float /*seconds*/) {}
};

// A page that stands before the login: an update, a maintenance, missing files.
struct SLoginNotice {
    enum Kind { UpdateOffered, UpdateRequired, Maintenance, FilesMissing } kind;
    std::string text;
    int64_t value = 0;               // Maintenance: the server time, FilesMissing: the error
    std::function<void()> goOn = {}; // UpdateOffered: the player does without
    bool isMaintained = false;       // going on leads to the maintenance
};

// The road from the start into the game, and the frame in it: received messages, runners, listeners. The connection is
// CGameLogic_Connection.cpp, the server configuration CGameLogic_ServerConfig.cpp, system messages CGameLogic_SystemMessages.cpp.
class CGameLogic final : public Manager<CGameLogic>, public VectorRegister<IGameLogicListener> {
public:
    using Texts = std::vector<std::string>;

    // For the login screen
    Signal<float> percentReached;
    Signal<float, float> percentExpected;                // the next one, and in how many seconds
    Signal<const std::string&, const Texts&> tipChanged; // the id of its text, what stands for {1}
    Signal<bool> accountChoice;        // the player is to choose an account; false: no longer
    Signal<const Texts&> agreementDue; // see finishQoxidToLogin
    Signal<const std::string&> serverVersionKnown;
    Signal<> loginRestarted; // the login screen is due, from its beginning
    Signal<> loginLeft;      // it is done
    // For pages of their own
    Signal<const SLoginNotice&> noticeDue;
    Signal<const std::string&> bulletinDue; // its text
    Signal<> eventPageDue;                  // once the game is loaded
    // For managers
    Signal<int> timeRefreshed;  // by the server, with its kind; a day or a morning: see IGameReloaded
    Signal<> userInfoComplete;  // after every login, a quick one too
    Signal<uint64_t> kingKnown; // his account

    void init();
    void OnGameReloaded() override { m_begun.clear(); }
    void onOtherPlayer() override;

    // States
    bool SetGameState(E_Game_State state); // false: it is none, or the present one
    E_Game_State getGameState() const { return m_gameState; }
    bool isGameState() const { return m_gameState == E_Game_State::InGame; }
    bool isLoginState() const { return m_gameState == E_Game_State::Login; }
    bool isActiveState() const { return isGameState() && !Questions::singleton().isBlocking(); }
    void setLoginState(E_Login_State state);
    E_Login_State getLoginState() const { return m_eLoginState; }
    std::function<bool()> isInTutorial = [] { return false; }; // the tutorial puts its answer here

    // The frame
    void Update(float seconds);
    void setMsgRunState(bool on) { m_handlesMessages = on; } // off: received messages wait
    void addRunner(ILogicRunner* runner);
    void removeRunner(ILogicRunner* runner);
    bool isRunner(const ILogicRunner* runner) const;
    void RegUpdateListener(IGameLogicListener* listener);
    bool UnRegUpdateListener(IGameLogicListener* listener);
    void onWillEnterForeground();
    void exitGame();

    // Starting over
    enum class Tables { Keep, Drop }; // the configuration tables
    void reloadGame(Tables tables = Tables::Keep);
    bool IsDoReloading() const { return m_isReloading; }
    void preInitData(); // the texts and addresses of the login, in the present language

    // The account
    void loginStart(bool direct = false); // direct: a known account, at the login server of the last time
    void requestQoxID();
    void chooseAccount(); // the player does
    void retShowAgreement(bool show, const Texts& links);
    void retAgreementUrl(const Texts& links);
    void finishQoxidToLogin();
    const std::map<std::string, Texts>& getAgreementLinks() const { return m_agreementLinks; }

    // The connection
    void requestLoginServerInfo();
    void closeConnect();
    void quickLogin();
    bool isQuickLogin() const { return m_isQuickLogin; }
    bool isOnGameServer() const;
    int getLoginType() const { return m_loginType; }
    void setLoginType(int type) { m_loginType = type; }
    static constexpr int kBanned = 2; // a login type: no quick login is tried
    void setServerID(int id) { m_serverId = id; }
    int getSpecifiedServerId() const;
    void errorReconnetConfirm(const std::string& textId = "login_error_check_the_network");
    void onNetworkError();
    void onLoginTimeOut();
    void stopTimeOut() { m_timeOut = nullptr; }
    void onUserInfoComplete();

    // The server configuration
    void requestConfigInfo();
    void retConfigInfo(const std::string& document, int32_t serverTime, const std::string& address);
    bool readServerConfig(); // the stored one, and goes on from it
    bool analyzeServerConfig(const std::string& document);
    const std::vector<int>& getShieldServer() const { return m_config.hiddenServers; }
    const std::string& getNoticeContent() const { return m_config.notice; }
    const std::string& getSrvVersion() const { return m_config.version; }
    const SLoginServer* getCheckLS() const; // for this version under review, or null
    bool isCheckVersion() const { return getCheckLS(); }
    void checkUpdate();
    void retryUpdate();
    void errorUpdateConfirm();
    bool IsFunctionThisVersionOpened(int feature) const;
    int getServerSwitch(const std::string& name) const; // a number that a feature reads itself

    // System messages
    using Parts = std::vector<std::string>;
    // A feature's own text of a numbered message; empty: the usual one.
    using SystemText = std::function<std::string(const std::string& textId, const Parts& parts)>;
    void setSystemText(std::initializer_list<int> numbers, const SystemText& text);
    void errorLongTouchConfirm();

private:
    void onLoginSvr(const struct CMSG_LOGIN_RETURN& m);
    void onLoginDistribution(const struct CMSG_LOGIN_DISTRIBUTUON_RETURN& m);
    void onGameSvr(const struct CMSG_ENTER_GAME_RETURN& m);
    void onQuickLoginReturn(const struct CMSG_QUICK_LOGIN_RETURN& m);
    void onSystemMessage(const struct CMSG_SYSTEM_MESSAGE& m);
    void onWebPlacard(const struct CMSG_WEB_PLACARD& m);
    void onPlayerMigrateResult(const struct CMSG_PLAYER_MIGRATE_RESULT& m);
    void onMaintain(const struct CMSG_SERVER_MAINTAIN& m);
    void onTimeRefresh(const struct CMSG_TIME_REFRESH& m);
    void beginWhatWasMissed();
    void onSynVersionControl(const struct CMSG_SYN_VERSION_CONTROL& m);
    void handleMessages();
    void listenToAccounts();
    void finishLoginAccount(const struct SAccountLogin& login);
    void listenToFiles();
    void showLoginTip(const std::string& textId) { tipChanged(textId, {}); }

    // The connection
    void connect(const SLoginServer& server, coState request);
    void connectAgain(const SLoginServer& server, coState request);
    void onConnectResult(coState request, bool connected);
    void onConnectionFailed();
    void connectLoginSrv();
    void connectLoginSrv(const SLoginServer& server);
    void connectLSResult(bool connected);
    void requestLoginIPToServer();
    void requestLoginGs();
    void connectGameSrv(const SLoginServer& server, const std::string& key);
    void connectGSResult(bool connected);
    void connectQuickResult(bool connected);
    void awaitAnswer();
    void block(SQuestion question, std::function<void()> confirmed);
    std::string getServerKey() const; // of the setting that keeps the account's server
    int getLastServer() const;        // of the account; -1: it has not been on any yet

    // The server configuration
    void saveServerConfig();
    void showNoticeOrGoOn();
    void goOnToUpdates();
    void offerUpdate(int64_t bytes);
    bool isMaintainedForPlayer() const;

    E_Game_State m_gameState = E_Game_State::None;
    E_Login_State m_eLoginState = E_LoginState_None;
    bool m_handlesMessages = true, m_isReloading = false;
    std::vector<ILogicRunner*> m_runners;
    std::vector<IGameLogicListener*> m_updateListeners;

    int m_loginServerIndex = -1, m_loginAttempts = 0, m_quickAttempts = 0;
    SLoginServer m_loginServer, m_gameServer;
    std::string m_loginKey; // for entering the game; a secret
    bool m_isQuickLogin = false, m_hasTimedOut = false;
    int m_loginType = 0; // 0: usual, 1: quick, 2: the account is banned
    int m_serverId = 0;
    DelayCallerPtr m_timeOut;
    std::map<std::string, Texts> m_agreementLinks; // by their names
    Questions::Id m_blockingBox = 0;

    ServerConfig m_config;
    std::string m_document, m_clientAddress;
    int64_t m_configTime = 0;                      // the server's, with the document
    std::map<uint16_t, uint32_t> m_versionControl; // feature: the lowest client version that has it
    std::map<int, SystemText> m_systemTexts;
    std::map<int, int64_t> m_begun; // days and mornings by the kind of their refresh: the last one
};

inline CGameLogic& game()
{
    return CGameLogic::singleton();
}
