#pragma once
#include "Base/SSTimer.h"
#include "Engine/Core/Single.h"
#include "Engine/Events/EventDispatcher.h"

#include <deque>

// While a lost line is made anew nothing can be touched, and mostly it is back before anybody sees a spinner. Who taps in
// that moment would have to guess that he must tap again: his tap counts as soon as all is known, if he sees the same.
// Those that follow meanwhile count after it: "Take" and then "Go" would else close the window with his reward.
class TapWithoutLine final : public Single<TapWithoutLine> {
public:
    void begin();
    void end();
    bool keepBack();                                   // the key; false: it counts now
    bool isWaiting() const { return bool(m_fingers); } // he has begun something that doesn't show yet

private:
    friend Single<TapWithoutLine>;
    TapWithoutLine() { SSTimer::singleton(); } // made first, so it ends last
    void keep(Vec2 tap);
    void goOn();
    void tapAgain();
    Ref<TouchListener> m_fingers; // until all his taps have counted
    bool m_hasLine = true, m_isDown = false, m_isTapping = false, m_hasAsked = false;
    struct Tap {
        Vec2 at;
        int64_t sinceMs;
        int sight;
        unsigned typed;    // who types on after "Send" would send half a line
        std::string words; // that he saw: the tap before may have brought another offer
    };
    std::deque<Tap> m_taps;
    DelayCallerPtr m_next;
    int m_sight = 0; // when the line was lost
};
