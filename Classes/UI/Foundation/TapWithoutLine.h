#pragma once
#include "Engine/Core/Single.h"
#include "Engine/Events/EventDispatcher.h"

#include <optional>

// While a lost line is made anew nothing can be touched, and mostly it is back before anybody sees a spinner. Who taps in
// that moment would have to guess that he must tap again: his tap counts as soon as all is known, if he sees the same.
class TapWithoutLine final : public Single<TapWithoutLine> {
public:
    void begin();
    void end();

private:
    void keep(Vec2 tap);
    void tapAgain();
    Ref<TouchListener> m_fingers; // while there is no line
    std::optional<Vec2> m_tap;
    int64_t m_tapMs = 0;
    int m_sight = 0;
};
