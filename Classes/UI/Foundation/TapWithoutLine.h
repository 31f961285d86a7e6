#pragma once
#include "Engine/Core/Single.h"
#include "Engine/Events/EventDispatcher.h"

#include <deque>

// While a lost line is made anew nothing can be touched, and mostly it is back before anybody sees a spinner. Who taps in
// that moment would have to guess that he must tap again: his tap counts as soon as all is known, if he sees the same.
class TapWithoutLine final : public Single<TapWithoutLine> {
public:
    void begin();
    void end();

private:
    void keep(Vec2 tap);
    void tapSoon();
    void tapAgain();
    Ref<TouchListener> m_fingers; // while there is no line
    struct Tap {
        Vec2 at;
        int64_t sinceMs;
    };
    std::deque<Tap> m_taps;
    int m_sight = 0;
};
