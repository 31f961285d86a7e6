#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <vector>

class CMsg;

// What the player asks the server for by tapping. The server answers in order: an echo that is asked for behind each such
// tap tells that all of it is answered, and what comes before the echo is the answer. Until then the same button asks the
// same no second time, and nobody asks twice for what costs something. What he taps for without a line goes out when it is
// back. What had gone out when it broke never goes out again: the server may have done it.
class Taps final : public Single<Taps> {
public:
    std::function<int64_t()> sight = [] { return int64_t(); }; // what he looks at; the screens answer
    // The work of a tap: whether it has asked for something.
    bool during(const std::function<void()>& work, const void* button = nullptr);
    void aside(const std::function<void()>& work); // whoever asks there does so again after each new login
    int64_t last() const;                          // the one that runs, or the last that asked
    bool isAwaited(int64_t tap) const { return tap > m_answeredMs; }
    bool isAnyAwaited() const { return !m_asked.empty(); }
    bool isAsked(unsigned request) const; // and not answered yet

    // For an answer. He still looks at what he saw when he asked for it, or has touched nothing since.
    bool isThere() const;
    bool isUntouched() const; // he has touched nothing since he asked for it
    bool hasGoneOn() const;   // a window would open over what he does by now
    void touched();           // a finger came down

    // For `MessageSubject` and the login.
    bool keeps(const unsigned char* frame, int length); // it doesn't go out, or not now
    void answered(const CMsg& message);
    void lineBroke();
    bool lineIsBack(); // whether something went with it: nobody knows if the server has heard that
    bool isLineAway() const { return m_isLineAway; }
    void forget();
    static unsigned timesHeard() { return s_heard; } // how often the server has said anything

private:
    struct Tap {
        int64_t atMs = 0; // the time that its echo bears
        const void* button = nullptr;
        std::vector<std::string> wishes = {}; // frames, the same however they are sealed
        int64_t sight = 0;
        bool isTouched = false; // since
    };
    struct Kept {
        std::string wish;
        bool isSealed = false; // when it goes out
    };
    int64_t nextMs() const;
    std::deque<Tap> m_asked; // without their echo
    Tap m_last;
    Tap* m_running = nullptr;
    int64_t m_answeredMs = 0, m_touchedMs = -60'000;
    bool m_isAside = false, m_isLineAway = false;
    std::vector<Kept> m_kept;        // while it is away
    std::vector<std::string> m_lost; // wishes that went with it
    static inline unsigned s_heard = 0;
};
