#pragma once
#include "Base/Plausible.h"
#include "Base/SSTimer.h"

#include <algorithm>
#include <utility>

// Tells the server that a time has ended, so that it gives what that brings. Again until the handle is dropped: the server's
// clock may still be a moment behind, or the report gets lost.
inline DelayCallerPtr reportEnd(int64_t seconds, std::function<void()> report)
{
    const DelayCallerPtr end = DelayCaller::create({});
    const auto pauseMs = std::make_shared<int64_t>(1000);
    end->changeFunc([self = std::weak_ptr(end), pauseMs, report = std::move(report)] {
        constexpr int64_t kLongestPauseMs = 15'000;
        if (const auto again = self.lock()) again->start(*pauseMs);
        *pauseMs = std::min(*pauseMs * 2, kLongestPauseMs);
        report();
    });
    end->start(plausible(seconds) * 1000);
    return end;
}

// The same for a time that the server tells, by its clock: until it tells another one, whatever else its answers say.
class ReportedEnd {
public:
    void await(int64_t endSec, std::function<void()> report) // 0: there is none
    {
        if (std::exchange(m_endSec, endSec) == endSec) return;
        m_report = endSec > 0 ? reportEnd(endSec - SSTimer::getServerTime(), std::move(report)) : nullptr;
    }

private:
    int64_t m_endSec = 0;
    DelayCallerPtr m_report;
};
