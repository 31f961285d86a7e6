#include "LocalServer/SocketServer.h"
#include "LocalServer/WireTable.h"
#include "Logic/CLoadingManager.h"
#include "Net/GoSocket.h"
#include "Net/NetCtrl.h"
#include "Tests/Logic/Road.h"

#include <chrono>

// The same road through real sockets.
class SocketLogin : public Road {
protected:
    SocketLogin() : Road(NetCtrl::getInstance())
    {
        EXPECT_TRUE(port.listenAt(0));
        config = servers({"127.0.0.1"}, "", server.port);
    }
    // The sockets take real time, on a busy machine much of it. The game's passes no faster, or the login gives up.
    template <class F>
    bool runUntil(F isSo)
    {
        using namespace std::chrono;
        const auto begin = steady_clock::now();
        for (int64_t passedMs = 0; passedMs < 60'000;) {
            port.step(1);
            const int64_t nowMs = duration_cast<milliseconds>(steady_clock::now() - begin).count();
            run(double(nowMs - std::exchange(passedMs, nowMs)) / 1000);
            if (isSo()) return true;
        }
        return false;
    }
    bool isPlaying() { return game.isActiveState() && game.isOnGameServer(); }
    void play(const std::string& script)
    {
        std::string problem;
        EXPECT_TRUE(port.script.load(script, problem)) << problem;
    }
    SocketServer port{server};
};

TEST_F(SocketLogin, LogsInTwice)
{
    game.loginStart();
    EXPECT_TRUE(runUntil([&] { return isPlaying(); }));
    EXPECT_EQ(GetMainPlayer()->getName(), "Merrit of Larkstead");
    sleep(400); // a long pause
    game.SetGameState(E_Game_State::Background);
    game.closeConnect();
    game.reloadGame();
    game.loginStart();
    EXPECT_TRUE(runUntil([&] { return isPlaying(); }));
}

TEST_F(SocketLogin, NobodyElseTakesThePlayersPlace)
{
    game.loginStart();
    EXPECT_TRUE(runUntil([&] { return isPlaying(); }));
    GoSocket other;
    EXPECT_TRUE(other.createSocket("127.0.0.1", server.port, 1000, -1));
    for (int i = 0; i < 20; ++i) {
        port.step(1);
        run(0.01);
    }
    EXPECT_TRUE(isPlaying());
}

TEST_F(SocketLogin, WhoSpeaksBeforeHisTurnIsHeardThen)
{
    server.hidesEchoes = false;
    GoSocket first, next;
    EXPECT_TRUE(first.createSocket("127.0.0.1", server.port, 1000, -1));
    port.step(100);
    EXPECT_TRUE(next.createSocket("127.0.0.1", server.port, 1000, -1));
    const std::string said = "CMSG_SYN_SERVER_TIME 5 6", frame = wireTable().write(said);
    EXPECT_EQ(next.sendData(frame.data(), frame.size()), int(frame.size()));
    for (int i = 0; i < 3; ++i)
        port.step(20);
    EXPECT_EQ(server.sent(), "");
    first.closeSocket();
    for (int i = 0; i < 3; ++i)
        port.step(20);
    EXPECT_EQ(server.sent(), said);
}

TEST_F(SocketLogin, APageThatIsAskedForFirstHoldsNobodyUp)
{
    server.hidesEchoes = false;
    GoSocket browser, player;
    EXPECT_TRUE(browser.createSocket("127.0.0.1", server.port, 1000, -1));
    const std::string page = "GET /news HTTP/1.1\r\n\r\n", said = "CMSG_SYN_SERVER_TIME 5 6";
    EXPECT_EQ(browser.sendData(page.data(), page.size()), int(page.size()));
    port.step(100);
    EXPECT_TRUE(player.createSocket("127.0.0.1", server.port, 1000, -1));
    const std::string frame = wireTable().write(said);
    EXPECT_EQ(player.sendData(frame.data(), frame.size()), int(frame.size()));
    for (int i = 0; i < 4; ++i)
        port.step(20);
    EXPECT_EQ(server.sent(), said);
}

TEST_F(SocketLogin, FindsTheLivingServer)
{
    const std::string address = "<ip>127.0.0.1</ip><port>";
    const std::string dead = "<array>" + address + "1</port></array>";
    config = "<root><LoginServer>" + dead + dead + "<array>" + address + std::to_string(server.port) +
        "</port></array></LoginServer></root>";
    KeyValueStore::singleton().setInt("curLServerNum", 0);
    game.loginStart();
    EXPECT_TRUE(runUntil([&] { return isPlaying(); }));
}

TEST_F(SocketLogin, ComesBackAfterACut)
{
    play("CMSG_USERINFO_REQUEST: usual; wait 2; cut");
    game.loginStart();
    EXPECT_TRUE(runUntil([&] { return isPlaying(); }));
    EXPECT_TRUE(runUntil([&] { return !game.isOnGameServer(); }));
    EXPECT_TRUE(runUntil([&] { return isPlaying() && !CLoadingManager::singleton().isGlobalMsgType(34); }));
    EXPECT_NE(server.sent().find("CMSG_QUICK_LOGIN_REQUEST"), std::string::npos);
}

TEST_F(SocketLogin, TellsWhatWentWrong)
{
    const struct {
        const char *name, *script, *textId;
    } cases[] = {
        {"refused", "CMSG_LOGIN: CMSG_LOGIN_RETURN 1001 \"\" 0 \"\" 10; cut", "login_error_tip_6"},
        {"cut instead of an answer", "CMSG_ENTER_GAME_REQUEST: cut", "login_error_tip_3"},
        {"maintenance", "CMSG_USERINFO_REQUEST: usual; wait 1; CMSG_SERVER_MAINTAIN; cut", "ui_msg_restart"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        play(c.script);
        game.loginStart();
        EXPECT_TRUE(runUntil([&] { return question() != ""; }));
        EXPECT_EQ(question(), c.textId);
        game.reloadGame();
    }
    port.stopListening();
    port.hangUp();
    game.loginStart();
    EXPECT_TRUE(runUntil([&] { return question() != ""; }));
    EXPECT_EQ(question(), "login_error_tip_1");
}
