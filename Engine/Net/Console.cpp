/*
 * Serves text commands on one background thread. serve() waits in poll() for the wake pipe, the
 * listening socket and the clients; read() collects a client's bytes into lines, and carryOut()
 * turns a line into its answer. That thread reads m_commands without a lock, so commands must be
 * in place before listenOnTCP() starts it. The destructor wakes the thread through the pipe, joins
 * it and only then closes the descriptors.
 */
#include "Engine/Net/Console.h"

#include "Engine/Core/Log.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <vector>

// Compared before new bytes are added: 65536 bytes of an unfinished line still pass and may grow
// by 4096, then the next reading drops the client.
static constexpr size_t kMostLine = 64 << 10;

Console::~Console()
{
    if (m_thread.joinable()) {
        if (write(m_wake[1], "", 1) != 1) logLine("the console does not end");
        m_thread.join();
    }
    for (const int descriptor : {m_socket, m_wake[0], m_wake[1]})
        if (descriptor >= 0) close(descriptor);
}

void Console::addCommand(const std::string& name, const std::string& help, Handler handler)
{
    // A name added twice keeps the later command.
    m_commands[name] = {help, std::move(handler)};
}

bool Console::listenOnTCP(uint16_t port)
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* generic = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    const int yes = 1;
    m_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    setsockopt(m_socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    if (bind(m_socket, generic, size) != 0 || listen(m_socket, 4) != 0 || pipe2(m_wake, O_CLOEXEC) != 0) {
        logLine("the console can't listen on port %d", port);
        return false;
    }
    // With port 0 the system has picked one; this call writes it into `address`.
    getsockname(m_socket, generic, &size);
    m_port = ntohs(address.sin_port);
    m_thread = std::thread([this] { serve(); });
    return true;
}

void Console::serve()
{
    // Places 0 and 1 stay fixed; clients follow from 2.
    std::vector<pollfd> all = {{m_wake[0], POLLIN, 0}, {m_socket, POLLIN, 0}};
    std::map<int, std::string> texts; // of the clients, up to the next line's end
    while (poll(all.data(), all.size(), -1) >= 0 && !all[0].revents) {
        // Backwards, so that erasing a client moves only those already seen: with four entries it
        // visits 3, then 2.
        for (size_t i = all.size(); i-- > 2;) {
            const int client = all[i].fd;
            if (!all[i].revents || read(client, texts[client])) continue;
            close(client);
            texts.erase(client);
            all.erase(all.begin() + std::ptrdiff_t(i));
        }
        if (!all[1].revents) continue;
        const int client = accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC);
        if (client >= 0) all.push_back({client, POLLIN, 0});
    }
    for (size_t i = 2; i < all.size(); ++i)
        close(all[i].fd);
}

bool Console::read(int client, std::string& text) const
{
    char buffer[4096];
    const ssize_t count = recv(client, buffer, sizeof buffer, 0);
    if (count <= 0 || text.size() > kMostLine) return false;
    text.append(buffer, size_t(count));
    std::string answers;
    // One reading may bring several lines or a piece of one: "help\r\nfo" carries out "help" and
    // leaves "fo" for the next.
    for (size_t end; (end = text.find('\n')) != text.npos; text.erase(0, end + 1)) {
        std::string line = text.substr(0, end);
        if (!line.empty() && line.back() == '\r') line.pop_back();
        answers += carryOut(line);
    }
    // Who only sends commands may have gone; the next reading tells.
    static_cast<void>(send(client, answers.data(), answers.size(), MSG_NOSIGNAL));
    return true;
}

std::string Console::carryOut(const std::string& line) const
{
    const size_t space = line.find(' ');
    const std::string name = line.substr(0, space);
    if (name == "help") {
        std::string list;
        for (const auto& [known, command] : m_commands)
            list += known + ": " + command.help + '\n';
        return list;
    }
    const auto command = m_commands.find(name);
    if (command == m_commands.end()) return name.empty() ? "" : "unknown: " + name + '\n';
    command->second.handler(space == line.npos ? "" : line.substr(space + 1));
    return "ok\n";
}
