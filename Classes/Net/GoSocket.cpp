#include "Net/GoSocket.h"

#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <memory>
#include <thread>

static bool hasError()
{
    return errno != EAGAIN && errno != EWOULDBLOCK && errno != EINPROGRESS && errno != EINTR;
}

template <class T>
static void setOption(int descriptor, int level, int option, const T& value)
{
    setsockopt(descriptor, level, option, &value, sizeof value);
}

namespace {

// The system's search for a host's addresses can't be stopped, so it has a thread of its own. One that nobody waits
// for any more ends by itself.
struct Search {
    ~Search()
    {
        if (found) freeaddrinfo(found);
        close(done);
    }
    std::atomic<addrinfo*> found{nullptr};
    const int done = eventfd(0, EFD_CLOEXEC);
};

std::shared_ptr<const Search> findAddresses(const std::string& host, uint16_t port, int stop)
{
    const auto search = std::make_shared<Search>();
    std::thread([search, host, port] {
        addrinfo wanted{}, *found = nullptr;
        wanted.ai_socktype = SOCK_STREAM;
        wanted.ai_protocol = IPPROTO_TCP;
        if (!getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found)) search->found = found;
        eventfd_write(search->done, 1);
    }).detach();
    pollfd ready[] = {{search->done, POLLIN, 0}, {stop, POLLIN, 0}};
    while (poll(ready, 2, -1) < 0 && errno == EINTR) {
    }
    return search;
}

} // namespace

bool GoSocket::createSocket(const std::string& host, uint16_t port, int timeoutMs, int stop)
{
    if (host.empty()) return false;
    const auto search = findAddresses(host, port, stop);
    for (const addrinfo* address = search->found; address; address = address->ai_next) {
        const bool known = address->ai_family == AF_INET || address->ai_family == AF_INET6;
        if (known && connectSocket(*address, timeoutMs, stop)) return true;
    }
    return false;
}

bool GoSocket::connectSocket(const addrinfo& address, int timeoutMs, int stop)
{
    closeSocket();
    m_descriptor = socket(address.ai_family, address.ai_socktype | SOCK_CLOEXEC, address.ai_protocol);
    if (m_descriptor < 0) return false;
    setOption(m_descriptor, IPPROTO_TCP, TCP_NODELAY, 1);
    fcntl(m_descriptor, F_SETFL, O_NONBLOCK);

    bool connected = !connect(m_descriptor, address.ai_addr, address.ai_addrlen);
    if (!connected && !hasError()) {
        pollfd ready[] = {{m_descriptor, POLLOUT, 0}, {stop, POLLIN, 0}};
        int error = 0;
        socklen_t size = sizeof error;
        int changed = 0;
        do
            changed = poll(ready, 2, timeoutMs);
        while (changed < 0 && errno == EINTR);
        connected = changed > 0 && !ready[1].revents &&
            !getsockopt(m_descriptor, SOL_SOCKET, SO_ERROR, &error, &size) && !error;
    }
    if (connected)
        setOption(m_descriptor, SOL_SOCKET, SO_LINGER, linger{1, 0}); // closing ends it at once
    else
        closeSocket();
    return connected;
}

void GoSocket::closeSocket()
{
    if (m_descriptor >= 0) close(m_descriptor);
    m_descriptor = -1;
}

int GoSocket::sendData(const char* bytes, size_t count)
{
    const auto sent = send(m_descriptor, bytes, count, MSG_NOSIGNAL);
    return sent >= 0 ? int(sent) : hasError() ? -1 : 0;
}

int GoSocket::receiveData(char* buffer, size_t size)
{
    const auto received = recv(m_descriptor, buffer, size, 0);
    if (received == 0) return -1; // closed by the other side
    return received > 0 ? int(received) : hasError() ? -1 : 0;
}
