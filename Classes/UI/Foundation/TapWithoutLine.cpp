#include "UI/Foundation/TapWithoutLine.h"

#include "Engine/App/View.h"
#include "Engine/Widgets/TextField.h"
#include "Net/SentRequests.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/SlowAnswer.h"
#include "UI/Foundation/TappedSpot.h"
#include "UI/Foundation/UIManager.h"

static constexpr Vec2 kBack{-1000, -1000}; // no finger reaches it

static std::string wordsSeen() // in the city and on the map they change by themselves
{
    const auto screens = UIManager::singleton().getOpenScreens();
    const auto window = std::ranges::find_if(screens.rbegin(), screens.rend(), [](const auto* screen) {
        return screen->isOpen() && screen->isAutoClosable();
    });
    return window == screens.rend() ? "" : wordsIn(**window);
}

void TapWithoutLine::begin()
{
    constexpr int kFirst = -10002;
    if (!std::exchange(m_hasLine, false)) m_taps.clear(); // another player's
    m_sight = getForemost();
    m_next = {};
    if (m_fingers) return;
    // Of two quick taps the first may have closed or opened something, just before the loss was known.
    if (const auto press = View::singleton().takePress(); press && !TappedSpot::singleton().isPressSecond())
        keep(*press);
    m_fingers = make<TouchListener>();
    m_fingers->swallow = true;
    m_fingers->began = [this](Touch&) { return !m_isTapping && (m_isDown = true); };
    m_fingers->ended = [this](Touch& touch) {
        m_isDown = false;
        const bool isTap = touch.getLocation().distance(touch.getStart()) < TappedSpot::kSameSpot;
        if (isTap && !TappedSpot::singleton().isSecondOfTwo(touch.getStart())) keep(touch.getLocation());
        goOn();
    };
    m_fingers->cancelled = [this](Touch&) {
        m_isDown = false;
        goOn();
    };
    EventDispatcher::singleton().add(m_fingers, kFirst);
}

void TapWithoutLine::end()
{
    m_hasLine = true;
    if (m_fingers) goOn();
}

bool TapWithoutLine::keepBack()
{
    if (!m_fingers || m_isTapping) return false;
    keep(kBack);
    return true;
}

void TapWithoutLine::keep(Vec2 tap)
{
    // Played later, it would answer a question that he had not read, or close what he has just got.
    if (tap != kBack && TappedSpot::singleton().isUnread()) return;
    const bool isImpatient = !m_taps.empty() && m_taps.back().at.distance(tap) < TappedSpot::kSameSpot;
    if (isImpatient) m_taps.pop_back();
    m_taps.push_back(
        {tap, SSTimer::getTimeCountMS(), m_hasLine ? getForemost() : m_sight, TextField::countTyped(),
         wordsSeen()});
}

void TapWithoutLine::goOn()
{
    // Else it is taken for the second one of two, or for one that he does unseen.
    constexpr int kPauseMs = 350;
    if (!m_hasLine || m_isDown || m_next) return;
    if (m_taps.empty()) {
        m_hasAsked = false;
        return EventDispatcher::singleton().remove(std::exchange(m_fingers, {}).get());
    }
    m_next = DelayCaller::create([this] { tapAgain(); });
    m_next->start(kPauseMs);
}

void TapWithoutLine::tapAgain()
{
    constexpr int kFinger = 100;
    constexpr int64_t kPatienceMs = 5000; // a slow phone's login takes three; then he has given it up
    m_next = {};
    if (!m_taps.empty()) {
        const Tap tap = m_taps.front();
        m_taps.pop_front();
        const bool counts = SSTimer::getTimeCountMS() - tap.sinceMs < kPatienceMs &&
            getForemost() == tap.sight && TextField::countTyped() == tap.typed &&
            (!m_hasAsked || tap.at == kBack || wordsSeen() == tap.words);
        const unsigned asked = SentRequests::singleton().byTaps;
        m_isTapping = true;
        if (counts && tap.at == kBack) {
            EventDispatcher::singleton().keyReleased(kBackKey);
        } else if (counts) {
            const Vec2 at = View::singleton().toFrame(tap.at);
            View::singleton().touchBegan(kFinger, at);
            View::singleton().touchEnded(kFinger, at);
            // Who went back at once leaves what this has opened.
            if (!m_taps.empty() && m_taps.front().at == kBack)
                m_taps.front().sight = std::max(tap.sight, getForemost());
        }
        m_isTapping = false;
        // An answer may bring another offer; what he chooses himself changes the words, too.
        m_hasAsked |= SentRequests::singleton().byTaps != asked;
    }
    goOn();
}
