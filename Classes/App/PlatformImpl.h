#pragma once
#include "App/JavaCalls.h"

#include <functional>

// What the game asks of the app's Java side: accounts, purchases, sharing, permissions. Answers that take time come
// back through JavaCallbacks.cpp. Without Java a call does nothing.
class PlatformImpl final : public Single<PlatformImpl> {
public:
    using Text = std::string;
    using Done = std::function<void(bool succeeded)>;
    static int getType() { return 2; } // Android, as the servers know it

    // Login and binding
    void autoLogin(bool asks) { android_AutoLogin(asks); }
    void loginByDeviceInfo() { android_LoginByDeviceInfo(); }
    void loginByGooglePlay() { android_switchGoogleGmail(); }
    void loginByFacebook() { android_LoginByFacebook(); }
    void loginByQOXPassport() { android_loginByQOXPassport(); }
    void loginByGameCenter() {} // of other platforms
    void loginByAppleAccount() {}
    void bindGoogleAccount() { android_bindGoogleEmail(); }
    void bindFaceBook() { android_BindFaceBook(); }
    void bindQOXPassport() { android_bindQOXPassport(); }
    void bindGameCenter() {}
    void bindAppleAccount() {}
    // An offer's values go back as they came.
    void agreeSwitchAccont(int kind, int value, const Text& text)
    {
        android_agreeSwitchAccont(kind, value, text);
    }
    void expiredSession() { android_expiredSession(); } // the account service forgets its stored login
    void getAccountInfo() { android_getAccountInfo(); }
    void delAccount() { android_delAccount(); }

    // What the account service learns of the game
    void requestGameConfig();
    void setGameConfig();
    void setPlayerInfo(uint64_t playerId, int serverId);
    void onSwitchLanguage() { android_switchLanguage(); }
    void onLSVerifySuccess() { android_onLSVerifySuccess(); }
    void onUpLevel(int /*level*/) {}

    // E-mail account
    void requestMailHasBind() { android_requestMailHasBind(); }
    void requestMailVerification(const Text& address) { android_requestMailVerification(address); }
    void sendMailVerifyCode(const Text& address, bool flag) { android_sendMailVerifyCode(address, flag); }
    void requestMailBind(const Text& address, const Text& code) { android_requestMailBind(address, code); }
    void requestMailBind(const Text& address, const Text& code, const Text& password)
    {
        android_requestMailBind2(address, code, password);
    }
    void forgetPassword() { android_forgetPassword(); }
    void requestMailLogin(const Text& address, const Text& password, int kind)
    {
        android_requestMailLogin(address, password, kind);
    }
    void requestMailCreateAndLogin(const Text& first, const Text& second, const Text& third)
    {
        android_requestMailCreateAndLogin(first, second, third);
    }

    // Purchases. A null payload buys nothing.
    void requestProducts() { android_RequestProducts(); }
    void reRequestProducts() { android_reRequestProducts(); }
    void buyProduct(int productId, const char* payload) { subscribeProduct(productId, payload, 0); }
    void subscribeProduct(int productId, const char* payload, int subscriptionId);
    void resumeSubscribe() {}

    // Friends. Of two shares under way only the later one learns how it ended; a null text shares nothing.
    void fetchTokenByFacebook() { android_FetchTokenByFacebook(); }
    void facebookApprequest(const char* first, const char* second, const char* third);
    void facebookAppshare(const char* text, Done done);
    void onFacebookAppshareCallBack(bool succeeded);
    void inviteFriends(const Text& first, const Text& second, const Text& third);
    void shareWithFriends(const Text& first, const Text& second, const Text& third, Done done);
    void onMoreAppshareCallBack(bool succeeded);

    // The app and the device
    void ExitGame() { android_ExitGame(); }
    Text getDeviceID() { return android_getDeviceID(); }
    Text getCountry() { return android_getCountry(); } // such as "CN"
    bool isNetworkConnected() { return android_isNetworkConnected(); }
    void sendAdEvent(int channels, const Text& name, const std::vector<Text>& values)
    {
        android_sendAdEvent(channels, name, values);
    }
    Text getCommonURL(int kind) { return android_getCommonURL(kind); }
    void GotoAppStore() { android_GotoAppStore(); }
    void showAgreement() { android_showAgreement(); }
    void agreeAgreement() { android_agreeAgreement(); }
    void requestAgreement() {}
    void showPostNotificationsPermission() { android_showPostNotificationsPermission(); }
    void retPostNotificationsPermission(int answer) { android_retPostNotificationsPermission(answer); }
    bool isOldPlayerReturn() const { return false; }
    void onOldPlayerReturn(bool /*returned*/) {}

private:
    Done m_appShared, m_friendsShared;
};
