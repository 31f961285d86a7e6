#pragma once
#include <cstdint>
#include <string>

// A server of the test's own on the loopback address. Every call waits for the client for a few seconds at most.
class Peer {
public:
    Peer();
    ~Peer();
    uint16_t port() const { return m_port; }
    void ignoreClients(); // their attempts to connect stay without an answer
    void accept();        // the next client takes the former one's place
    void send(const std::string& bytes);
    std::string receive(size_t size); // shorter when the client closed
    void close();

private:
    int m_listener, m_client = -1;
    uint16_t m_port = 0;
};
