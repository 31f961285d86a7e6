#include "Engine/App/MainThread.h"

#include <mutex>
#include <utility>
#include <vector>

namespace {

struct Posted {
    std::mutex mutex;
    std::vector<std::function<void()>> work;
};
Posted& posted()
{
    static auto& all = *new Posted; // threads may post until the process ends
    return all;
}
std::vector<std::function<void()>> take()
{
    const std::lock_guard lock(posted().mutex);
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
