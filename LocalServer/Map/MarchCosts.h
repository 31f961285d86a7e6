#pragma once
#include "LocalServer/Map/Travels.h"

struct CMSG_START_BUILDUP;

// What the player's marches and rallies cost him or his league, until they are home again. Who has not fought gets it back.
class MarchCosts final {
public:
    explicit MarchCosts(LocalServer& server);

    void pay(const March& march, int fights);
    void payForRally(int64_t id, const CMSG_START_BUILDUP& request);
    void payBack(const March& march);
    void payFightsBack(const March& march, int fights); // that there were not
    void forget(int64_t march) { m_rallies.erase(march); }
    void regainAttacks(); // on holy places: also those that came while he was away

private:
    static constexpr int kPaidIn = 1; // gold, if who calls a rally pays for it
    struct Price {                    // of a rally
        int64_t gold = 0;
        uint64_t leagueMoney = 0, league = 0;
    };
    void payAttack(int64_t count); // below 0: it is given back
    void tellAttacks() const;

    LocalServer& m_server;
    Travels& m_own;
    std::map<int64_t, Price>& m_rallies;
};
