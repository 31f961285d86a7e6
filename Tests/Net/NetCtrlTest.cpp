/*
 * Lets the game's network client talk to a real socket on the same machine, which can split,
 * stall, break off or stay silent. Each test plays the game's frames itself: a step runs the work
 * waiting for the main thread and then takes messages from the client. What is heard gathers in
 * two strings, events for the state of the connection and received for the raw bytes, and the
 * tests compare these with what was sent. Nothing is heard between steps, so waiting means
 * stepping until a condition holds.
 */
#include "Net/NetCtrl.h"

#include "Engine/App/MainThread.h"
#include "Net/MessageSubject.h"
#include "Tests/HangingHost.h"
#include "Tests/Net/Peer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <ctime>

using namespace std::chrono_literals;

namespace {

// The length comes first and counts the four bytes of the header too: frame(2, "fields") says 10.
// Both numbers are written in the machine's own byte order.
std::string frame(uint16_t id, std::string fields = "")
{
    const uint16_t header[] = {uint16_t(4 + fields.size()), id};
    return std::string(reinterpret_cast<const char*>(header), 4) + fields;
}

class Network : public testing::Test {
protected:
    Network()
    {
        m_heard.push_back(net.connectResult.connect(
            [this](coState, bool connected) { events += connected ? "connected " : "refused "; }));
        m_heard.push_back(net.connectionFailed.connect([this] { events += "failed "; }));
    }
    // The listeners go first because they write into this fixture. net refers to a singleton, so
    // it must not be used once these have ended.
    ~Network() override
    {
        m_heard.clear();
        Singles::endAll();
        MainThread::clear();
    }
    void connect()
    {
        EXPECT_TRUE(net.connectServer("127.0.0.1", peer.port(), coState::ConnectGame));
        peer.accept();
        // Looks only at the end of events, so that a test can connect again after earlier
        // successes or failures.
        until([&] { return events.ends_with("connected "); });
    }
    // With mostMessages at 0 the main thread's work is done but no message is taken, as in a game
    // that does not listen.
    void step(int mostMessages = 10) // one frame of the game
    {
        MainThread::run();
        while (mostMessages--) {
            const auto message = net.PickMsg();
            if (!message) break;
            MessageSubject::singleton().onMessage(*message); // nobody knows any of these ids
            received += {message->GetBuf(), message->length()};
        }
    }
    // Gives up after ten seconds, so a lost event fails the test instead of hanging it. If the
    // condition holds already, no frame is played.
    template <class F>
    void until(F reached)
    {
        const auto latest = std::chrono::steady_clock::now() + 10s;
        while (!reached() && std::chrono::steady_clock::now() < latest) {
            step();
            if (!reached()) std::this_thread::sleep_for(100us);
        }
        EXPECT_TRUE(reached()) << events << received.size();
    }
    // clock() counts the processor time of the whole process, so a network thread that spins is
    // noticed as well. In 50 ms of sleep less than 25 ms may be used; the 20 ms before let earlier
    // work finish.
    void expectRest(const char* name) // nothing is to be done, so nothing is done
    {
        std::this_thread::sleep_for(20ms);
        const clock_t before = clock();
        std::this_thread::sleep_for(50ms);
        EXPECT_LT(clock() - before, CLOCKS_PER_SEC / 40) << name;
    }

    Peer peer;
    NetCtrl& net = NetCtrl::singleton();
    std::string events, received;

private:
    std::vector<Connection> m_heard;
};

} // namespace

TEST_F(Network, AFrameMayBeSplitAnywhere)
{
    connect();
    // Frames without fields, the highest id and one frame of 2049 bytes follow each other, and
    // each byte is sent by itself, so every border is crossed.
    const std::string sent = frame(1) + frame(2, "fields") + frame(0xFFFF, std::string(2045, 'x')) + frame(3);
    for (char byte : sent)
        peer.send({byte});
    until([&] { return received.size() == sent.size(); });
    EXPECT_EQ(received, sent);
}

TEST_F(Network, ABurstArrivesWholeAndInOrderBeforeItsEnd)
{
    connect();
    std::string sent;
    for (uint16_t i = 1; i < 9000; ++i)
        sent += frame(i, std::string(i * 7 % 1500, char(i)));
    // Sending may block until the client reads, and the client is read only by the steps below, so
    // one thread could not do both.
    std::thread server([&] { // more than the client takes unheard
        peer.send(sent);
        peer.close();
    });
    // The failure must come after the last message: once it is heard no further step is played,
    // and all bytes have to be there.
    until([&] { return events.ends_with("failed "); });
    server.join();
    EXPECT_EQ(received.size(), sent.size());
    EXPECT_TRUE(received == sent);
}

TEST_F(Network, ABrokenServerEndsInTheFailure)
{
    // Whatever came whole before the break must be heard, and nothing of the rest. In "closes in
    // the fields" 7 of 10 bytes arrive, so that frame is dropped. An id of 0 costs only its own
    // frame, but a length below 4 ends the connection, as the next border cannot be found.
    const struct {
        const char* name;
        bool closes;
        std::string sent, heard;
    } cases[] = {
        {"closes at once", true, "", ""},
        {"closes between frames", true, frame(1) + frame(2, "why"), frame(1) + frame(2, "why")},
        {"closes in the header", true, frame(1) + "\x08", frame(1)},
        {"closes in the fields", true, frame(1) + frame(2, "fields").substr(0, 7), frame(1)},
        {"no id", true, frame(1) + frame(0, "lost") + frame(2), frame(1) + frame(2)},
        {"a length below the header", false, frame(1) + std::string("\3\0\1\0\4\0\1\0", 8), frame(1)},
        {"no length", false, frame(1) + std::string(100, 0), frame(1)},
    };
    for (const auto& c : cases) {
        events = received = "";
        connect();
        peer.send(c.sent);
        if (c.closes) peer.close();
        until([&] { return events.ends_with("failed "); });
        EXPECT_EQ(events, "connected failed ") << c.name;
        EXPECT_EQ(received, c.heard) << c.name;
        EXPECT_EQ(net.getConnectState(), coState::SocketFailed) << c.name;
        EXPECT_FALSE(net.sendMsg(reinterpret_cast<const unsigned char*>(frame(1).data()), 4)) << c.name;
        EXPECT_EQ(c.closes ? "" : peer.receive(1), "") << c.name; // the client closed
    }
    expectRest("after the failure");
}

TEST_F(Network, AGameThatDoesNotListenHearsOfTheFailure)
{
    connect();
    peer.send(frame(1));
    peer.close();
    // One frame stays untaken all the while, and the failure must not wait behind it.
    for (int i = 0; i < 10000 && events != "connected failed "; ++i) {
        step(0);
        std::this_thread::sleep_for(1ms);
    }
    EXPECT_EQ(events, "connected failed ");
}

TEST_F(Network, WhatAStalledServerCannotTakeIsRefused)
{
    connect();
    expectRest("connected");
    std::string taken;
    int refused = 0;
    // Sends until three requests have been refused. After a refusal the pause lets the system take
    // more, so later requests may be accepted again.
    for (int i = 1; refused < 3; ++i) {
        const std::string request = frame(i, std::string(i % 3000, char(i)));
        if (net.sendMsg(reinterpret_cast<const unsigned char*>(request.data()), request.size()))
            taken += request;
        else if (++refused < 3)
            std::this_thread::sleep_for(50ms); // the system's own buffers fill up
    }
    expectRest("stalled");
    // The accepted requests must arrive whole and in order. A piece of a refused one among them
    // would shift every frame after it.
    EXPECT_TRUE(peer.receive(taken.size()) == taken);

    const std::string last = frame(5, "after the stall");
    EXPECT_TRUE(net.sendMsg(reinterpret_cast<const unsigned char*>(last.data()), last.size()));
    EXPECT_EQ(peer.receive(last.size()), last);
    // The length given must agree with the one in the header, so one byte less is refused even on
    // a good connection.
    EXPECT_FALSE(net.sendMsg(reinterpret_cast<const unsigned char*>(last.data()), last.size() - 1));
}

TEST_F(Network, TheLatestRequestCounts)
{
    // Without a host or a port no attempt begins: the call itself says no, and no event follows.
    EXPECT_FALSE(net.connectServer("", 80, coState::ConnectLogin));
    EXPECT_FALSE(net.connectServer("127.0.0.1", 0, coState::ConnectLogin));
    EXPECT_EQ(net.getConnectState(), coState::SocketFailed);

    connect();
    peer.send(frame(1, "of the old connection"));
    // Time for the old frame to reach the client, so that it is waiting there when the new
    // connection replaces the old one.
    std::this_thread::sleep_for(10ms);
    Peer other;
    EXPECT_TRUE(net.connectServer("127.0.0.1", peer.port(), coState::ConnectLogin)); // overtaken
    EXPECT_TRUE(net.connectServer("127.0.0.1", other.port(), coState::ConnectQuick));
    EXPECT_EQ(peer.receive(1), "");
    other.accept();
    // Three connections were asked for after the refused ones, but only two may report: the
    // overtaken attempt stays silent.
    until([&] { return events == "connected connected "; });
    EXPECT_EQ(net.getConnectState(), coState::QuickLogin);
    other.send(frame(2));
    until([&] { return !received.empty(); });
    EXPECT_EQ(received, frame(2));

    net.disConnectAndClearData();
    EXPECT_EQ(other.receive(1), "");
    step();
    EXPECT_EQ(net.getConnectState(), coState::Closed);
    EXPECT_EQ(events, "connected connected "); // closing is no failure
}

TEST_F(Network, AServerThatDoesNotAnswerIsGivenUp)
{
    // The temporary peer is gone at the end of this line, so its port is one where nobody listens.
    const uint16_t nobody = Peer().port();
    EXPECT_TRUE(net.connectServer("127.0.0.1", nobody, coState::ConnectGame));
    until([&] { return events == "refused "; });
    EXPECT_EQ(net.getConnectState(), coState::ConnectFailed);

    Peer silent;
    silent.ignoreClients();
    net.connectTimeoutMs = 20;
    EXPECT_TRUE(net.connectServer("127.0.0.1", silent.port(), coState::ConnectGame));
    until([&] { return events == "refused refused "; });

    // Nearly 17 minutes, far beyond the ten seconds of until: connect() succeeds only if the new
    // attempt pushes the old one aside.
    net.connectTimeoutMs = 1'000'000;
    EXPECT_TRUE(net.connectServer("127.0.0.1", silent.port(), coState::ConnectGame));
    std::this_thread::sleep_for(5ms);
    connect(); // does not wait for the attempt before
    EXPECT_EQ(events, "refused refused connected ");
}

// The search for the name hangs, yet a new connection, a second search and the end of the client
// must all go ahead without it.
TEST_F(Network, NobodyWaitsForAHostThatIsNotFound)
{
    const HangingHost host;
    const auto seek = [&](int searches) {
        EXPECT_TRUE(net.connectServer(HangingHost::kName, 80, coState::ConnectLogin));
        until([&] { return HangingHost::countSearches() == searches; });
    };
    seek(1);
    connect();
    seek(2);
    // Ended here and not left to the fixture, because host is still alive at this point and the
    // second search is still hanging.
    Singles::endAll();
    EXPECT_EQ(HangingHost::countSearches(), 2);
}
