#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <thread>

// Text commands for testers, one a line, over TCP and from this machine only: `nc 127.0.0.1 5679`. "help" lists them.
class Console final {
public:
    Console() = default;
    ~Console();
    Console(const Console&) = delete;
    // The handler gets what follows the name. It runs on the console's own thread.
    using Handler = std::function<void(const std::string& arguments)>;
    void addCommand(const std::string& name, const std::string& help, Handler handler); // before it listens
    bool listenOnTCP(uint16_t port);            // 0: any free one. False: the port is taken
    uint16_t getPort() const { return m_port; } // 0: it does not listen

private:
    struct Command {
        std::string help;
        Handler handler;
    };
    void serve();
    bool read(int client, std::string& text) const;      // false: the client has gone
    std::string carryOut(const std::string& line) const; // the answer
    std::map<std::string, Command> m_commands;
    int m_socket = -1, m_wake[2] = {-1, -1}; // a byte in the pipe ends the thread
    uint16_t m_port = 0;
    std::thread m_thread;
};
