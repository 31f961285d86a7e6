#include "Tests/HangingHost.h"

#include <dlfcn.h>
#include <netdb.h>

#include <atomic>
#include <chrono>
#include <cstring>
#include <thread>

static std::atomic<bool> s_hangs{false};
static std::atomic<int> s_searches{0};

HangingHost::HangingHost()
{
    s_hangs = true;
}

HangingHost::~HangingHost()
{
    s_hangs = false;
}

int HangingHost::countSearches()
{
    return s_searches;
}

// Takes the place of the system's function in the test program.
extern "C" int getaddrinfo(const char* host, const char* port, const addrinfo* wanted, addrinfo** found)
{
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!host || std::strcmp(host, HangingHost::kName) != 0) return real(host, port, wanted, found);
    ++s_searches;
    for (int ms = 0; s_hangs && ms < 10'000; ++ms) // who waits for it fails the test, but ends
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    --s_searches;
    return EAI_AGAIN;
}
