#include "Host/JavaSide.cpp" // a part of the desktop's program, which no library holds

#include "App/AuthManager.h"
#include "App/DeviceID.h"
#include "App/PlatformImpl.h"
#include "LocalServer/SocketServer.h"
#include "Tests/App/AppTest.h"

namespace {
// Static because the callbacks registered with JAVA_CALLBACK are plain functions without a fixture
// to write to.
std::string s_document;
void onGameConfig(const std::string& document)
{
    s_document = document;
}
JAVA_CALLBACK(com_Test, retGameConfig, onGameConfig, jni::Text)

int s_sale = -1;
void onSale(int result, int)
{
    s_sale = result;
}
JAVA_CALLBACK(com_Test, retBuyProduct, onSale, jni::Int, jni::Long)

class JavaSide : public AppTest {
protected:
    std::string configure(const std::vector<std::string>& servers)
    {
        answerAsJavaSide(servers);
        s_document.clear();
        PlatformImpl::singleton().requestGameConfig();
        MainThread::run();
        // Blanks and line ends are dropped so that the layout of the document does not matter.
        std::erase_if(s_document, [](char c) { return c == ' ' || c == '\n'; });
        return s_document;
    }
};
} // namespace

TEST_F(JavaSide, TellsWhereToLogIn)
{
    EXPECT_EQ(
        configure({"example.com:7000", "<b>"}),
        "<config><LoginServer><array><host>example.com</host><port>7000</port></array>"
        "<array><host>&lt;b&gt;</host></array></LoginServer>"
        "<Update><translation>http://example.com:7000</translation>"
        "<graph>http://example.com:7000</graph><FbLikeShowFlag>1</FbLikeShowFlag>"
        "<FbRewardFlag>1</FbRewardFlag><RateShowFlag>1</RateShowFlag></Update></config>");
    // With no servers given, the packaged list is told instead, and without an Update part.
    memoryFiles()["resource/xml/login_server.xml"] = "<s><array><host>own</host><port>1</port></array></s>";
    EXPECT_EQ(
        configure({}),
        "<config><LoginServer><array><host>own</host><port>1</port></array></LoginServer></config>");
}

TEST_F(JavaSide, EachWayToLogInHasAnAccountAndTheLastOneIsUsedAgain)
{
    answerAsJavaSide({});
    std::vector<int64_t> ids;
    auto& accounts = AuthManager::singleton();
    listen(accounts.loggedIn, [&](const SAccountLogin& login) { ids.push_back(login.loginId); });
    accounts.loginByAutoLogin();
    accounts.loginAccountByType(kLoginGooglePlay);
    accounts.loginByAutoLogin();
    MainThread::run();
    // Stops here if an answer is missing, since the lines below index all three.
    ASSERT_EQ(ids.size(), 3u);
    EXPECT_GT(ids[0], 0);
    EXPECT_NE(ids[0], ids[1]);
    EXPECT_EQ(ids[1], ids[2]);
    EXPECT_EQ(accounts.getLoginType(), kLoginGooglePlay);
    EXPECT_GT(DeviceHelper::getFreeSpace(), 0);
}

TEST_F(JavaSide, SellsNothingThatNoServerCanDeliver)
{
    enum { kPaid = 0, kOffline = 6 };
    SocketServer port{server};
    // Port 0 lets the system choose a free one; server.port then holds the number.
    ASSERT_TRUE(port.listenAt(0));
    const std::string address = "127.0.0.1:" + std::to_string(server.port);
    for (const int expected : {kPaid, kOffline}) {
        answerAsJavaSide({address});
        PlatformImpl::singleton().subscribeProduct(3011, "1", 0);
        // -1 means no answer yet. The server runs on this same thread, so it must be stepped
        // between the main thread's runs or the sale could never be answered.
        for (s_sale = -1; s_sale < 0; MainThread::run())
            if (expected == kPaid) port.step(1);
        EXPECT_EQ(s_sale, expected);
        // Closes the port, so that the second round finds nobody at the same address and ends with
        // kOffline.
        port.stopListening();
    }
}
