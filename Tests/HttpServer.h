#pragma once
#include <functional>
#include <string>
#include <thread>

// A web server on the loopback address for one test. It answers each request, one after the other, with the raw bytes
// that the test gives, and closes the connection.
class HttpServer {
public:
    struct Request {
        std::string path, headers, body;
    };
    explicit HttpServer(std::function<std::string(const Request&)> answer);
    ~HttpServer();
    std::string address(const std::string& path) const; // http://127.0.0.1:port/path

    static std::string ok(const std::string& body); // a whole answer
private:
    void serve();
    std::function<std::string(const Request&)> m_answer;
    int m_socket = -1, m_port = 0;
    std::thread m_thread;
};
