#pragma once
#include "Base/SSTimer.h"

#include <map>
#include <set>
#include <vector>

// Tells of items that nothing else tells of. Most come with a window or a flight that shows them, a moment before or
// after: so a tip waits that long. Who shows them later than that says `expectRewards`.
class GainTips final : public Single<GainTips> {
public:
    void came(const std::vector<int>& items); // into the bag
    void shown(int item);

private:
    void tell();
    std::set<int> m_untold;
    std::map<int, int64_t> m_shownMs;
    DelayCallerPtr m_clock;
};
