#include "Engine/App/Director.h"
#include "Logic/CKeepLive.h"
#include "Logic/Science/CScienceManager.h"
#include "Protocol/Account/SystemMsg.h"
#include "Tests/Logic/Road.h"

class KeepLive : public Road {
protected:
    KeepLive()
    {
        login();
        server.sent();
        server.hidesEchoes = false;
    }
    int count(const std::string& name) // requests of that name since the last call
    {
        const std::string sent = server.sent();
        int found = 0;
        for (size_t at = 0; (at = sent.find(name, at)) != sent.npos; ++at)
            ++found;
        return found;
    }
};

TEST_F(KeepLive, SpeaksOnceAMinute)
{
    run(300);
    EXPECT_EQ(count("CMSG_KEEPLIVE"), 5);
    run(300);
    EXPECT_EQ(count("CMSG_KEEP_LIVE_TEST"), 20);
}

TEST_F(KeepLive, AnUnansweredTestBringsOneQuickLogin)
{
    server.once<CMSG_KEEP_LIVE_TEST>([](auto&) {});
    run(15);
    EXPECT_EQ(count("QUICK"), 0);
    run(60);
    EXPECT_EQ(count("QUICK"), 1);
    EXPECT_TRUE(game.isActiveState());
}

TEST_F(KeepLive, AShortPauseNeedsNoQuickLogin)
{
    sleep(200);
    run(30);
    EXPECT_EQ(count("QUICK"), 0);
}

TEST_F(KeepLive, AnEchoUnderWayWhenThePlayerLeavesIsNoDeadConnection)
{
    server.once<CMSG_KEEP_LIVE_TEST>([](auto&) {});
    run(15);
    sleep(100);
    game.onWillEnterForeground();
    run(30);
    EXPECT_EQ(count("QUICK"), 0);
}

TEST_F(KeepLive, IsSilentOutsideTheGame)
{
    CScienceManager::singleton().OnGameReloaded(); // or it would report the end of a research
    game.SetGameState(E_Game_State::Login);
    run(200);
    EXPECT_EQ(server.sent(), "");
}

TEST_F(KeepLive, MeasuresTheWay)
{
    const struct {
        const char* name;
        int tripMs, delayMs, asksAgain;
    } cases[] = {
        {"near", 61, 1, 0}, {"usual", 500, 440, 0}, {"a second", 1000, 940, 0}, {"slow", 4100, 4040, 1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const auto sentMs = uint64_t(SSTimer::getTimeCountMS() - c.tripMs);
        server.push(CMSG_KEEP_LIVE_TEST{.clientTimeMs = sentMs});
        server.push(CMSG_SYN_SERVER_TIME{.clientTimeMs = sentMs, .serverTime = server.now()});
        run();
        EXPECT_EQ(Director::singleton().getNetworkDelay(), c.delayMs);
        EXPECT_EQ(SSTimer::getServerTime(), server.now()) << "never ahead of it";
        server.sent();
        run(10.2);
        EXPECT_EQ(count("CMSG_SYN_SERVER_TIME"), c.asksAgain);
    }
}

TEST_F(KeepLive, AsksForTheTimeSoonAfterAPause)
{
    run(460);
    EXPECT_EQ(count("CMSG_SYN_SERVER_TIME"), 1);
    sleep(100);
    game.onWillEnterForeground();
    run(31);
    EXPECT_EQ(count("CMSG_SYN_SERVER_TIME"), 1);
    run(100);
    EXPECT_EQ(count("CMSG_SYN_SERVER_TIME"), 0);
    run(60); // then in longer steps again
    EXPECT_EQ(count("CMSG_SYN_SERVER_TIME"), 1);
}

// What the stage does when the player was away for more than five minutes.
TEST_F(KeepLive, ALongPauseLogsInAgain)
{
    sleep(400);
    game.SetGameState(E_Game_State::Background);
    game.reloadGame();
    EXPECT_TRUE(game.isLoginState());
    login();
    EXPECT_TRUE(game.isActiveState());
    EXPECT_EQ(count("CMSG_LOGIN "), 1);
}
