#pragma once
#include "Engine/App/MainThread.h"
#include "Engine/Core/Files.h"
#include "Tests/HttpServer.h"

#include <chrono>
#include <filesystem>
#include <map>
#include <mutex>

// Runs the posted work until `isDone`, as frames do, for transfers over a real socket.
template <class F>
bool runUntil(F isDone)
{
    for (int i = 0; i < 20'000 && !isDone(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        MainThread::run();
    }
    return isDone();
}

// Serves files, also from a place within them, and cuts answers short when it is told to.
class FileServer {
public:
    std::string address(const std::string& path = {}) const { return m_server.address(path); }
    void put(const std::string& path, const std::string& content)
    {
        const std::lock_guard lock(m_mutex);
        m_files[path] = content;
    }
    void remove(const std::string& path)
    {
        const std::lock_guard lock(m_mutex);
        m_files.erase(path);
    }
    void cutOnce(const std::string& path, size_t bytes) // after so many bytes of content
    {
        const std::lock_guard lock(m_mutex);
        m_cuts[path] = bytes;
    }
    std::string asked() // since the last call: "path path@1000 "; a cut transfer goes on at 1000
    {
        const std::lock_guard lock(m_mutex);
        return std::exchange(m_asked, {});
    }
    bool resumes = true; // else it always begins anew

private:
    std::string answer(const HttpServer::Request& request)
    {
        const std::lock_guard lock(m_mutex);
        const size_t range = request.headers.find("Range: bytes=");
        const size_t from = range == std::string::npos ? 0 : std::stoul(request.headers.substr(range + 13));
        m_asked += request.path + (from ? "@" + std::to_string(from) : "") + ' ';
        const auto file = m_files.find(request.path);
        if (file == m_files.end()) return "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n";
        const std::string& content = file->second;
        std::string text = HttpServer::ok(content);
        if (from && resumes) {
            if (from >= content.size())
                return "HTTP/1.1 416 Range Not Satisfiable\r\nContent-Length: 0\r\n\r\n";
            const std::string size = std::to_string(content.size());
            text = "HTTP/1.1 206 Partial Content\r\nContent-Range: bytes " + std::to_string(from) + '-' +
                std::to_string(content.size() - 1) + '/' + size +
                "\r\nContent-Length: " + std::to_string(content.size() - from) + "\r\n\r\n" +
                content.substr(from);
        }
        const auto cut = m_cuts.find(request.path);
        if (cut != m_cuts.end()) {
            text.resize(text.find("\r\n\r\n") + 4 + cut->second);
            m_cuts.erase(cut);
        }
        return text;
    }
    std::mutex m_mutex;
    std::map<std::string, std::string> m_files;
    std::map<std::string, size_t> m_cuts;
    std::string m_asked;
    HttpServer m_server{[this](const HttpServer::Request& request) { return answer(request); }};
};
