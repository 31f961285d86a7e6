#include "App/ConselManager.h"

#include "App/IConsoleCommandListener.h"
#include "Config/Text.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Tests/App/AppTest.h"
#include "Tests/Engine/Downloads.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
class TestConsole : public AppTest {
protected:
    void type(const std::string& lines) const
    {
        const int client = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(console.getPort());
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        ASSERT_EQ(connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        ASSERT_EQ(send(client, lines.data(), lines.size(), 0), ssize_t(lines.size()));
        close(client);
    }
    ConselManager& console = ConselManager::singleton();
};
} // namespace

TEST_F(TestConsole, OnlyTestBuildsOpenIt)
{
    console.Init(0);
    EXPECT_EQ(console.getPort(), 0);
}

TEST_F(TestConsole, CarriesOutItsCommands)
{
    setVersion("configTest='1'");
    console.Init(0);
    ASSERT_NE(console.getPort(), 0);
    std::string told;
    int64_t account = 0;
    listen(console.textsRead, [&](const std::string& result) { told += result + ' '; });
    listen(console.accountChosen, [&](int64_t id) { account = id; });
    server.on<CMSG_PM_COMMAND>([](auto&) {});

    memoryFiles()["resource/local/text/text_en.xml"] = "<r><g><t Id='a' t='before'/></g></r>";
    TextConfigManager::singleton().initFromFile(TextConfigManager::Main, kEnglish);
    memoryFiles()["resource/local/text/text_en.xml"] = "<r><g><t Id='a' t='after'/></g></r>";
    std::ofstream(path + "other.xml") << "<r/>";
    type("gm /gold 5\ngm gold 5\nreload_text a.xml other.xml\nreload_text b.xml\nchange_account "
         "9000000000000000001\n");
    EXPECT_TRUE(runUntil([&] { return account != 0; }));
    EXPECT_EQ(account, 9'000'000'000'000'000'001);
    EXPECT_EQ(server.sent(), "CMSG_PM_COMMAND \"/gold 5\"");
    EXPECT_EQ(told, "Success:" + path + "other.xml Failure: ");
    EXPECT_EQ(tr("a"), "after");
}

TEST(ConsoleCommands, TheFirstListenerThatKnowsACommandGetsIt)
{
    std::string heard;
    IConsoleCommandListener first, second;
    second.getConsoleCommands()["effect"] = [&](const IConsoleCommandListener::Arguments& a) {
        heard = a.at(0);
    };
    EXPECT_TRUE(IConsoleCommandListener::processAllConsoleCommand("effect", {"fire"}));
    EXPECT_FALSE(IConsoleCommandListener::processAllConsoleCommand("other", {}));
    EXPECT_EQ(heard, "fire");
}
