#pragma once

#include <chrono>
#include <functional>

// Work for the main thread, posted from any thread; also the way out of a callback on the main thread itself. It
// runs at the start of the next frame in the order of posting.
class MainThread final {
public:
    static void post(std::function<void()> work);
    static void run(); // what is posted meanwhile waits for the next call
    static void clear();

    // Between two frames. What must not wait for the next one's time, such as a server's answer, wakes it.
    static void sleepUntil(std::chrono::steady_clock::time_point end);
    static void wake();
};
