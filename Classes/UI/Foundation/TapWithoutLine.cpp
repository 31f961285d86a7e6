#include "UI/Foundation/TapWithoutLine.h"

#include "Base/SSTimer.h"
#include "Engine/App/View.h"
#include "UI/Foundation/Layouts/LayoutParts.h"

void TapWithoutLine::begin()
{
    constexpr int kFirst = -10002;
    constexpr float kTap = 40; // else he drags
    if (m_fingers) return;
    m_tap.reset();
    m_sight = getForemost();
    if (const auto press = View::singleton().takePress()) keep(*press);
    m_fingers = make<TouchListener>();
    m_fingers->began = [](Touch&) { return true; };
    m_fingers->ended = [this](Touch& touch) {
        if (touch.getLocation().distance(touch.getStart()) < kTap) keep(touch.getLocation());
    };
    EventDispatcher::singleton().add(m_fingers, kFirst);
}

void TapWithoutLine::end()
{
    constexpr int kPauseMs = 300; // else it is taken for the second one of two
    if (!m_fingers) return;
    EventDispatcher::singleton().remove(std::exchange(m_fingers, {}).get());
    if (m_tap) DelayCaller::callOnce([this] { tapAgain(); }, kPauseMs);
}

void TapWithoutLine::keep(Vec2 tap)
{
    m_tap = tap;
    m_tapMs = SSTimer::getTimeCountMS();
}

void TapWithoutLine::tapAgain()
{
    constexpr int kFinger = 100;
    constexpr int64_t kPatienceMs = 2000; // then he has seen the spinner, and does something else
    const auto tap = std::exchange(m_tap, {});
    const bool isSame = !m_fingers && getForemost() == m_sight;
    if (!tap || !isSame || SSTimer::getTimeCountMS() - m_tapMs > kPatienceMs) return;
    const Vec2 at = View::singleton().toFrame(*tap);
    View::singleton().touchBegan(kFinger, at);
    View::singleton().touchEnded(kFinger, at);
}
