// Frames from a socket to the handler of their id, against a loop that only reads the same bytes.
#include "Bench/Compare.h"
#include "Engine/App/MainThread.h"
#include "Net/MessageSubject.h"
#include "Net/NetCtrl.h"
#include "Protocol/City/ScienceMsg.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

// Sends the same 50,000 frames over loopback to two sockets: one read by the game's connection,
// which hands each message to its listener, and one read straight into a buffer. The order of
// setup matters: listen, connect the game, wait until it says it is connected, then connect the
// plain reader. In each timed run a thread sends while the main thread receives.
static constexpr int kFrames = 50'000;

static std::string burst()
{
    unsigned char frame[0xFFFF];
    CIStream out(frame, sizeof frame);
    CMSG_SCIENCE_INFO message{.runningId = 202, .levels = {{101, 1}, {102, 1}, {103, 1}, {104, 1}, {201, 1}}};
    packData(message, out);
    std::string bytes;
    // One packed frame is repeated, so packing costs nothing in the timed part.
    for (int i = 0; i < kFrames; ++i)
        bytes.append(reinterpret_cast<char*>(frame), out.position());
    return bytes;
}

static void sendAll(int client, const std::string& bytes)
{
    // send() may take only part of the bytes, so the loop goes on from where it stopped.
    for (size_t sent = 0; sent < bytes.size();)
        sent += send(client, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
}

static void receive(benchmark::State& state)
{
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* name = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    // The port was left at zero, so the system picks a free one in bind() and getsockname() reads
    // it back for the two clients.
    if (bind(listener, name, size) || listen(listener, 2) || getsockname(listener, name, &size))
        return state.SkipWithError("no listener");

    auto& net = NetCtrl::singleton();
    net.connectServer("127.0.0.1", ntohs(address.sin_port), coState::ConnectGame);
    const int toGame = accept(listener, nullptr, nullptr);
    // The main thread's queue has to be run by hand here, as no game loop is there to do it.
    while (!net.isConnected())
        MainThread::run();
    const int reader = socket(AF_INET, SOCK_STREAM, 0);
    if (connect(reader, name, size)) return state.SkipWithError("no connection");
    const int toReader = accept(listener, nullptr, nullptr);

    int heard = 0;
    auto& subject = MessageSubject::singleton();
    // Counts only messages whose field was decoded to the value sent, and the timed loop waits for
    // this count.
    subject.registerListener<CMSG_SCIENCE_INFO>(&heard, [&](const auto& m) { heard += m.runningId == 202; });

    const std::string bytes = burst();
    compare(
        state,
        [&] {
            // A thread of its own, because the burst can exceed the socket buffers: sending it all
            // before reading would block for good.
            std::thread server([&] { sendAll(toGame, bytes); });
            for (heard = 0; heard < kFrames;)
                if (const auto message = net.PickMsg())
                    subject.onMessage(*message);
                else
                    std::this_thread::yield();
            server.join();
        },
        [&] {
            std::thread server([&] { sendAll(toReader, bytes); });
            static char buffer[64 << 10];
            // Ends by bytes and not by frames, since a read may stop in the middle of one.
            for (size_t got = 0; got < bytes.size();)
                got += read(reader, buffer, sizeof buffer);
            server.join();
        });
    state.SetItemsProcessed(state.iterations() * kFrames);
    for (int descriptor : {listener, toGame, reader, toReader})
        close(descriptor);
    Singles::endAll();
}
BENCHMARK(receive)->UseManualTime();
