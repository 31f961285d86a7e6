/*
 * Keeps per-frame updates in lists by priority and keyed calls in one list, and walks both in
 * `update`. Unscheduling only clears an entry's owner; the entry stays in place, skipped by
 * `sleeps`, until the end of `update` erases it, so calls may schedule and unschedule during a
 * walk. `beginFrame` has to come before each `update`, as it sets how many keyed calls may fire,
 * and `update` sets that back to 0.
 */
#include "Engine/App/Scheduler.h"

#include "Engine/Scene/Node.h"

#include <algorithm>

bool Scheduler::sleeps(const Entry& entry)
{
    return !entry.owner || entry.times.paused ||
        (entry.node && (!entry.node->isRunning() || entry.node->isPaused()));
}

void Scheduler::scheduleUpdate(const void* owner, int priority, Call call)
{
    // An owner has one update at most, whatever the priority, so the former one goes first.
    unscheduleUpdate(owner);
    m_updates[priority].push_back(std::make_shared<Entry>(Entry{.owner = owner, .call = std::move(call)}));
}

void Scheduler::scheduleUpdate(Node& owner, int priority)
{
    unscheduleUpdate(&owner);
    owner.m_hasCalls = true;
    m_updates[priority].push_back(std::make_shared<Entry>(
        Entry{.owner = &owner, .node = &owner, .call = [&owner](float seconds) { owner.update(seconds); }}));
}

void Scheduler::unscheduleUpdate(const void* owner)
{
    for (auto& [priority, entries] : m_updates)
        for (const auto& entry : entries)
            if (entry->owner == owner) entry->owner = nullptr;
}

void Scheduler::schedule(const void* owner, std::string key, Times times, Call call)
{
    add(nullptr, owner, std::move(key), times, std::move(call));
}

void Scheduler::schedule(Node& owner, std::string key, Times times, Call call)
{
    owner.m_hasCalls = true;
    add(&owner, &owner, std::move(key), times, std::move(call));
}

void Scheduler::add(const Node* node, const void* owner, std::string&& key, Times times, Call&& call)
{
    // The new entry goes to the end of the list, so scheduling a key again also moves it behind
    // the other calls.
    unschedule(owner, key);
    if (times.repeat == 0) times.interval = 0; // a single call waits for its delay only
    m_calls.push_back(std::make_shared<Entry>(
        Entry{.owner = owner, .node = node, .key = std::move(key), .call = std::move(call), .times = times}));
}

void Scheduler::unschedule(const void* owner, const std::string& key)
{
    for (const auto& entry : m_calls)
        if (entry->owner == owner && entry->key == key) entry->owner = nullptr;
}

bool Scheduler::isScheduled(const void* owner, const std::string& key) const
{
    return std::any_of(m_calls.begin(), m_calls.end(), [&](const auto& entry) {
        return entry->owner == owner && entry->key == key;
    });
}

void Scheduler::setPaused(const void* owner, const std::string& key, bool paused)
{
    for (const auto& entry : m_calls)
        if (entry->owner == owner && entry->key == key) entry->times.paused = paused;
}

void Scheduler::unscheduleAll(const void* owner)
{
    unscheduleUpdate(owner);
    for (const auto& entry : m_calls)
        if (entry->owner == owner) entry->owner = nullptr;
}

void Scheduler::fire(Entry& entry, float seconds)
{
    // The first call comes after the delay, or after one interval when it has none.
    auto& times = entry.times;
    // Time counts from the first frame that reaches the entry; that frame's own step is left out.
    entry.elapsed += std::exchange(entry.started, true) ? seconds : 0;
    const auto due = [&] { return times.delay > 0 ? times.delay : times.interval; };
    // A long step is caught up: with an interval of 0.25 and a step of 1 there are four calls,
    // each given 0.25. `sleeps` is asked every time because a call may unschedule or pause its own
    // entry.
    while (!sleeps(entry) && entry.elapsed >= due()) {
        const float passed = due() > 0 ? due() : entry.elapsed;
        entry.elapsed -= passed;
        times.delay = 0;
        // Ended before its last call, which therefore already finds the key free. A repeat of 2
        // makes three calls; a negative one never counts down.
        if (times.repeat == 0) entry.owner = nullptr;
        if (times.repeat > 0) --times.repeat;
        entry.call(times.interval > 0 ? times.interval : seconds);
        // Without an interval `due` is 0 from here on, and the loop would not end for a call that
        // repeats.
        if (times.interval <= 0) return;
    }
}

void Scheduler::update(float seconds)
{
    seconds *= m_timeScale;
    // Updates added to a list during its walk wait for the next frame, but one added under a
    // priority still to come runs in this one. The copied pointer keeps the entry alive if its
    // list reallocates.
    for (auto& [priority, entries] : m_updates) // map iterators stay valid while calls schedule others
        for (size_t i = 0, count = entries.size(); i < count; ++i)
            if (const auto entry = entries[i]; !sleeps(*entry)) entry->call(seconds);
    // Entries are erased only further down, so the first `m_waiting` places still hold the calls
    // that `beginFrame` counted.
    for (size_t i = 0; i < m_waiting; ++i)
        if (const auto entry = m_calls[i]; !sleeps(*entry)) fire(*entry, seconds);

    std::vector<std::shared_ptr<Entry>> ended; // a node that only a call held ends its own calls as it goes
    const auto gone = [&](const auto& entry) {
        if (!entry->owner) ended.push_back(entry);
        return !entry->owner;
    };
    for (auto& [priority, entries] : m_updates)
        std::erase_if(entries, gone);
    std::erase_if(m_calls, gone);
    m_waiting = 0;
}
