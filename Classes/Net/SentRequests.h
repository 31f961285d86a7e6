#pragma once
#include "Base/SSTimer.h"
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"

#include <string>

// Tells of each request that goes out: its id, and its frame.
struct SentRequests final : Single<SentRequests> {
    Signal<unsigned, const std::string&> sent;
    unsigned byTaps = 0;                     // so many, and what a second tap would have sent again
    int64_t byTapMs = -SSTimer::kPatienceMs; // the last one
    bool isAnswerDue() const { return SSTimer::getAwakeMS() - byTapMs < SSTimer::kPatienceMs; }
};
