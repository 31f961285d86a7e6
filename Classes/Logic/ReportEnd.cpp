/*
 * Calls a report once a time has run out, and repeats it until the handle is dropped. reportEnd()
 * does the timing; ReportedEnd::await() turns an end by the server's clock into seconds left and
 * keeps the handle.
 */
#include "Logic/ReportEnd.h"

#include "Base/Plausible.h"
#include "Logic/Activity/EventTimes.h"

#include <algorithm>
#include <utility>

DelayCallerPtr reportEnd(int64_t seconds, std::function<void()> report)
{
    const DelayCallerPtr end = DelayCaller::create({});
    const auto pauseMs = std::make_shared<int64_t>(1000);
    // The timer owns this callback, so it holds the timer weakly: a shared pointer would keep both
    // alive for good. The pauses between reports are 1, 2, 4 and 8 seconds, then 15 each.
    end->changeFunc([self = std::weak_ptr(end), pauseMs, report = std::move(report)] {
        constexpr int64_t kLongestPauseMs = 15'000;
        if (const auto again = self.lock()) again->start(*pauseMs);
        *pauseMs = std::min(*pauseMs * 2, kLongestPauseMs);
        report();
    });
    end->start(plausible(seconds) * 1000);
    return end;
}

void ReportedEnd::await(int64_t endSec, std::function<void()> report)
{
    // The same end told again leaves the running timer and its grown pause alone.
    if (std::exchange(m_endSec, endSec) == endSec) return;
    m_report = nullptr;
    if (endSec <= 0) return;
    // Without a server time the seconds left can't be computed. The later call sets m_endSec to 0
    // first, or await() would take the end for known and return.
    if (const int64_t now = SSTimer::getServerTime())
        m_report = reportEnd(endSec - now, std::move(report));
    else // the end is told before the time
        m_report = awaitNextPhase(
            {}, [this, report = std::move(report)] { await(std::exchange(m_endSec, 0), report); });
}
