#pragma once
#include "Engine/Core/Single.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class Node;

// Calls functions every frame or at intervals. Updates run first, lower priorities before higher ones, then keyed
// calls in the order in which they were scheduled. What belongs to a node runs only while the node is in the
// running scene; any other owner removes its calls before it is gone.
class Scheduler final : public Single<Scheduler> {
public:
    using Call = std::function<void(float seconds)>;
    static constexpr int kSystemPriority = -2147483647 - 1; // before everything of the game
    static constexpr int kForever = -1;
    struct Times {
        float interval = 0;    // 0: every frame
        int repeat = kForever; // 0: once
        float delay = 0;       // before the first call; without one a repeating call waits one interval
        bool paused = false;
    };

    void scheduleUpdate(const void* owner, int priority, Call call); // replaces the owner's former one
    void scheduleUpdate(Node& owner, int priority);                  // calls its `update`
    void unscheduleUpdate(const void* owner);

    // replaces a call of the same key
    void schedule(const void* owner, std::string key, Times times, Call call);
    void schedule(Node& owner, std::string key, Times times, Call call);
    void unschedule(const void* owner, const std::string& key);
    bool isScheduled(const void* owner, const std::string& key) const;
    void setPaused(const void* owner, const std::string& key, bool paused);
    void unscheduleAll(const void* owner);

    void beginFrame() { m_waiting = m_calls.size(); } // keyed calls that come later wait for the next frame
    void update(float seconds);
    float getTimeScale() const { return m_timeScale; }
    void setTimeScale(float scale) { m_timeScale = scale; }

private:
    struct Entry {
        const void* owner = nullptr; // null: unscheduled during a walk
        const Node* node = nullptr;  // the owner, when it is one
        std::string key;
        Call call;
        Times times;
        float elapsed = 0;
        bool started = false;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;
    static bool sleeps(const Entry& entry);
    void add(const Node* node, const void* owner, std::string&& key, Times times, Call&& call);
    static void fire(Entry& entry, float seconds);

    std::map<int, Entries> m_updates; // by priority
    Entries m_calls;
    size_t m_waiting = 0; // so many of the calls were there when the frame began
    float m_timeScale = 1;
};
