#include "LocalServer/SocketServer.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <utility>

SocketServer::~SocketServer()
{
    if (m_guest >= 0) close(m_guest);
    hangUp();
    stopListening();
}

bool SocketServer::listenAt(uint16_t port)
{
    stopListening();
    m_listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    const int yes = 1;
    setsockopt(m_listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    socklen_t size = sizeof address;
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* generic = reinterpret_cast<sockaddr*>(&address);
    if (bind(m_listener, generic, size) || ::listen(m_listener, 4)) {
        stopListening();
        return false;
    }
    getsockname(m_listener, generic, &size);
    m_server.port = ntohs(address.sin_port);
    return true;
}

void SocketServer::stopListening()
{
    if (m_listener >= 0) close(m_listener);
    m_listener = -1;
}

void SocketServer::hangUp()
{
    if (m_client >= 0) close(m_client);
    m_client = -1;
    m_received.clear();
    m_toSend.clear();
}

static bool isOver(ssize_t moved) // asked at once: any other call may change errno
{
    return moved == 0 || (moved < 0 && errno != EAGAIN && errno != EINTR);
}

void SocketServer::accept()
{
    const int client = m_guest >= 0 ? std::exchange(m_guest, -1)
                                    : accept4(m_listener, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
    if (client < 0) return;
    m_client = client;
    m_received = std::exchange(m_asked, {});
    m_server.accept();
    script.clientCame();
}

static bool isForPage(const std::string& asked)
{
    return asked.starts_with("GET ") || asked.starts_with("POST ");
}

bool SocketServer::answerPage(int browser, const std::string& asked) const
{
    const size_t head = asked.find("\r\n\r\n"), length = asked.find("Content-Length: ");
    const size_t body = length < head ? std::strtoul(asked.c_str() + length + 16, nullptr, 10) : 0;
    if (!isForPage(asked) || head == asked.npos || asked.size() < head + 4 + body) return false;
    const std::string answer = m_server.answerWeb(asked);
    ::send(browser, answer.data(), answer.size(), MSG_NOSIGNAL);
    return true;
}

void SocketServer::hearGuest()
{
    if (m_guest < 0) m_guest = accept4(m_listener, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
    char bytes[4096];
    const ssize_t count = m_guest < 0 ? 0 : recv(m_guest, bytes, sizeof bytes, 0);
    const bool isLast = isOver(count);
    if (count > 0) m_asked.append(bytes, size_t(count));
    if (!answerPage(m_guest, m_asked) && !isLast) return;
    close(std::exchange(m_guest, -1));
    m_asked.clear();
}

void SocketServer::step(int waitMs)
{
    const bool isFree = m_client < 0; // else the next player waits
    const bool mayAsk = m_guest < 0 || m_asked.empty() || m_asked[0] == 'G' || m_asked[0] == 'P';
    pollfd ready[] = {
        {isFree || m_guest < 0 ? m_listener
             : mayAsk          ? m_guest
                               : -1,
         POLLIN, 0},
        {m_client, short(POLLIN | (m_toSend.empty() ? 0 : POLLOUT)), 0}};
    poll(ready, 2, waitMs);
    if (isFree && (ready[0].revents || m_guest >= 0))
        accept();
    else if (ready[0].revents)
        hearGuest();
    const bool hasWaited = !m_received.empty(); // what he said before his turn came
    if ((ready[1].revents || hasWaited) && !receive()) hangUp();
    script.update();
    if (m_client < 0) return;
    while (const auto message = m_server.PickMsg())
        m_toSend.append(message->GetBuf(), message->length());
    if (!send() || script.wantsCut()) hangUp();
}

bool SocketServer::receive()
{
    char bytes[4096];
    const ssize_t count = recv(m_client, bytes, sizeof bytes, 0);
    const bool isLast = isOver(count);
    if (count > 0) m_received.append(bytes, size_t(count));
    // Between two logins a request for a page may come first: the player waits until it is answered.
    if (isForPage(m_received)) return !answerPage(m_client, m_received) && !isLast;
    size_t used = 0;
    while (!script.wantsCut() && m_received.size() - used >= CMsg::kHeaderSize) {
        const char* frame = m_received.data() + used;
        const uint16_t length = CMsg::lengthOf(frame);
        if (length < CMsg::kHeaderSize) return false;
        if (m_received.size() - used < length) break;
        m_server.sendMsg(reinterpret_cast<const unsigned char*>(frame), length);
        used += length;
    }
    m_received.erase(0, used);
    return !isLast;
}

bool SocketServer::send()
{
    if (m_toSend.empty()) return true;
    const ssize_t count = ::send(m_client, m_toSend.data(), m_toSend.size(), MSG_NOSIGNAL);
    const bool isLast = isOver(count);
    if (count > 0) m_toSend.erase(0, size_t(count));
    return !isLast;
}
