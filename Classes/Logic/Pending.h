#pragma once
#include "Base/SSTimer.h"

// A request that must not be sent twice while its answer is awaited. An answer that never comes is not waited for for
// ever: after a while the player may ask again.
class Pending {
public:
    bool begin() // false: it is under way
    {
        constexpr int64_t kPatienceMs = 8000;
        if (isRunning()) return false;
        m_untilMs = SSTimer::getTimeCountMS() + kPatienceMs;
        return true;
    }
    void end() { m_untilMs = 0; }
    bool isRunning() const { return SSTimer::getTimeCountMS() < m_untilMs; }

private:
    int64_t m_untilMs = 0;
};
