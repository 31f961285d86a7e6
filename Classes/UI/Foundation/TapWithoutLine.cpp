#include "UI/Foundation/TapWithoutLine.h"

#include "Base/SSTimer.h"
#include "Engine/App/View.h"
#include "UI/Foundation/Layouts/LayoutParts.h"

static constexpr float kSameSpot = 40;

void TapWithoutLine::begin()
{
    constexpr int kFirst = -10002;
    if (m_fingers) return;
    m_taps.clear();
    m_sight = getForemost();
    if (const auto press = View::singleton().takePress()) keep(*press);
    m_fingers = make<TouchListener>();
    m_fingers->began = [](Touch&) { return true; };
    m_fingers->ended = [this](Touch& touch) {
        if (touch.getLocation().distance(touch.getStart()) < kSameSpot) keep(touch.getLocation());
    };
    EventDispatcher::singleton().add(m_fingers, kFirst);
}

void TapWithoutLine::end()
{
    if (!m_fingers) return;
    EventDispatcher::singleton().remove(std::exchange(m_fingers, {}).get());
    tapSoon();
}

void TapWithoutLine::keep(Vec2 tap)
{
    const bool isImpatient = !m_taps.empty() && m_taps.back().at.distance(tap) < kSameSpot;
    if (isImpatient) m_taps.pop_back();
    m_taps.push_back({tap, SSTimer::getTimeCountMS()});
}

void TapWithoutLine::tapSoon()
{
    constexpr int kPauseMs = 300; // else it is taken for the second one of two
    if (!m_taps.empty()) DelayCaller::callOnce([this] { tapAgain(); }, kPauseMs);
}

void TapWithoutLine::tapAgain()
{
    constexpr int kFinger = 100;
    constexpr int64_t kPatienceMs = 2000; // then he has seen the spinner, and does something else
    if (m_taps.empty() || m_fingers || getForemost() != m_sight) return;
    const Tap tap = m_taps.front();
    m_taps.pop_front();
    if (SSTimer::getTimeCountMS() - tap.sinceMs > kPatienceMs) return tapSoon();
    const Vec2 at = View::singleton().toFrame(tap.at);
    View::singleton().touchBegan(kFinger, at);
    View::singleton().touchEnded(kFinger, at);
    tapSoon();
}
