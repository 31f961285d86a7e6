/*
 * Talks to a Console over a real socket on the local machine and compares the answers with the
 * lines sent. The test's own thread waits in talk() meanwhile, so the console has to serve its
 * clients from another one.
 */
#include "Engine/Net/Console.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
std::string talk(uint16_t port, const std::string& text) // until as many lines have come back
{
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    for (const char c : text) // a line may come in pieces
        EXPECT_EQ(send(client, &c, 1, 0), 1);
    const auto lines = std::count(text.begin(), text.end(), '\n');
    std::string answer;
    char buffer[256];
    // This works while each line sent gets one line back. If the connection ends early, the short
    // answer fails the comparison instead of waiting forever.
    while (std::count(answer.begin(), answer.end(), '\n') < lines) {
        const ssize_t count = recv(client, buffer, sizeof buffer, 0);
        if (count <= 0) break;
        answer.append(buffer, size_t(count));
    }
    close(client);
    return answer;
}
} // namespace

TEST(Console, CarriesOutLines)
{
    std::string heard;
    Console console;
    console.addCommand("say", "what", [&](const std::string& words) { heard += '[' + words + ']'; });
    // Port 0 lets the system choose a free one, which getPort() then tells.
    ASSERT_TRUE(console.listenOnTCP(0));
    EXPECT_EQ(
        talk(console.getPort(), "say two words\r\nnothing\nsay\nhelp\n"),
        "ok\nunknown: nothing\nok\nsay: what\n");
    EXPECT_EQ(talk(console.getPort(), "say again\n"), "ok\n");
    // A command runs before its "ok" is sent, so heard is complete here.
    EXPECT_EQ(heard, "[two words][][again]");

    Console second;
    EXPECT_FALSE(second.listenOnTCP(console.getPort()));
    EXPECT_EQ(second.getPort(), 0);
}
