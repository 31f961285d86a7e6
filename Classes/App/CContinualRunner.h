#pragma once
#include "Base/VectorRegister.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

enum class eEventPriority { First, Normal };

// Called once a frame while it is registered.
class IContinualRunner {
public:
    virtual ~IContinualRunner(); // leaves the runner
    virtual void continualRun() = 0;
};

// Work that waits for the stage's next tick: the way out of a callback. What is posted during a pass runs in the next
// one. A reload keeps all of it.
class CContinualRunner final : public Single<CContinualRunner>, VectorRegister<IContinualRunner> {
public:
    using Function = std::function<void()>;
    void PostUserEvent(Function function, eEventPriority priority = eEventPriority::Normal);
    // One function waits for each host and priority; a later one replaces it.
    void PostHostEvent(const void* host, Function function, eEventPriority priority = eEventPriority::Normal);
    void RemoveHostEvent(const void* host); // the host may be destroyed then
    void DelayFrameCall(Function function, int32_t frames);
    void RegisterRunner(IContinualRunner* runner) { RegListener(runner); }
    void UnRegisterRunner(IContinualRunner* runner) { UnRegListener(runner); }
    void run(); // one pass, by the stage

private:
    struct Events {
        std::vector<Function> ofUsers;
        std::map<const void*, Function> ofHosts;
    };
    struct DelayedCall {
        int32_t frames;
        Function function;
    };
    Events m_events[2], m_running[2]; // by priority
    std::vector<DelayedCall> m_delayed;
};
