#include "Net/Taps.h"

#include "Base/SSTimer.h"
#include "Engine/App/MainThread.h"
#include "Net/MessageSubject.h"
#include "Net/Proven.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Codec.h"
#include "Protocol/Paid.h"

#include <algorithm>
#include <utility>

static void askForEcho(int64_t atMs)
{
    MessageSubject::singleton().send(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(atMs)});
}

int64_t Taps::nextMs() const
{
    return std::max(SSTimer::getTimeCountMS(), m_last.atMs) + 1; // other echoes bear the time
}

int64_t Taps::last() const
{
    return m_running ? nextMs() : m_last.atMs;
}

bool Taps::during(const std::function<void()>& work, const void* button)
{
    Tap tap{.button = button};
    Tap* outer = std::exchange(m_running, &tap);
    const size_t awaited = Proofs::singleton().count();
    work();
    m_running = outer;
    if (tap.wishes.empty()) { // asked for already: what comes of it is told once
        Proofs::singleton().keep(awaited);
        return false;
    }
    if (outer) { // a question that he has answered, within the tap
        std::ranges::move(tap.wishes, std::back_inserter(outer->wishes));
        return true;
    }
    tap.atMs = nextMs();
    tap.sight = sight();
    m_last = tap;
    m_asked.push_back(std::move(tap));
    if (!m_isLineAway) askForEcho(m_last.atMs);   // else behind what is kept
    MainThread::post([this, atMs = m_last.atMs] { // a menu has closed by then
        const auto asked = std::ranges::find(m_asked, atMs, &Tap::atMs);
        if (asked != m_asked.end()) asked->sight = sight();
        if (m_last.atMs == atMs) m_last.sight = sight();
    });
    return true;
}

void Taps::aside(const std::function<void()>& work)
{
    const bool wasAside = std::exchange(m_isAside, true);
    work();
    m_isAside = wasAside;
}

bool Taps::isAsked(unsigned request) const
{
    const auto isIt = [request](const std::string& wish) { return CMsg::idOf(wish.data()) == request; };
    return std::ranges::any_of(
        m_asked, [&](const Tap& tap) { return std::ranges::any_of(tap.wishes, isIt); });
}

void Taps::touched()
{
    m_touchedMs = SSTimer::getTimeCountMS();
    m_last.isTouched = true;
    for (Tap& tap : m_asked)
        tap.isTouched = true;
}

bool Taps::isUntouched() const
{
    return m_asked.empty() || !m_asked.front().isTouched;
}

bool Taps::isThere() const
{
    return isUntouched() || m_asked.front().sight == sight();
}

bool Taps::hasGoneOn() const
{
    if (isAnyAwaited()) return !isThere();
    const bool hasRested = SSTimer::getTimeCountMS() - m_touchedMs >= SSTimer::kPatienceMs;
    return m_last.isTouched && !hasRested; // it comes by itself
}

bool Taps::keeps(const unsigned char* frame, int length)
{
    if (m_isAside) return m_isLineAway;
    const bool isPaid = costsSomething(CMsg::idOf(frame), reinterpret_cast<const char*>(frame));
    if (!m_running) { // an order may come later than its tap, as when a wheel has turned
        if (isPaid) during([=] { MessageSubject::singleton().sendMsg(frame, length); });
        return isPaid;
    }
    std::string wish = CMsgCodec::unsealed(frame, length);
    const auto hasAsked = [&](const Tap& tap) {
        const bool isSameButton = tap.button && tap.button == m_running->button && tap.atMs == m_last.atMs;
        return (isPaid || isSameButton) && std::ranges::count(tap.wishes, wish);
    };
    const bool isLost = isPaid && std::ranges::count(m_lost, wish); // he may have it: he is told first
    if (isLost || std::ranges::any_of(m_asked, hasAsked)) return true;
    if (m_isLineAway) m_kept.push_back({wish, std::memcmp(wish.data(), frame, wish.size()) != 0});
    m_running->wishes.push_back(std::move(wish));
    return m_isLineAway;
}

void Taps::answered(const CMsg& message)
{
    ++s_heard;
    CMSG_KEEP_LIVE_TEST echo;
    // Before his data have come the line's own test may be answered, and what is kept hasn't gone out.
    if (m_isLineAway || message.id() != echo.id || !getData(echo, message.GetBuf())) return;
    const uint64_t latestMs = uint64_t(std::max(SSTimer::getTimeCountMS(), m_last.atMs));
    m_answeredMs = std::max(m_answeredMs, int64_t(std::min(echo.clientTimeMs, latestMs)));
    while (!m_asked.empty() && !isAwaited(m_asked.front().atMs))
        m_asked.pop_front();
}

void Taps::lineBroke()
{
    if (std::exchange(m_isLineAway, true)) return;
    for (Tap& tap : std::exchange(m_asked, {}))
        std::ranges::move(tap.wishes, std::back_inserter(m_lost));
    m_answeredMs = m_last.atMs;
    Proofs::singleton().lineBroke();
}

bool Taps::lineIsBack()
{
    m_isLineAway = false;
    aside([this] {
        for (Kept& kept : std::exchange(m_kept, {})) {
            auto* frame = reinterpret_cast<unsigned char*>(kept.wish.data());
            if (kept.isSealed)
                CMsgCodec::Encode(frame, CMsgCodec::getServerKey()); // a login brings a new one
            MessageSubject::singleton().sendMsg(frame, int(kept.wish.size()));
        }
    });
    askForEcho(nextMs()); // what was swallowed is answered, too
    return !std::exchange(m_lost, {}).empty();
}

void Taps::forget()
{
    m_asked.clear();
    m_kept.clear();
    m_lost.clear();
    m_isLineAway = false;
    m_answeredMs = SSTimer::getTimeCountMS();
}
