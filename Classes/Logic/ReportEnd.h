#pragma once
#include "Base/Plausible.h"
#include "Base/SSTimer.h"

// Tells the server that a work has ended, and again until the handle is dropped: the server's clock may still be a moment
// behind, or the report gets lost.
inline DelayCallerPtr reportEnd(int64_t seconds, std::function<void()> report)
{
    constexpr int64_t kAgainMs = 15'000;
    const DelayCallerPtr end = DelayCaller::create({});
    end->changeFunc([self = std::weak_ptr(end), report = std::move(report)] {
        if (const auto again = self.lock()) again->start(kAgainMs);
        report();
    });
    end->start(plausible(seconds) * 1000);
    return end;
}
