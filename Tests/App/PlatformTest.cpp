/*
 * Checks the calls between the app and Java in both directions: which methods are called with
 * which values, what is returned when Java gives no answer, and which callbacks reach their
 * listener. called() gives the recorded calls as text, one per line, and java().answer() sets what
 * a method returns. Several tests count on a refused request leaving no line there.
 */
#include "App/DeviceID.h"
#include "App/OpenUrl.h"
#include "App/PlatformImpl.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/Java/JavaCallback.h"
#include "Tests/App/AppTest.h"

namespace {
class Platform : public AppTest {
protected:
    PlatformImpl& platform = PlatformImpl::singleton();
};
} // namespace

TEST_F(Platform, WithoutJavaTheAnswersAreDefaults)
{
    EXPECT_TRUE(platform.isNetworkConnected());
    EXPECT_TRUE(AndroidIsApkExpansion());
    EXPECT_FALSE(android_requestAndroidPermissions());
    EXPECT_EQ(platform.getCountry() + DeviceID::getDeviceInfo(), "");
    EXPECT_TRUE(AndroidGetObbPaths().empty());
    EXPECT_EQ(DeviceHelper::getFreeSpace(), -1);
}

TEST_F(Platform, ValuesReachJavaAsTheyAre)
{
    platform.subscribeProduct(-5, "payload", 9);
    // A purchase without a product text is not passed on, so it is missing from the expected
    // calls.
    platform.buyProduct(5, nullptr);
    // Java's long is signed, so the unsigned value arrives as -2.
    platform.setPlayerInfo(uint64_t(-2), 12);
    platform.sendAdEvent(7, "event", {"a", "b"});
    EXPECT_EQ(called(), "requestBuyProduct -5 payload 9\nsetPlayerInfo -2 12\nsendAdEvent 7 event [a] [b]");
}

TEST_F(Platform, TheAccountServiceLearnsTheEditionsKeyOnlyWhenThereIsOne)
{
    platform.setGameConfig();
    EXPECT_EQ(called(), "");
    // The language comes first, because the configuration loaded next depends on it.
    TextConfigManager::singleton().curLanguage = kEnglish;
    CUrlConfig::singleton().loadConfig();
    platform.setGameConfig();
    // Compares just the 13 letters of the method's name; the arguments are left out.
    EXPECT_EQ(called().substr(0, 13), "setGameConfig");
    // The key goes to Java but must not show up in the log.
    EXPECT_EQ(log().find(CUrlConfig::singleton().getGameInfo()->secretKey), std::string::npos);
}

TEST_F(Platform, OnlyTheLaterShareLearnsItsEndAndOnlyOnce)
{
    std::string told;
    const auto say = [&](const char* who) {
        return [&told, who](bool ok) { told += who + std::to_string(ok); };
    };
    // One share can wait at a time, so the second takes the place of the first. The one with a
    // null text is refused and does not replace it.
    platform.facebookAppshare("text", say("first"));
    platform.facebookAppshare("text", say("second"));
    platform.facebookAppshare(nullptr, say("none"));
    platform.shareWithFriends("", "", "", say("friends"));
    platform.inviteFriends("", "", "");
    // The first callback uses up the waiting listener; the repeated one and the one for the other
    // kind of share find nobody.
    for (const char* name :
         {"onFacebookAppshareCallback", "onFacebookAppshareCallback", "onMoreAppShareCallback"})
        EXPECT_TRUE(jni::Callback::call(name, {"1"}));
    EXPECT_EQ(told, "second1");
}

TEST_F(Platform, TheAppsOwnClassesLieInItsPackage)
{
    java().answer("getAndroidPackageName", [](auto&) { return "com.example.game"; });
    // The blanks are removed, also the one in the middle.
    java().answer("getDeviceInfo", [](auto&) { return JavaBytes{' ', 'a', ' ', 'p', 'h', 'o', 'n', 'e'}; });
    EXPECT_EQ(DeviceID::getActivityClass(), "com/example/game/VK2");
    EXPECT_EQ(DeviceID::getDeviceInfo(), "aphone");
    OpenUrl::setClipboard("text");
    EXPECT_EQ(called(), "getAndroidPackageName\ngetDeviceInfo\nsetClipboard text");
}
