#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <deque>
#include <vector>

// Whoever taps has aimed a moment before. By the time that his finger comes down an answer, a window that closed or his
// last tap may have brought something else there, which he has not seen: such a tap presses nothing, though it may drag.
// Who taps again and again aims only once. So no screen need guard its buttons.
class Sight final : public Single<Sight> {
public:
    void look();           // at each frame that is drawn
    bool isAimed(Vec2 at); // of each finger that comes down
    // What costs real money or decides a story waits for who stops to read: it has been there for a moment, and didn't come
    // while he tapped on.
    bool isRead() const { return m_isRead; }

    // The second of two quick taps: it doesn't close what the first has opened.
    bool isDouble() const { return m_isDouble; }

    struct Thing {
        Rect place;
        size_t what = 0, cell = 0, words = 0; // what it says; its cell, in a list; its screen
        unsigned screen = 0;                  // another number each time that it opens
    };

private:
    int64_t whenAimed() const; // whoever taps now
    Thing whatWas(Vec2 at, int64_t whenMs) const;
    struct Look {
        int64_t sinceMs;
        std::vector<Thing> things; // in drawing order
    };
    std::deque<Look> m_looks;
    int64_t m_aimedMs = 0, m_tappedMs = -10'000;
    Vec2 m_spot;
    Thing m_first; // of those that he has tapped there in a row
    bool m_isRead = true, m_isDouble = false;
};
