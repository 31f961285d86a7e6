#pragma once
#include "Base/SSTimer.h"
#include "Logic/GameReloadManager.h"

#include <vector>

// Tells of items that nothing else tells of. Most come with a window or a flight that shows them, a moment before or
// after: so a tip waits that long, and until a fight or a tutorial is over.
class GainTips final : public Single<GainTips>, IGameReloaded {
public:
    GainTips() { GameReloadManager::singleton().Register(this); }
    void came(int item, int64_t count) { add(item, count); }      // into the bag
    void areShown(int item, int64_t count) { add(item, -count); } // by something else, or soon

private:
    void OnGameReloaded() override { m_untold.clear(); } // somebody else may play now
    void add(int item, int64_t count);
    void wait();
    void tell();
    struct Untold {
        int item = 0;
        int64_t count = 0; // below 0: shown before they came
    };
    std::vector<Untold> m_untold;
    DelayCallerPtr m_clock;
};
