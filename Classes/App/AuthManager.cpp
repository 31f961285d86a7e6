/*
 * Passes logins, bindings, account switches and token requests on to the platform and turns its
 * later answers into signals. showLoading begins a waiting that the answering methods have to end,
 * so a path that gets no answer must not begin one. The auto-login flag and the last login type
 * are kept in the key-value store; bindings, first-binding flags and the pending token live only
 * in memory. GameFacts tells which account is playing and whether it is on a game server.
 */
#include "App/AuthManager.h"

#include "App/GameFacts.h"
#include "App/PlatformImpl.h"
#include "Base/DateTime.h"
#include "Base/Listening.h"
#include "Base/LookUp.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/Log.h"
#include "Net/MessageSubject.h"
#include "Protocol/Account/ExtraAttributeMsg.h"

#include <cstdlib>

static constexpr char kAutoLoginKey[] = "AUTO_LOGIN_FLAG_KEY", kLastLoginTypeKey[] = "LAST_LOGIN_TYPE_KEY";

static KeyValueStore& store()
{
    return KeyValueStore::singleton();
}

namespace {
// One row holds everything that depends on the login type, so a new type needs only a row in
// kindOf. Without one it would log in as the device.
struct LoginKind {
    int type;
    void (PlatformImpl::*login)();
    void (PlatformImpl::*bind)(); // null: can't be bound
    const char* icon;
};
} // namespace

static const LoginKind& kindOf(int type) // an unknown one is the device
{
    using P = PlatformImpl;
    static constexpr LoginKind kinds[] = {
        {kLoginDevice, &P::loginByDeviceInfo, nullptr, ""},
        {kLoginGooglePlay, &P::loginByGooglePlay, &P::bindGoogleAccount, "pmrt_new/ui3/set/Fans_icon03.png"},
        {kLoginPassport, &P::loginByQOXPassport, &P::bindQOXPassport, "pmrt_new/ui3/set/Fans_icon05.png"},
        {kLoginFacebook, &P::loginByFacebook, &P::bindFaceBook, "pmrt_new/ui3/set/Fans_icon02.png"},
        {kLoginGameCenter, &P::loginByGameCenter, &P::bindGameCenter, "pmrt_new/ui3/set/Fans_icon06.png"},
        {kLoginApple, &P::loginByAppleAccount, &P::bindAppleAccount, "pmrt_new/ui3/set/Fans_icon09.png"},
    };
    for (const auto& kind : kinds)
        if (kind.type == type) return kind;
    // The device must stay the first row, as this fallback counts on it: type 7, for example, has
    // no row and ends up here.
    return kinds[0];
}

AuthManager::AuthManager()
{
    initSSOTokenCallBackData();
}

// Login and binding

void AuthManager::loginAccountByType(int type)
{
    PlatformImpl& platform = PlatformImpl::singleton();
    // Checked before the waiting begins, since without a network no answer would come to end it.
    if (!platform.isNetworkConnected()) return networkMissing();
    showLoading();
    (platform.*kindOf(type).login)();
}

void AuthManager::bindAccountByType(int type)
{
    PlatformImpl& platform = PlatformImpl::singleton();
    if (!platform.isNetworkConnected()) return networkMissing();
    const auto bind = kindOf(type).bind;
    if (!bind) return; // nobody would end the waiting
    showLoading();
    (platform.*bind)();
}

void AuthManager::loginByAutoLogin()
{
    PlatformImpl::singleton().autoLogin(false);
}

void AuthManager::setAutoLogin(bool on)
{
    if (!on) PlatformImpl::singleton().expiredSession();
    store().setBool(kAutoLoginKey, on);
}

bool AuthManager::isAutoLogin() const
{
    // Automatic login counts as on until it has been switched off once.
    return store().getBool(kAutoLoginKey, true);
}

void AuthManager::setLastLoginType(int type)
{
    store().setInt(kLastLoginTypeKey, type);
}

int AuthManager::getLastLoginType() const
{
    return store().getInt(kLastLoginTypeKey);
}

int AuthManager::getLoginType() const
{
    const int last = getLastLoginType();
    return last ? last : kLoginDevice;
}

std::string AuthManager::getLoginIcon(int type)
{
    return kindOf(type).icon;
}

void AuthManager::delAccount()
{
    PlatformImpl::singleton().delAccount();
}

// The stored type, the stale mark and the emptied bindings all come before loggedIn, so a listener
// that calls requestAcountInfo at once does start a query. The id arrives as decimal text, and
// text that isn't a number becomes 0. The access key is a secret and stays out of the log.
void AuthManager::retLoginAccontSuccess(
    const std::string& accountId, const std::string& accessKey, bool bound, int loginType,
    const std::string& accountName)
{
    logLine("retLoginAccontSuccess");
    setLastLoginType(loginType);
    m_needsAccountInfo = true;
    m_bindings.clear(); // another account's, maybe
    waitingEnded(kLoginWaiting);
    loggedIn({std::strtoll(accountId.c_str(), nullptr, 10), accessKey, bound, loginType, accountName});
}

// Ends the waiting for every code, then looks the code up in the table. Code 1 is told as a
// missing network instead, and a code without a row raises no signal. Code 915, for example, gives
// login_error_tip_18 with the value "915", switches automatic login off and sends the player back
// to choose.
void AuthManager::retLoginError(int code, int /*detail*/, const std::string& text)
{
    using Next = SLoginFailure::Next;
    static constexpr struct {
        int code;
        const char* textId;
        Next next = Next::Nothing;
    } kFailures[] = {
        {2, "login_error_tip_17", Next::ChooseAgain},
        {3, "login_error_connect_device_info_failed", Next::ChooseAgain},
        {4, "msg_setting_account_info_fail", Next::ChooseAgain},
        {6, "login_error_tip_17", Next::Reconnect},
        {7, "setting_account_error_tip_1"},
        {10, "setting_account_tip_12"}, // bound
        {11, "setting_account_tip_11"},
        {12, "setting_account_tip_13"},
        {911, "msg_setting_account_info_fail_2", Next::ChooseAgain},
        {915, "login_error_tip_18", Next::ChooseAgain},
    };

    waitingEnded(kLoginWaiting);
    if (code == 1) return networkMissing();
    // This code comes in as an error but counts as a successful binding.
    if (code == 10) setBindAccountSuccessFlag(true);
    for (const auto& known : kFailures) {
        if (known.code != code) continue;
        SLoginFailure failure{.textId = known.textId, .next = known.next};
        if (code == 11) failure.values = {text};
        if (code == 915) failure.values = {std::to_string(code)};
        // Otherwise the same failing login would be tried automatically again. It is switched off
        // before loginFailed, so listeners already see the new state.
        if (known.next != Next::Nothing) setAutoLogin(false);
        loginFailed(failure);
    }
}

// Another game account

void AuthManager::retSwitchResult(int kind, int value, const std::string& text)
{
    SSwitchOffer offer{.kind = kind, .value = value, .text = text};
    offer.isFirstChoice = GameFacts::singleton().isChoosingAccount();
    // An account chosen on the login screen is switched to without a question, except for kind 0,
    // which is still offered to the player.
    if (offer.isFirstChoice && kind != 0) {
        logLine("agreeSwitchAccont %d %d", kind, value);
        return PlatformImpl::singleton().agreeSwitchAccont(kind, value, text);
    }
    switch (kind) {
    case 0: offer.textId = value == 1 ? "setting_account_tip_14" : "setting_account_tip_1"; break;
    case 1:
    case 2:
        offer.textId = "setting_account_tip_2";
        offer.values = {text};
        break;
    case 3:
        offer.textId = "setting_account_tip_3";
        // Kind 3 is never passed on by answerSwitchOffer, so no later answer would end the
        // waiting.
        waitingEnded(kLoginWaiting);
        break;
    }
    switchOffered(offer);
}

// The offer must be the one that switchOffered gave, as its kind, value and text go back to the
// platform. If the player agrees to kind 1 outside the login screen, the waiting goes on until the
// platform answers; a refusal ends it here. On the login screen it ends either way.
void AuthManager::answerSwitchOffer(const SSwitchOffer& offer, bool agreed)
{
    const bool switches = agreed && offer.kind != 3;
    if (switches) PlatformImpl::singleton().agreeSwitchAccont(offer.kind, offer.value, offer.text);
    if (!switches || offer.isFirstChoice) waitingEnded(kLoginWaiting);
}

// Account information

bool AuthManager::requestAcountInfo()
{
    // The mark stays set until retAccountInfo comes, so calls made before that ask the platform
    // again.
    if (m_needsAccountInfo) PlatformImpl::singleton().getAccountInfo();
    return m_needsAccountInfo;
}

void AuthManager::retAccountInfo(
    int loginType, const std::string& accountId, const std::map<int, std::string>& bindings)
{
    m_needsAccountInfo = false;
    m_bindings = bindings;
    waitingEnded(kAccountInfoWaiting);
    accountInfoReceived(std::strtoll(accountId.c_str(), nullptr, 10), loginType);
}

// The flag is kept per account and stays set while the reward can't be asked for yet, so a later
// call with true on the game server sends the request. The attribute is a bit mask: 12 contains
// bit 8 and nothing is sent, 4 doesn't and the request goes out. Sending clears the flag.
void AuthManager::setBindAccountSuccessFlag(bool succeeded)
{
    constexpr int kRewardsTaken = 23, kFirstBinding = 8; // an extra attribute and its bit
    const GameFacts& game = GameFacts::singleton();
    // Creates the entry if the account has none. The reference stays valid even if the map grows
    // while the message is sent.
    bool& flag = m_firstBindings[game.accountId()];
    flag = succeeded;
    if (!succeeded || !game.isOnGameServer() || game.extraAttribute(kRewardsTaken) & kFirstBinding) return;
    MessageSubject::singleton().send(CMSG_RECEIVE_FIRST_BIND_REWARD{});
    flag = false;
}

bool AuthManager::isFirstBindAccountSuccess() const
{
    // Looked up without inserting, so an account that was never flagged simply gives false.
    const bool* flag = lookUp(m_firstBindings, GameFacts::singleton().accountId());
    return flag && *flag;
}

// Tokens

void AuthManager::initSSOTokenCallBackData()
{
    m_tokenHandlers["vk2_activity"] = [this](const std::string& token) {
        activityPageReady(fillText(CUrlConfig::singleton().getActivityUrl(), {token}));
    };
    m_tokenHandlers["vk2_third_pay"] = [this](const std::string& token) { payGiftPack3th(token); };
}

void AuthManager::fetchFaceBookToken(std::function<void(std::string)> done)
{
    // There is room for one callback: a second fetch before the answer replaces the first, which
    // is then never called.
    m_socialToken = std::move(done);
    PlatformImpl::singleton().fetchTokenByFacebook();
}

void AuthManager::onFetchToken(const std::string& token)
{
    // The member is emptied before the call, so done may start another fetch, and a repeated
    // answer calls nothing.
    if (const auto done = std::exchange(m_socialToken, {})) done(token);
}

// A request for the purpose already pending is ignored; one for another purpose takes its place
// and starts the 15 seconds anew. When they run out, the purpose is cleared, without which every
// further request for it would be ignored.
void AuthManager::requestSSOToken(const std::string& purpose)
{
    constexpr int64_t kPatienceMs = 15'000;
    if (purpose == m_pendingToken) return;
    m_pendingToken = purpose;
    m_tokenPatience = DelayCaller::create([this] {
        m_pendingToken.clear();
        tokenMissing();
    });
    m_tokenPatience->start(kPatienceMs);
    android_requestSSOToken(purpose);
}

void AuthManager::requestSSOTokenCallBack(const std::string& purpose, const std::string& token)
{
    // The answer is handled by its own purpose, not by the pending one, so a token that comes
    // after the time has run out is still used. A purpose without a handler is dropped.
    m_pendingToken.clear();
    m_tokenPatience = nullptr;
    if (const auto* handler = lookUp(m_tokenHandlers, purpose)) (*handler)(token);
}

void AuthManager::payGiftPack3th(const std::string& token)
{
    const GameFacts& game = GameFacts::singleton();
    const CUrlConfig& url = CUrlConfig::singleton();
    // The page needs an account, so without an id the token is dropped and no signal follows.
    if (!game.accountId()) return;
    const std::string page =
        fillText(url.getThirdPayUrl(), {url.getGameInfo()->gameId, game.serverId(), token});
    if (!page.empty()) payPageReady(page);
}

// Permissions

void AuthManager::showPostNotificationsPermission()
{
    PlatformImpl::singleton().showPostNotificationsPermission();
}

// The first call only stores the time; a later one asks as soon as the server's day number is
// higher, and only once. Days are counted by their boundaries, not by elapsed time: with days of
// 86400 seconds, a first login at 86399 and a call at 86400 give 1 - 0 = 1, which is enough.
void AuthManager::showPostNotificationsPermissionNextDay()
{
    static constexpr char kFirstLoginKey[] = "POST_NOTIFICATIONS_LAST_LOGIN_TIME";
    static constexpr char kAskedKey[] = "POST_NOTIFICATIONS_PERMISSION";
    const int64_t nowSec = SSTimer::getServerTime(), firstSec = store().getInt(kFirstLoginKey);
    if (firstSec == 0) return store().setInt(kFirstLoginKey, int(nowSec));
    if (store().getBool(kAskedKey) || nowSec / kDaySec - firstSec / kDaySec < 1) return;
    showPostNotificationsPermission();
    store().setBool(kAskedKey, true);
}

// The platform asks for this dialog; the answer goes back through answerPermissionRequest, and the
// outcome arrives in retPostNotificationsPermission.
void AuthManager::showRequestPermissionDialog(
    const std::string& title, const std::string& content, const std::string& refuse, const std::string& agree)
{
    permissionRequested({title, content, refuse, agree});
}

void AuthManager::answerPermissionRequest(bool agreed)
{
    PlatformImpl::singleton().retPostNotificationsPermission(agreed);
}

void AuthManager::retPostNotificationsPermission(int answer)
{
    logLine("retPostNotificationsPermission %d", answer);
    raise("MSG_POST_NOTIFICATIONS_PERMISSION", answer);
}
