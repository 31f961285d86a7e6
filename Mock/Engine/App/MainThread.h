#pragma once
#include <functional>
#include <mutex>
#include <utility>
#include <vector>

// The engine layer's way to the main thread: posted work runs at the start of the next frame.
class MainThread final {
public:
    static void post(std::function<void()> work)
    {
        const std::lock_guard lock(s_mutex);
        s_work.push_back(std::move(work));
    }
    static void run() // what is posted meanwhile waits for the next call
    {
        for (const auto& work : take())
            work();
    }
    static void clear() { take(); }

private:
    static std::vector<std::function<void()>> take()
    {
        const std::lock_guard lock(s_mutex);
        return std::exchange(s_work, {});
    }
    static inline std::mutex s_mutex;
    static inline std::vector<std::function<void()>> s_work;
};
