#pragma once
#include "Base/SSTimer.h"

// A request that must not be sent twice while its answer is awaited. An answer that never comes is not waited for for
// ever: after a while the player may ask again.
class Pending {
public:
    Pending() = default;
    explicit Pending(std::function<void()> gaveUp) : m_gaveUp(std::move(gaveUp)) {} // no answer came

    bool begin() // false: it is under way
    {
        if (isRunning()) return false;
        m_untilMs = SSTimer::getAwakeMS() + SSTimer::kPatienceMs;
        m_game = s_game;
        if (!m_gaveUp) return true;
        m_end = DelayCaller::create(m_gaveUp);
        m_end->await();
        return true;
    }
    void end()
    {
        m_untilMs = 0;
        m_end = nullptr;
    }
    bool isRunning() const { return m_game == s_game && SSTimer::getAwakeMS() < m_untilMs; }
    static void endAll() { ++s_game; } // the game starts over: no answer of the former one comes any more

private:
    inline static int s_game = 0;
    int m_game = 0;
    int64_t m_untilMs = 0;
    std::function<void()> m_gaveUp;
    DelayCallerPtr m_end;
};
