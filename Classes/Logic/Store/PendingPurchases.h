#pragma once
#include "Base/SSTimer.h"
#include "Engine/Core/Signal.h"

#include <map>
#include <string>

// Purchases whose goods have not come yet, by product. Each is written to disk before the store is asked, so a crash, a
// lost answer or another login cannot sell something twice that is sold once. It ends with the goods, with the store's
// no, or after a while.
class PendingPurchases {
public:
    Signal<> changed;
    void load(uint64_t account); // those of that account, unless they are here
    void begin(int productId, int64_t waitSec = 0); // 0: as long as a store may take
    bool isPaid(int productId); // so the goods get their time from now on; false: they were faster
    void end(int productId);
    bool has(int productId) const;

private:
    void save() const;
    void awaitEnd();
    uint64_t m_account = 0;
    std::string m_file;
    std::map<int, int64_t> m_until; // by the device's clock: the player may be logged out meanwhile
    DelayCallerPtr m_clock;
};
