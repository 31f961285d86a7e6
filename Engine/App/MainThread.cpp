/*
 * Hands functions from any thread to the main one through a list under a mutex, and lets the main
 * thread sleep until a time or a wake. The same mutex guards the wake flag. Posting alone wakes
 * nobody.
 */
#include "Engine/App/MainThread.h"

#include <condition_variable>
#include <mutex>
#include <utility>
#include <vector>

namespace {

struct Posted {
    std::mutex mutex;
    std::vector<std::function<void()>> work;
    std::condition_variable called;
    bool isCalled = false;
};
Posted& posted()
{
    static auto& all = *new Posted; // threads may post until the process ends
    return all;
}
std::vector<std::function<void()>> take()
{
    const std::lock_guard lock(posted().mutex);
    // Taking the whole list out lets the work run without the lock, so a function may post again
    // without blocking itself.
    return std::exchange(posted().work, {});
}

} // namespace

void MainThread::post(std::function<void()> work)
{
    const std::lock_guard lock(posted().mutex);
    posted().work.push_back(std::move(work));
}

void MainThread::run()
{
    for (const auto& work : take())
        work();
}

void MainThread::clear()
{
    take(); // destroyed outside the lock: what a function holds may post once more
}

void MainThread::sleepUntil(std::chrono::steady_clock::time_point end)
{
    std::unique_lock lock(posted().mutex);
    // The flag preserves a wake that comes before the sleep, and keeps a spurious return of the
    // wait from ending it.
    posted().called.wait_until(lock, end, [] { return posted().isCalled; });
    posted().isCalled = false;
}

void MainThread::wake()
{
    {
        const std::lock_guard lock(posted().mutex);
        posted().isCalled = true;
    }
    posted().called.notify_one();
}
