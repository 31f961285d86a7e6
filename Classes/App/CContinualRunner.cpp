/*
 * Works off queued functions once per run: first the posted events by priority index, then the
 * delayed calls, then the registered runners. Events are swapped into m_running before they are
 * called, so what a function posts waits for the next run.
 */
#include "App/CContinualRunner.h"

IContinualRunner::~IContinualRunner()
{
    CContinualRunner::singleton().UnRegisterRunner(this);
}

void CContinualRunner::PostUserEvent(Function function, eEventPriority priority)
{
    m_events[int(priority)].ofUsers.push_back(std::move(function));
}

void CContinualRunner::PostHostEvent(const void* host, Function function, eEventPriority priority)
{
    // A host has one function per priority, and a later post replaces the earlier one.
    m_events[int(priority)].ofHosts[host] = std::move(function);
}

void CContinualRunner::RemoveHostEvent(const void* host)
{
    // Both sets are searched, because a running function may remove a host whose turn is still to
    // come.
    for (auto* events : {m_events, m_running})
        for (int priority : {0, 1})
            events[priority].ofHosts.erase(host);
}

void CContinualRunner::DelayFrameCall(Function function, int32_t frames)
{
    m_delayed.push_back({frames, std::move(function)});
}

void CContinualRunner::run()
{
    std::swap(m_running, m_events);
    for (auto& events : m_running) {
        for (const auto& function : std::exchange(events.ofUsers, {}))
            function();
        while (!events.ofHosts.empty()) { // a function may remove other hosts
            const auto next = events.ofHosts.extract(events.ofHosts.begin());
            next.mapped()();
        }
    }

    auto waiting = std::exchange(m_delayed, {});
    std::vector<DelayedCall> later;
    for (auto& call : waiting) {
        // With 3 frames the count goes 3, 2, 1 and the call comes in the third run; 1 or less
        // means the next run.
        if (call.frames > 1)
            later.push_back({call.frames - 1, std::move(call.function)});
        else
            call.function();
    }
    // Older calls go in front of those added during this run, which keeps their order.
    m_delayed.insert(
        m_delayed.begin(), std::make_move_iterator(later.begin()), std::make_move_iterator(later.end()));

    each([](IContinualRunner& runner) { runner.continualRun(); });
}
