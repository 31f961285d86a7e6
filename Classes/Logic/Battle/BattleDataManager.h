#pragma once
#include "Logic/Battle/IBattleAttackableAgent.h"

#include <map>

// What the sides of a battle come to, and what the boss drops as it is hurt.
class BattleDataManager {
public:
    explicit BattleDataManager(Battle& battle) : m_battle(battle) {}
    struct Total {
        int64_t maximum = 0, amount = 0;
        int64_t lost() const { return maximum - amount; }
    };
    Total getTroops(EBattlePlayerType side) const; // and the boss: what the sides' bars show
    Total getOwnTroops() const;                    // the player's heroes
    float getAttackerTroopsLeftHpPercent() const { return getPercent(eBPT_Attacker); }
    float getDefenderTroopsLeftHpPercent() const { return getPercent(eBPT_Defender); }
    IBattleAttackableAgent* getBoss() const; // null: none fights

    struct Drop { // falls when the attackers have done so much hurt
        int64_t hurt = 0;
        int effect = 0;
    };
    void setDrops(std::vector<Drop> drops); // in any order
    const std::vector<int>& getDropped() const { return m_dropped; }
    void update();

    void addHurt(int64_t soldiers) { m_hurt += soldiers; }
    void updateBattleMiceFightData(EBattlePlayerType side, int64_t soldiers); // what strategies did
    int64_t getHurt() const { return m_hurt; }                                // by the attackers
    int64_t getStrategyHurt(EBattlePlayerType side) const { return m_strategyHurt[side]; }
    int genCustomObjMapId(bool troop); // for who comes during the battle

private:
    float getPercent(EBattlePlayerType side) const;
    Battle& m_battle;
    std::vector<Drop> m_drops; // to come, the next one first
    std::vector<int> m_dropped;
    int64_t m_hurt = 0, m_strategyHurt[2] = {};
    int m_nextTroop = 10'001, m_nextBuilding = 101;
};
