#pragma once
#include "Base/NumberValue.h"

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

// What a march is for, as far as its army depends on it.
struct ExpeditionGoal {
    int marchType = -1; // as in EMarchType; -2: a battle that is no march
    float distance = 0; // tiles
    int resourceType = 0;
    int vigourTimes = 0;        // how often the march costs vigour
    int heroLimit = -1;         // above 5 or below 0: 5
    int64_t resourceAmount = 0; // what is left to gather there
    // Gets the heroes in their order, and the soldiers of each.
    std::function<void(const std::vector<int>& heroes, const std::map<int, int64_t>& soldiers, int)>
        sendCallback = {};
};

// The army that some heroes lead: the soldiers that the player has are shared out among them by themselves.
class ExpeditionArmy {
public:
    using Heroes = std::vector<int>;
    using Counts = std::map<int, int64_t>; // by hero, or by soldier id
    static constexpr int kMostHeroes = 5;
    static constexpr int kWorkers = 17; // a type of fields: it gives hands, no load

    // Of a gathering march only as many go as the field needs, unless `all` do.
    ExpeditionArmy(const ExpeditionGoal& goal, const Heroes& heroes, bool all = false);
    const Counts& soldiers() const { return m_soldiers; }   // by hero
    const Counts& capacity() const { return m_capacities; } // by hero
    int64_t total() const { return sum(m_soldiers); }
    int64_t totalCapacity() const { return sum(m_capacities); }
    int64_t power() const { return getTroopPower(m_soldiers); }
    int64_t load() const { return getArmyLoad(getSelectedSoldiers(m_soldiers), isCollectType(m_goal)); }
    int64_t fullLoad() const { return getArmyLoad(getSelectedSoldiers(m_capacities), isCollectType(m_goal)); }
    int64_t seconds() const;                                // on the way; without soldiers 0
    int64_t getBuyArmyGoldCost() const;                     // to fill all heroes up, unless some stay at home
    std::vector<NumberValue64> getBuyArmyResources() const; // that it takes besides

    static bool isCollectType(const ExpeditionGoal& goal);
    static int64_t getMoveGrid(int64_t soldiers); // tiles that they drive a camel
    static int getHeroLimit(const ExpeditionGoal& goal);
    static Counts getSelectedSoldiers(const Counts& byHero); // by soldier id
    static int64_t getTroopPower(const Counts& byHero);      // as others see it: without souls
    static int64_t getArmyLoad(const Counts& soldiers, bool gathering);
    static float getSoldierSpeed(const Counts& soldiers); // of the slowest
    static int64_t getResourceWeight(int resourceType);   // at least 1
    static int64_t sum(const Counts& counts);
    // Each gets his share of what there is, at least one while there are any.
    static Counts share(int64_t owned, const Counts& capacities);

private:
    void trim(); // to what the field needs
    struct Training {
        int64_t seconds = 0;
        std::map<int, int64_t> resources = {};
    };
    Training getMissingTraining() const;
    const ExpeditionGoal m_goal;
    Counts m_soldiers, m_capacities;
    bool m_isTrimmed = false;
};
