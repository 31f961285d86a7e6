#pragma once
#include "Base/SSTimer.h"

#include <vector>

enum class EventPhase { Hidden, Announced, Running, Over }; // over: still seen, to take what was earned

// When an event is seen and played. Its rounds follow each other with a pause between them.
struct EventTimes {
    int64_t begin = 0, end = 0;          // of the first round; of the whole event, 0: it never ends
    int64_t roundSec = 0, pauseSec = 0;  // no length: one round, from begin to end
    int64_t beforeSec = 0, afterSec = 0; // a round is seen so long before and after it runs

    struct Round {
        EventPhase phase = EventPhase::Hidden;
        int64_t number = 0;         // from 0
        int64_t begin = 0, end = 0; // of the one that is seen, else of the next
        int64_t changesAt = 0;      // the phase; 0: never again
        bool isSeen() const { return phase != EventPhase::Hidden; }
        bool isRunning() const { return phase == EventPhase::Running; }
        int64_t secondsLeft() const; // of the phase
    };
    Round at(int64_t time) const;
    Round now() const; // by the server's clock
};

// One clock for many events: it calls when the next of these rounds changes its phase. Null: none does any more.
DelayCallerPtr awaitNextPhase(const std::vector<EventTimes::Round>& rounds, std::function<void()> changed);
