#include "Tests/Net/Peer.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

static void setPatience(int descriptor)
{
    const timeval patience{10, 0};
    setsockopt(descriptor, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    setsockopt(descriptor, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
}

Peer::Peer() : m_listener(socket(AF_INET, SOCK_STREAM, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    EXPECT_EQ(bind(m_listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    EXPECT_EQ(listen(m_listener, 4), 0);
    getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
    m_port = ntohs(address.sin_port);
    setPatience(m_listener);
}

Peer::~Peer()
{
    close();
    ::close(m_listener);
}

void Peer::ignoreClients()
{
    listen(m_listener, 0); // room for one, which nobody accepts
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
    m_client = socket(AF_INET, SOCK_STREAM, 0);
    EXPECT_EQ(connect(m_client, reinterpret_cast<sockaddr*>(&address), size), 0);
}

void Peer::accept()
{
    close();
    m_client = ::accept(m_listener, nullptr, nullptr);
    ASSERT_GE(m_client, 0);
    const int yes = 1;
    setsockopt(m_client, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    setPatience(m_client);
}

void Peer::send(const std::string& bytes)
{
    for (size_t sent = 0; sent < bytes.size();) {
        const auto count = ::send(m_client, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return; // the client closed
        sent += count;
    }
}

std::string Peer::receive(size_t size)
{
    std::string bytes(size, 0);
    const auto count = recv(m_client, bytes.data(), size, MSG_WAITALL);
    bytes.resize(count < 0 ? 0 : count);
    return bytes;
}

void Peer::close()
{
    if (m_client >= 0) ::close(m_client);
    m_client = -1;
}
