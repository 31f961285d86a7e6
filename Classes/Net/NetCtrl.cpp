#include "Net/NetCtrl.h"

#include "Engine/App/MainThread.h"
#include "Net/GoSocket.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <cassert>

static constexpr size_t kMostToSend = 128 << 10; // a stalled server leaves no more than this behind
static constexpr size_t kMostReceived = 4 << 20; // then the server waits for the game
static constexpr size_t kReadAtOnce = 256 << 10;
static constexpr int kPatience = 30; // frames of the game

namespace {

// What moves through a connected socket. The bytes on the game's side are whole frames.
class Line {
public:
    explicit Line(GoSocket& socket) : m_socket(socket), m_arrived(UINT16_MAX + kReadAtOnce) {}
    bool isLost() const { return m_lost; }
    bool isSending() const { return m_sent < m_toSend.size(); }

    void exchange(std::vector<char>& toSend, std::vector<char>& received)
    {
        const auto begin = m_arrived.begin(), cut = begin + m_whole;
        received.insert(received.end(), begin, cut);
        std::copy(cut, begin + m_filled, begin);
        m_filled -= std::exchange(m_whole, 0);
        if (isSending() || m_deaf) return;
        m_toSend.clear();
        m_toSend.swap(toSend);
        m_sent = 0;
    }
    bool send() // false: nothing moved
    {
        const int count = m_socket.sendData(m_toSend.data() + m_sent, m_toSend.size() - m_sent);
        m_deaf = count < 0;
        m_sent = m_deaf ? m_toSend.size() : m_sent + count;
        return count;
    }
    bool receive() // false: nothing moved
    {
        const int count = m_socket.receiveData(m_arrived.data() + m_filled, kReadAtOnce);
        m_lost = count < 0 || (m_deaf && !count);
        if (count > 0) m_filled += count;
        while (m_filled - m_whole >= CMsg::kHeaderSize) {
            const uint16_t length = CMsg::lengthOf(m_arrived.data() + m_whole);
            if (length < CMsg::kHeaderSize) m_lost = true; // nobody can tell where the next frame begins
            if (m_lost || length > m_filled - m_whole) break;
            m_whole += length;
        }
        return m_lost || count;
    }

private:
    GoSocket& m_socket;
    std::vector<char> m_toSend, m_arrived;
    size_t m_sent = 0, m_filled = 0, m_whole = 0;
    bool m_deaf = false; // the server takes nothing more; what it said before is still to be read
    bool m_lost = false;
};

} // namespace

NetCtrl::NetCtrl() : m_self(this, [](NetCtrl*) {}), m_wakeDescriptor(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
{
}

NetCtrl::~NetCtrl()
{
    if (m_thread.joinable()) {
        {
            const std::lock_guard lock(m_mutex);
            m_ending = true;
            wake();
        }
        m_thread.join();
    }
    close(m_wakeDescriptor);
}

bool NetCtrl::connectServer(const std::string& host, uint16_t port, coState request)
{
    assert(request >= coState::ConnectLogin && request <= coState::ConnectQuick);
    const bool possible = !host.empty() && port;
    give(possible ? host : "", port);
    m_state = possible ? request : coState::SocketFailed;
    if (possible && !m_thread.joinable()) m_thread = std::thread([this] { run(); });
    return possible;
}

void NetCtrl::disConnectAndClearData()
{
    give("", 0);
    m_state = coState::Closed;
}

void NetCtrl::give(const std::string& host, uint16_t port)
{
    m_picked.clear();
    m_pickedUpTo = 0;
    m_passedOver = 0;
    const std::lock_guard lock(m_mutex);
    m_order = {m_order.number + 1, host, port, connectTimeoutMs};
    m_toSend.clear();
    m_received.clear();
    wake();
}

bool NetCtrl::sendMsg(const unsigned char* frame, int length)
{
    if (!isConnected() || !frame || length < CMsg::kHeaderSize || CMsg::lengthOf(frame) != length)
        return false;
    const std::lock_guard lock(m_mutex);
    if (m_toSend.size() + length > kMostToSend) return false;
    m_toSend.insert(m_toSend.end(), frame, frame + length);
    wake();
    return true;
}

std::unique_ptr<CMsg> NetCtrl::PickMsg()
{
    m_passedOver = 0;
    while (isConnected() && (m_pickedUpTo < m_picked.size() || takeReceived())) {
        const char* frame = m_picked.data() + m_pickedUpTo;
        const uint16_t length = CMsg::lengthOf(frame);
        m_pickedUpTo += length;
        auto message = std::make_unique<CMsg>();
        if (message->Create(frame, length)) return message;
    }
    return nullptr;
}

bool NetCtrl::takeReceived()
{
    m_picked.clear();
    m_pickedUpTo = 0;
    const std::lock_guard lock(m_mutex);
    if (m_received.size() >= kMostReceived) wake();
    m_picked.swap(m_received);
    return !m_picked.empty();
}

void NetCtrl::onConnect(bool connected)
{
    const coState request = m_state;
    if (!connected)
        m_state = coState::ConnectFailed;
    else if (request == coState::ConnectLogin)
        m_state = coState::LoginServer;
    else
        m_state = request == coState::ConnectQuick ? coState::QuickLogin : coState::GameServer;
    connectResult(request, connected);
}

void NetCtrl::onFailure()
{
    // A server tells why before it closes. A game that does not listen hears of the failure all the same.
    const bool unheard = m_pickedUpTo < m_picked.size() || takeReceived();
    if (unheard && ++m_passedOver < kPatience) return tell(m_order.number, [this] { onFailure(); });
    m_state = coState::SocketFailed;
    connectionFailed();
}

void NetCtrl::tell(unsigned order, std::function<void()> what)
{
    MainThread::post([self = std::weak_ptr(m_self), order, what = std::move(what)] {
        const auto net = self.lock();
        if (net && net->m_order.number == order) what();
    });
}

void NetCtrl::wake()
{
    if (!std::exchange(m_called, true)) eventfd_write(m_wakeDescriptor, 1);
}

void NetCtrl::answerCall()
{
    eventfd_t count;
    if (std::exchange(m_called, false)) eventfd_read(m_wakeDescriptor, &count);
}

void NetCtrl::run()
{
    GoSocket socket;
    for (Order order; takeOrder(order);) {
        if (order.host.empty()) continue;
        const bool connected = socket.createSocket(order.host, order.port, order.timeoutMs, m_wakeDescriptor);
        tell(order.number, [this, connected] { onConnect(connected); });
        MainThread::wake();
        if (connected) serve(socket, order.number);
        socket.closeSocket();
    }
}

bool NetCtrl::takeOrder(Order& order)
{
    while (true) {
        {
            const std::lock_guard lock(m_mutex);
            answerCall();
            if (m_ending) return false;
            if (order.number != m_order.number) return order = m_order, true;
        }
        pollfd ready{m_wakeDescriptor, POLLIN, 0};
        poll(&ready, 1, -1);
    }
}

void NetCtrl::serve(GoSocket& socket, unsigned order)
{
    Line line(socket);
    while (true) {
        bool mayReceive = false, isNews = false;
        {
            const std::lock_guard lock(m_mutex);
            answerCall();
            if (m_ending || m_order.number != order) return;
            const size_t before = m_received.size();
            line.exchange(m_toSend, m_received);
            isNews = m_received.size() > before;
            mayReceive = m_received.size() < kMostReceived;
        }
        if (isNews) MainThread::wake();
        if (line.isLost()) return tell(order, [this] { onFailure(); });
        const bool sent = line.isSending() && line.send();
        const bool received = mayReceive && line.receive();
        if (sent || received) continue;
        const short events = (mayReceive ? POLLIN : 0) | (line.isSending() ? POLLOUT : 0);
        pollfd ready[] = {{events ? socket.getDescriptor() : -1, events, 0}, {m_wakeDescriptor, POLLIN, 0}};
        poll(ready, 2, -1);
    }
}
