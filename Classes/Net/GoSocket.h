#pragma once
#include <cstddef>
#include <cstdint>
#include <string>

struct addrinfo;

// One TCP connection of the operating system. It belongs to the thread that uses it; only connecting waits.
class GoSocket {
public:
    GoSocket() = default;
    GoSocket(const GoSocket&) = delete;
    ~GoSocket() { closeSocket(); }

    // Tries the host's addresses in turn, each for so long. Gives up as soon as the descriptor `stop` is readable.
    [[nodiscard]] bool createSocket(const std::string& host, uint16_t port, int timeoutMs, int stop);
    void closeSocket();
    int getDescriptor() const { return m_descriptor; } // -1: none

    // The number of bytes moved; 0 when none can be moved now, -1 when the connection is lost.
    [[nodiscard]] int sendData(const char* bytes, size_t count);
    [[nodiscard]] int receiveData(char* buffer, size_t size);

private:
    bool connectSocket(const addrinfo& address, int timeoutMs, int stop);
    int m_descriptor = -1;
};
