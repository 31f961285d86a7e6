#pragma once
#include "LocalServer/Script.h"

// The local server at a port of the loopback address, in the protocol's framing. It has one client at a time; others
// wait until it is gone. Nothing happens outside `step`.
class SocketServer {
public:
    explicit SocketServer(LocalServer& server) : script(server), m_server(server) {}
    SocketServer(const SocketServer&) = delete;
    ~SocketServer();
    bool listenAt(uint16_t port); // 0: any free one; false: it is taken
    void stopListening();         // nobody answers there any more
    void step(int waitMs);        // for something to come
    void hangUp();

    Script script;

private:
    void accept();
    void hearGuest();
    bool answerPage(int browser, const std::string& asked) const; // false: it is none, or not whole yet
    bool receive(); // false: the client is gone, or speaks another protocol
    bool send();
    LocalServer& m_server;
    int m_listener = -1, m_client = -1;
    std::string m_received, m_toSend;
    int m_guest = -1; // who comes while there is a client: a request for a web page, or the next player
    std::string m_asked;
};
