#include "App/AuthManager.h"

#include "App/GameFacts.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/Java/JavaCallback.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Tests/App/AppTest.h"

namespace {
class Accounts : public AppTest {
protected:
    Accounts()
    {
        listen(auth.waitingBegan, [this](int id) { told += "+" + std::to_string(id) + ' '; });
        listen(auth.waitingEnded, [this](int id) { told += "-" + std::to_string(id) + ' '; });
        listen(auth.networkMissing, [this] { told += "offline "; });
        listen(auth.loginFailed, [this](const SLoginFailure& failure) {
            told += failure.textId + ' ' + std::to_string(int(failure.next)) + ' ';
            for (const auto& value : failure.values)
                told += value + ' ';
        });
        listen(auth.switchOffered, [this](const SSwitchOffer& o) {
            told += o.textId + ' ';
            offer = o;
        });
    }
    std::string tell() { return std::exchange(told, {}); }
    AuthManager& auth = AuthManager::singleton();
    GameFacts& game = GameFacts::singleton();
    SSwitchOffer offer;
    std::string told;
};
} // namespace

TEST_F(Accounts, LogInAndBindByTheirKind)
{
    EXPECT_EQ(auth.getLoginType(), kLoginDevice);
    auth.loginAccountByType(kLoginGooglePlay);
    auth.loginAccountByType(77);
    auth.bindAccountByType(kLoginFacebook);
    auth.bindAccountByType(kLoginDevice); // can't be bound: nobody waits
    EXPECT_EQ(
        called(),
        "IsNetworkConnected\nswitchGoogleGmail\nIsNetworkConnected\nloginByDeviceInfo\nIsNetworkConnected\n"
        "bindFaceBook\nIsNetworkConnected");
    EXPECT_EQ(tell(), "+4801 +4801 +4801 ");
    java().answer("IsNetworkConnected", [](auto&) { return false; });
    auth.loginAccountByType(kLoginDevice);
    EXPECT_EQ(tell(), "offline ");
}

TEST_F(Accounts, ALoginIsRememberedAndItsKeyLoggedNowhere)
{
    SAccountLogin login;
    listen(auth.loggedIn, [&](const SAccountLogin& l) { login = l; });
    EXPECT_TRUE(jni::Callback::call(
        "retLoginAccontSuccess", {"9000000000000000001", "secret-key", "1", "4", "name"}));
    EXPECT_EQ(login.loginId, 9'000'000'000'000'000'001);
    EXPECT_EQ(login.accessKey, "secret-key");
    EXPECT_TRUE(login.isBound);
    EXPECT_EQ(auth.getLoginType(), kLoginFacebook);
    EXPECT_EQ(tell(), "-4801 ");
    auth.fetchFaceBookToken([](const std::string&) {});
    jni::Callback::call("onFetchToken", {"secret-token"});
    jni::Callback::call("requestSSOTokenCallback", {"vk2_activity", "secret-token"});
    jni::Callback::call("retAccountInfo", {"4", "1", "me@example.com"});
    const std::string lines = log();
    EXPECT_EQ(lines.find("secret"), lines.npos) << lines;
    EXPECT_EQ(lines.find("example"), lines.npos) << lines;
}

TEST_F(Accounts, Errors)
{
    const struct {
        int code;
        const char* told;
        bool staysAutomatic;
    } cases[] = {
        {1, "-4801 offline ", true},
        {2, "-4801 login_error_tip_17 1 ", false},
        {5, "-4801 ", true},
        {6, "-4801 login_error_tip_17 2 ", false},
        {7, "-4801 setting_account_error_tip_1 0 ", true},
        {11, "-4801 setting_account_tip_11 0 text ", true},
        {915, "-4801 login_error_tip_18 1 915 ", false},
    };
    for (const auto& c : cases) {
        auth.setAutoLogin(true);
        called();
        auth.retLoginError(c.code, 0, "text");
        EXPECT_EQ(tell(), c.told) << c.code;
        EXPECT_EQ(auth.isAutoLogin(), c.staysAutomatic) << c.code;
        EXPECT_EQ(called(), c.staysAutomatic ? "" : "expiredSession") << c.code;
    }
}

TEST_F(Accounts, AnotherAccountIsTakenAfterThePlayerAgreed)
{
    const struct {
        const char* name;
        bool choosing;
        int kind, value;
        bool agrees;
        const char *told, *called;
    } cases[] = {
        {"first choice, certain", true, 2, 5, true, "", "agreeSwitchAccont 2 5 text"},
        {"first choice", true, 0, 1, true, "setting_account_tip_14 -4801 ", "agreeSwitchAccont 0 1 text"},
        {"first choice, refused", true, 0, 0, false, "setting_account_tip_1 -4801 ", ""},
        {"later", false, 1, 5, true, "setting_account_tip_2 ", "agreeSwitchAccont 1 5 text"},
        {"later, refused", false, 2, 5, false, "setting_account_tip_2 -4801 ", ""},
        {"impossible", false, 3, 5, true, "-4801 setting_account_tip_3 -4801 ", ""},
    };
    for (const auto& c : cases) {
        game.isChoosingAccount = [&] { return c.choosing; };
        offer = {};
        auth.retSwitchResult(c.kind, c.value, "text");
        if (!offer.textId.empty()) auth.answerSwitchOffer(offer, c.agrees);
        EXPECT_EQ(tell(), c.told) << c.name;
        EXPECT_EQ(called(), c.called) << c.name;
    }
}

TEST_F(Accounts, BindingsArriveWithoutTheEmptyOnes)
{
    EXPECT_TRUE(auth.requestAcountInfo());
    jni::Callback::call("retAccountInfo", {"2", "77", "a,,c,,e"});
    EXPECT_EQ(auth.getBindStateArr(), (std::map<int, std::string>{{0, "a"}, {2, "c"}, {4, "e"}}));
    EXPECT_FALSE(auth.requestAcountInfo());
    EXPECT_EQ(called(), "loadUser");
    auth.retLoginAccontSuccess("78", "key", false, kLoginDevice, "another one");
    EXPECT_TRUE(auth.getBindStateArr().empty());
    EXPECT_TRUE(auth.requestAcountInfo());
}

TEST_F(Accounts, TheFirstBindingIsRewardedOnceTheServerCanGiveIt)
{
    bool online = false;
    int64_t taken = 8;
    game.accountId = [] { return 5; };
    game.isOnGameServer = [&] { return online; };
    game.extraAttribute = [&](int attribute) { return attribute == 23 ? taken : 0; };
    auth.retLoginError(10, 0, "");
    online = true;
    auth.setBindAccountSuccessFlag(true); // it was taken before
    EXPECT_TRUE(auth.isFirstBindAccountSuccess());
    EXPECT_EQ(server.sent(), "");
    taken = 4;
    server.once<CMSG_RECEIVE_FIRST_BIND_REWARD>([](auto&) {});
    auth.setBindAccountSuccessFlag(true);
    EXPECT_EQ(server.sent(), "CMSG_RECEIVE_FIRST_BIND_REWARD");
    EXPECT_FALSE(auth.isFirstBindAccountSuccess());
}

TEST_F(Accounts, ATokenIsAskedForOnceAndOpensItsPage)
{
    std::string pages;
    listen(auth.activityPageReady, [&](const std::string& page) { pages += page + '\n'; });
    listen(auth.payPageReady, [&](const std::string& page) { pages += page + '\n'; });
    TextConfigManager::singleton().curLanguage = kEnglish;
    CUrlConfig::singleton().loadConfig();
    auth.requestSSOToken("vk2_activity");
    auth.requestSSOToken("vk2_activity");
    EXPECT_EQ(called(), "requestSSOToken vk2_activity");
    auth.requestSSOTokenCallBack("vk2_activity", "abc");
    auth.requestSSOTokenCallBack("unknown", "abc");
    auth.requestSSOTokenCallBack("vk2_third_pay", "abc"); // nobody is logged in
    game.accountId = [] { return 5; };
    game.serverId = [] { return 6; };
    auth.requestSSOTokenCallBack("vk2_third_pay", "abc");
    auth.requestSSOToken("vk2_activity");
    EXPECT_EQ(called(), "requestSSOToken vk2_activity");
    EXPECT_EQ(
        pages,
        "http://127.0.0.1:8080/en/events?token=abc\nhttp://127.0.0.1:8080/en/"
        "pay?game=1001&server=6&token=abc\n");
}

TEST_F(Accounts, ATokenThatNeverComesIsMissedAndCanBeAskedForAgain)
{
    int missing = 0;
    listen(auth.tokenMissing, [&] { ++missing; });
    auth.requestSSOToken("vk2_third_pay");
    run(10);
    EXPECT_EQ(missing, 0);
    run(10);
    EXPECT_EQ(missing, 1);
    auth.requestSSOToken("vk2_third_pay");
    EXPECT_EQ(called(), "requestSSOToken vk2_third_pay\nrequestSSOToken vk2_third_pay");
    auth.requestSSOTokenCallBack("vk2_third_pay", "abc");
    run(20);
    EXPECT_EQ(missing, 1);
}

TEST_F(Accounts, NotificationsAreAskedForOnALaterDayOnce)
{
    const auto ask = [&] {
        auth.showPostNotificationsPermissionNextDay();
        return called();
    };
    EXPECT_EQ(ask(), ""); // at 22:13
    run(3600);
    EXPECT_EQ(ask(), "");
    run(3600);
    EXPECT_EQ(ask(), "showPostNotificationsPermission");
    run(200'000);
    EXPECT_EQ(ask(), "");
}
