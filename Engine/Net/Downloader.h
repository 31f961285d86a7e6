#pragma once
#include "Engine/Core/Signal.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

// One file to fetch over HTTP.
struct Download {
    std::string id, address;
    std::string file; // in the writable directory; it appears there whole or not at all
    // What is wrong with the fetched file; empty: nothing. On the transfer's thread. With a check, a transfer that was
    // cut is resumed where it ended, and begins anew when the parts do not fit together.
    std::function<std::string(const std::string& path)> check = {};
    int64_t mostBytes = 0; // 0: any size
};

// Fetches files in the background, a few at a time in the order in which they came. What is under way when it ends
// is given up; its part stays for the next time.
class Downloader final {
public:
    explicit Downloader(int connectSec = 8);
    ~Downloader();

    // On the main thread. `bytes` counts what an earlier transfer has left, too; `total` is 0 while unknown.
    Signal<const Download&, int64_t /*bytes*/, int64_t /*total*/> progressed;
    Signal<const Download&> succeeded;
    Signal<const Download&, const std::string& /*why*/> failed;
    Signal<> idle; // after the last of them

    void start(Download download);
    void setThreadMaxCount(int count); // transfers at a time, 3 at first
    bool isIdle() const { return m_underWay == 0; }

    // On the calling thread, whichever it is. Answers what went wrong; empty: nothing.
    static std::string fetch(const Download& download, int connectSec = 8);
    // Within a check: false once its downloader ends. Whoever ends it waits for the check.
    static bool isWanted();

private:
    struct Shared;
    std::shared_ptr<Shared> m_shared;
    int m_underWay = 0;
};
