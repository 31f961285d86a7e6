#include "LocalServer/Script.h"

#include <gtest/gtest.h>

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
