#include "Logic/Activity/EventTimes.h"

#include <algorithm>

EventTimes::Round EventTimes::at(int64_t time) const
{
    constexpr int64_t kEver = int64_t(1) << 40; // in seconds: beyond it nothing is meant, and sums overflow
    for (const int64_t part : {begin, end, roundSec, pauseSec, beforeSec, afterSec})
        if (part < -kEver || part > kEver) return {};
    const int64_t length = roundSec ? roundSec : end - begin;
    if (!begin || length <= 0) return {};
    const int64_t cycle = length + std::max<int64_t>(0, pauseSec);
    const int64_t last = !roundSec ? 0 : end ? std::max<int64_t>(0, (end - 1 - begin) / cycle) : INT64_MAX;
    Round round;
    round.number = std::clamp<int64_t>((time - begin) / cycle, 0, last);
    for (;; ++round.number) { // the one whose time has come, or the one after it
        round.begin = begin + round.number * cycle;
        round.end = end ? std::min(round.begin + length, end) : round.begin + length;
        const int64_t next = round.number < last ? round.begin + cycle : INT64_MAX;
        const struct {
            EventPhase phase;
            int64_t until;
        } phases[] = {
            {EventPhase::Hidden, round.begin - beforeSec},
            {EventPhase::Announced, round.begin},
            {EventPhase::Running, round.end},
            {EventPhase::Over, std::min(round.end + afterSec, next)},
        };
        for (const auto& [phase, until] : phases)
            if (time < until) return round.phase = phase, round.changesAt = until, round;
        if (round.number == last) return round.phase = EventPhase::Hidden, round;
    }
}

EventTimes::Round EventTimes::now() const
{
    return at(SSTimer::getServerTime());
}

int64_t EventTimes::Round::secondsLeft() const
{
    return changesAt ? std::max<int64_t>(0, changesAt - SSTimer::getServerTime()) : 0;
}

static void awaitTime(DelayCaller& clock, int64_t time)
{
    constexpr int64_t kLongestSec = 86400; // that a timer should wait
    clock.start(std::clamp<int64_t>(time - SSTimer::getServerTime(), 1, kLongestSec) * 1000);
}

DelayCallerPtr awaitNextPhase(const std::vector<EventTimes::Round>& rounds, std::function<void()> changed)
{
    const int64_t now = SSTimer::getServerTime();
    int64_t next = now ? 0 : 1; // the server's time comes after the first events
    for (const auto& round : rounds)
        if (round.changesAt && (!next || round.changesAt < next)) next = round.changesAt;
    if (!next) return {};
    const auto clock = DelayCaller::create({});
    clock->changeFunc([&clock = *clock, next, changed = std::move(changed)] {
        SSTimer::getServerTime() < next ? awaitTime(clock, next) : changed();
    });
    awaitTime(*clock, next);
    return clock;
}
