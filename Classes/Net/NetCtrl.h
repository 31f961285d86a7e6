#pragma once
#include "Engine/Core/Single.h"
#include "Net/IConnection.h"

#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// The one TCP connection, to a login or a game server. Its own thread waits for the network; all that stands here
// is used, and told, on the main thread. Frames arrive whole, once and in order, the last before the failure.
class NetCtrl final : public Single<NetCtrl>, public IConnection {
public:
    int connectTimeoutMs = 6000; // for each address of the host

    NetCtrl();
    ~NetCtrl() override;
    bool connectServer(const std::string& host, uint16_t port, coState request) override;
    void disConnectAndClearData() override;
    coState getConnectState() const override { return m_state; }
    bool isConnected() const { return m_state >= coState::LoginServer && m_state <= coState::QuickLogin; }
    bool sendMsg(const unsigned char* frame, int length) override;
    std::unique_ptr<CMsg> PickMsg() override;

private:
    struct Order { // to the network thread; a later one overtakes it
        unsigned number = 0;
        std::string host; // empty: only close
        uint16_t port = 0;
        int timeoutMs = 0;
    };
    void give(const std::string& host, uint16_t port);
    bool takeReceived();
    void onConnect(bool connected);
    void onFailure();

    // On any thread
    // on the main thread, unless the order is overtaken
    void tell(unsigned order, std::function<void()> what);
    void wake(); // the network thread; under the mutex

    // On the network thread
    void run();
    bool takeOrder(Order& order); // waits for the next one; false: this is the end
    void serve(class GoSocket& socket, unsigned order);
    void answerCall(); // under the mutex

    coState m_state = coState::Idle;
    std::vector<char> m_picked; // frames that the main thread took over
    size_t m_pickedUpTo = 0;
    int m_passedOver = 0;            // frames of the game without a pick, while the failure waits
    std::shared_ptr<NetCtrl> m_self; // for what is posted: it may run when this is gone

    std::thread m_thread;
    int m_wakeDescriptor; // readable while m_called
    std::mutex m_mutex;   // guards what follows
    bool m_called = false, m_ending = false;
    Order m_order;
    std::vector<char> m_toSend, m_received; // whole frames
};
