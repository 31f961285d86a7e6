#pragma once
#include "Base/SSTimer.h"
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

enum LoginType {
    kLoginDevice = 1,
    kLoginGooglePlay,
    kLoginPassport,
    kLoginFacebook,
    kLoginGameCenter,
    kLoginApple = 9
};

struct SAccountLogin {
    int64_t loginId = 0;
    std::string accessKey; // a secret
    bool isBound = false;
    int loginType = 0;
    std::string accountName;
};

struct SLoginFailure {
    enum class Next { Nothing, ChooseAgain, Reconnect };
    std::string textId;                   // shown by the login screen and as a tip, or in the reconnect box
    std::vector<std::string> values = {}; // for {1}
    Next next = Next::Nothing;
};

// The chosen account is, or can become, another game account. The player is asked; see answerSwitchOffer.
struct SSwitchOffer {
    int kind = 0, value = 0;
    std::string text; // kind, value and text go back unchanged
    std::string textId;
    std::vector<std::string> values = {};
    bool isFirstChoice = false; // made on the login screen
};

struct SPermissionRequest {
    std::string title, content, refuse, agree;
};

// The game's side of the platform's account service: starts logins and bindings, remembers how to log in the next time,
// and tells what the service has answered. The game logic takes it from there.
class AuthManager final : public Single<AuthManager> {
public:
    static constexpr int kLoginWaiting = 4801, kAccountInfoWaiting = 4802; // waiting indicators
    Signal<int> waitingBegan, waitingEnded;
    Signal<> networkMissing;
    Signal<> serviceStarted; // the login screen may offer its accounts
    Signal<const SAccountLogin&> loggedIn;
    Signal<const SLoginFailure&> loginFailed;
    Signal<const SSwitchOffer&> switchOffered;
    Signal<int64_t, int> accountInfoReceived; // login id, login type; then getBindStateArr is new
    Signal<const std::string&> activityPageReady, payPageReady; // their addresses, with a token
    Signal<> tokenMissing;                                      // no answer: it may be asked for again
    Signal<const SPermissionRequest&> permissionRequested;      // see answerPermissionRequest

    AuthManager();

    // Login and binding
    void loginAccountByType(int type);
    void bindAccountByType(int type);
    void loginByAutoLogin();
    void showLoading() { waitingBegan(kLoginWaiting); }
    void setAutoLogin(bool on); // off: the account service forgets its login, too
    bool isAutoLogin() const;
    void setLastLoginType(int type);
    int getLastLoginType() const; // 0: none yet
    int getLoginType() const;     // the last one, or the device's
    static std::string getLoginIcon(int type);
    void delAccount();
    void answerSwitchOffer(const SSwitchOffer& offer, bool agreed);

    // Account information
    bool requestAcountInfo(); // false: it is up to date
    const std::map<int, std::string>& getBindStateArr() const { return m_bindings; }
    void setBindAccountSuccessFlag(bool succeeded); // asks for the reward as soon as it can be given
    bool isFirstBindAccountSuccess() const;

    // Tokens
    void fetchFaceBookToken(std::function<void(std::string)> done);
    void requestSSOToken(const std::string& purpose); // "vk2_activity" or "vk2_third_pay"; once at a time

    // Permissions
    void showPostNotificationsPermission();
    void showPostNotificationsPermissionNextDay();
    void answerPermissionRequest(bool agreed);

    // From the Java side
    void retLoginAccontSuccess(
        const std::string& accountId, const std::string& accessKey, bool bound, int loginType,
        const std::string& accountName);
    void retLoginError(int code, int detail, const std::string& text);
    void retSwitchResult(int kind, int value, const std::string& text);
    void retAccountInfo(
        int loginType, const std::string& accountId, const std::map<int, std::string>& bindings);
    void qoxSDKInitFinishCallBack() { serviceStarted(); }
    void onFetchToken(const std::string& token);
    void requestSSOTokenCallBack(const std::string& purpose, const std::string& token);
    void showRequestPermissionDialog(
        const std::string& title, const std::string& content, const std::string& refuse,
        const std::string& agree);
    void retPostNotificationsPermission(int answer);

private:
    void initSSOTokenCallBackData();
    void payGiftPack3th(const std::string& token);
    using TokenHandler = std::function<void(const std::string& token)>;
    bool m_needsAccountInfo = true;
    std::map<int, std::string> m_bindings; // by the kind's index in the account service
    std::function<void(std::string)> m_socialToken;
    std::unordered_map<uint64_t, bool> m_firstBindings; // by account
    std::unordered_map<std::string, TokenHandler> m_tokenHandlers;
    std::string m_pendingToken; // its purpose
    DelayCallerPtr m_tokenPatience;
};

inline AuthManager& accounts()
{
    return AuthManager::singleton();
}
