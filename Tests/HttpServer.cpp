#include "Tests/HttpServer.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>

HttpServer::HttpServer(std::function<std::string(const Request&)> answer) : m_answer(std::move(answer))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    m_socket = socket(AF_INET, SOCK_STREAM, 0);
    if (bind(m_socket, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(m_socket, 16) != 0)
        std::abort();
    getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    m_port = ntohs(address.sin_port);
    m_thread = std::thread([this] { serve(); });
}

HttpServer::~HttpServer()
{
    shutdown(m_socket, SHUT_RDWR); // ends `accept`
    m_thread.join();
    close(m_socket);
}

std::string HttpServer::address(const std::string& path) const
{
    return "http://127.0.0.1:" + std::to_string(m_port) + '/' + path;
}

std::string HttpServer::ok(const std::string& body)
{
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

void HttpServer::serve()
{
    for (int client; (client = accept(m_socket, nullptr, nullptr)) >= 0; close(client)) {
        std::string text;
        size_t end = 0, length = 0;
        char buffer[4096];
        for (ssize_t count; (count = read(client, buffer, sizeof buffer)) > 0;) {
            text.append(buffer, size_t(count));
            end = text.find("\r\n\r\n");
            if (end == text.npos) continue;
            const size_t given = text.find("Content-Length: ");
            length = given < end ? std::strtoul(text.c_str() + given + 16, nullptr, 10) : 0;
            if (text.size() >= end + 4 + length) break;
        }
        if (end == text.npos || text.empty()) continue;
        const size_t path = text.find('/') + 1;
        const std::string answer = m_answer(
            {text.substr(path, text.find(' ', path) - path), text.substr(0, end),
             text.substr(end + 4, length)});
        for (size_t sent = 0; sent < answer.size();) {
            const ssize_t count = send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += size_t(count);
        }
    }
}
