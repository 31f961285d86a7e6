#include "LocalServer/Script.h"

#include "Tests/Directories.h"

#include <gtest/gtest.h>

#include <fstream>

TEST(Script, WritesWhatTheWireTableReads)
{
    const struct {
        const char *text, *read;
    } cases[] = {
        {"CMSG_LOGIN_RETURN 7 \"a b\" 80 \"key\" 1 3", "CMSG_LOGIN_RETURN 7 \"a b\" 80 \"key\" 1 3"},
        {"CMSG_LOGIN_RETURN 7", "CMSG_LOGIN_RETURN 7 \"\" 0 \"\" 0 0"},
        {"CMSG_SYN_VERSION_CONTROL [ 1 20 2 30 ]", "CMSG_SYN_VERSION_CONTROL [ 1 20 2 30 ]"},
        {"CMSG_ITEM_INFO", "CMSG_ITEM_INFO [ ]"},
        {"CMSG_CONQUEST_ERA_INFO [ 1 [ 2 3 ] 4 [ ] ]", "CMSG_CONQUEST_ERA_INFO [ 1 [ 2 3 ] 4 [ ] ]"},
        {"CMSG_SERVER_MAINTAIN", "CMSG_SERVER_MAINTAIN"},
        {"CMSG_PVE_CHALLENGE_REQUEST [ 1 300 ]", "CMSG_PVE_CHALLENGE_REQUEST [ 1 300 ] [ ]"}, // scrambled
    };
    for (const auto& c : cases) {
        const std::string frame = wireTable().write(c.text);
        ASSERT_FALSE(frame.empty()) << c.text;
        const auto reading = wireTable().read(frame.data());
        EXPECT_EQ(reading.text, c.read);
        EXPECT_EQ(reading.problem, "");
    }
    EXPECT_EQ(wireTable().write("CMSG_NONSENSE 1"), "");
    EXPECT_EQ(wireTable().write(""), "");
}

TEST(Script, NamesTheLineThatItCannotRead)
{
    LocalServer server;
    Script script(server);
    std::string problem;
    EXPECT_TRUE(
        script.load("# a comment\n\nCMSG_LOGIN: usual; cut\nat 20: CMSG_SERVER_MAINTAIN\r\n", problem));
    for (const char* line : {"CMSG_LOGIN", "CMSG_NONSENSE: cut", "CMSG_LOGIN: CMSG_NONSENSE 1"}) {
        EXPECT_FALSE(script.load(line, problem));
        EXPECT_EQ(problem, line);
    }
}

TEST(Script, RefusesAsTheServerDoes)
{
    LocalServer server;
    Script script(server);
    std::string problem;
    ASSERT_TRUE(script.load("refuse every 2", problem));
    const struct {
        const char *request, *answer;
    } cases[] = {
        {"CMSG_FRIEND_DELETE_REQUEST 5", "CMSG_FRIEND_DELETE_RETURN 1 5"},
        {"CMSG_QUERY_LEAGUE_HELP", ""}, // there is no answer that says no
        {"CMSG_KEEP_LIVE_TEST 8", "CMSG_KEEP_LIVE_TEST 8"},
    };
    for (const auto& c : cases) {
        std::string answer;
        for (int time = 0; time < 2; ++time) {
            while (server.PickMsg()) {
            }
            const std::string frame = wireTable().write(c.request);
            server.sendMsg(reinterpret_cast<const unsigned char*>(frame.data()), int(frame.size()));
        }
        if (const auto message = server.PickMsg()) answer = wireTable().read(message->GetBuf()).text;
        EXPECT_EQ(answer, c.answer);
    }
}

TEST(Script, KnowsEveryRefusal)
{
    std::ifstream in(kSourceDir + "LocalServer/refusals.txt");
    int count = 0;
    for (std::string line; std::getline(in, line);) {
        const size_t colon = line.find(": CMSG_");
        if (colon == line.npos) continue;
        ++count;
        std::string answer = line.substr(colon + 2);
        std::erase(answer, '$');
        EXPECT_FALSE(wireTable().write(line.substr(0, colon)).empty()) << line;
        const std::string frame = wireTable().write(answer);
        ASSERT_FALSE(frame.empty()) << line;
        EXPECT_EQ(wireTable().read(frame.data()).problem, "") << line;
    }
    EXPECT_GT(count, 50);
}
