#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// What the game asks of the app's Java side: accounts, purchases, sharing, permissions. Answers that take time come
// back through JavaCallbacks.cpp. Without Java, or without the method, a call does nothing.
class PlatformImpl final : public Single<PlatformImpl> {
public:
    using Done = std::function<void(bool succeeded)>;
    static int getType() { return 2; } // Android, as the servers know it

    // Login and binding
    void autoLogin(bool showsErrors);
    void loginByDeviceInfo();
    void loginByGooglePlay();
    void loginByFacebook();
    void loginByQOXPassport();
    void loginByGameCenter() {} // of other platforms
    void loginByAppleAccount() {}
    void bindGoogleAccount();
    void bindFaceBook();
    void bindQOXPassport();
    void bindGameCenter() {}
    void bindAppleAccount() {}
    void agreeSwitchAccont(int kind, int value, const std::string& text); // as the offer came
    void expiredSession(); // the account service forgets its stored login
    void getAccountInfo();
    void delAccount();
    void requestSSOToken(const std::string& purpose);

    // The account service's view of the game
    void requestGameConfig();
    void setGameConfig();
    void setPlayerInfo(uint64_t playerId, int serverId);
    void onSwitchLanguage();
    void onLSVerifySuccess();
    void onUpLevel(int /*level*/) {}

    // E-mail account
    void requestMailHasBind();
    void requestMailVerification(const std::string& address);
    void sendMailVerifyCode(const std::string& address, bool flag);
    void requestMailBind(const std::string& address, const std::string& code);
    void requestMailBind(const std::string& address, const std::string& code, const std::string& password);
    void forgetPassword();
    void requestMailLogin(const std::string& address, const std::string& password, int kind);
    void requestMailCreateAndLogin(
        const std::string& address, const std::string& password, const std::string& code);

    // Purchases
    void requestProducts();
    void reRequestProducts();
    void buyProduct(int productId, const char* payload);
    void subscribeProduct(int productId, const char* payload, int subscriptionId);
    void resumeSubscribe() {}

    // Friends. Of two shares under way, only the later one is told its end.
    void fetchTokenByFacebook();
    void facebookApprequest(const char* first, const char* second, const char* third);
    void facebookAppshare(const char* text, Done done);
    void onFacebookAppshareCallBack(bool succeeded);
    void inviteFriends(const std::string& first, const std::string& second, const std::string& third);
    void shareWithFriends(
        const std::string& first, const std::string& second, const std::string& third, Done done);
    void onMoreAppshareCallBack(bool succeeded);

    // The app and the device
    void ExitGame();
    std::string getDeviceID();
    std::string getCountry(); // such as "CN"
    bool isNetworkConnected();
    bool requestAndroidPermissions(); // false: the player is asked first
    void sendAdEvent(int channels, const std::string& name, const std::vector<std::string>& values);
    std::string getCommonURL(int kind);
    void GotoAppStore();
    void showAgreement();
    void agreeAgreement();
    void requestAgreement() {}
    void showPostNotificationsPermission();
    void retPostNotificationsPermission(int answer);
    bool isOldPlayerReturn() const { return false; }
    void onOldPlayerReturn(bool /*returned*/) {}

private:
    Done m_appShared, m_friendsShared;
};
