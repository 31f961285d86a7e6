#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"

#include <cstdint>

// What the player does and tasks of events count, though the server tells nothing: features say it, events listen.
class EventDeeds final : public Single<EventDeeds> {
public:
    Signal<int, int, int64_t> done; // kind of task, what it was about, how much
};

inline void tellDeed(int kind, int what, int64_t amount)
{
    EventDeeds::singleton().done(kind, what, amount);
}
