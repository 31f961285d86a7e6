#include "Net/SentOnce.h"

#include "Base/SSTimer.h"
#include "Net/SentRequests.h"
#include "Protocol/Codec.h"

#include <algorithm>
#include <utility>

bool SentOnce::during(const std::function<void()>& tap) const
{
    // Whatever comes meanwhile: where answers are fast, a finger that taps twice by habit would buy twice.
    constexpr int64_t kTrembleMs = 200;
    const auto last = m_last; // the tap may end the button
    const int64_t passedMs = SSTimer::getAwakeMS() - last->sentMs;
    const bool isAwaited = passedMs >= 0 && // else it was in a former game
        passedMs < (last->answers == s_answers ? SSTimer::kPatienceMs : kTrembleMs);
    Running running{isAwaited ? last->frames : std::vector<std::string>()};
    Running* outer = std::exchange(s_running, &running);
    tap();
    s_running = outer;
    if (outer) outer->hasSent |= running.hasSent;
    if (running.hasSent) *last = {running.frames, SSTimer::getAwakeMS(), s_answers}, s_latest = last;
    return running.hasSent;
}

bool SentOnce::isRepeated(const unsigned char* frame, int length)
{
    if (!s_running) return false;
    ++SentRequests::singleton().byTaps;
    SentRequests::singleton().byTapMs = SSTimer::getAwakeMS();
    s_running->frames.push_back(CMsgCodec::unsealed(frame, length));
    const bool isRepeated = std::ranges::count(s_running->before, s_running->frames.back());
    s_running->hasSent |= !isRepeated;
    return isRepeated;
}

std::vector<std::string> SentOnce::takeUnheard()
{
    const auto latest = std::exchange(s_latest, nullptr);
    const bool isUnheard = latest && latest->answers == s_answers &&
        SSTimer::getAwakeMS() - latest->sentMs < SSTimer::kPatienceMs;
    return isUnheard ? latest->frames : std::vector<std::string>();
}

void SentOnce::failed()
{
    if (s_running) s_running->frames.pop_back();
}
