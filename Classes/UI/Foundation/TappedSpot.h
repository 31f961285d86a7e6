#pragma once
#include "Engine/Core/Single.h"
#include "Engine/Scene/Node.h"

#include <vector>

// Whoever taps the same spot again has not seen yet what became of the button there. When he has paid, it may use up
// another item by now, or cost gold where the first try was free; when its screen has closed, what lay below it is there.
// That tap is lost, on whatever screen. So is one that was on its way to what stood there before things changed by
// themselves.
class TappedSpot final : public Single<TappedSpot> {
public:
    static constexpr float kSameSpot = 40; // a finger hits it again that exactly
    void screenClosed(bool isLast);        // isLast: no other lay below it
    void screenChanged();                  // one has opened, or shows something else where he tapped
    void changed(const Node& thing);       // it has just come there, and not by his tap
    bool hasChanged(Vec2 at) const;        // just now, and he has not seen it yet
    bool isTappedUnseen(Vec2 at);      // of each tap as it begins; one that counts is the next one's first
    bool isSecondOfTwo(Vec2 at) const; // the one that counted there is just over
    bool isUnread() const;             // what he sees has come up just now, wherever he taps
    bool isPressSecond() const;        // the finger that came down last was such a one, or unseen

private:
    struct Change {
        int64_t sinceMs;
        Rect place;
    };
    static int64_t nowMs();
    Vec2 m_at{-1000, -1000}; // nowhere yet
    int64_t m_sinceMs = 0, m_closedMs = -1, m_otherMs = -1;
    bool m_wasLast = false, m_isSecond = false;
    std::vector<Change> m_changes;
};
