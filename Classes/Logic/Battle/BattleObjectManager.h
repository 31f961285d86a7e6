#pragma once
#include "Logic/Battle/IBattleAttackableAgent.h"

#include <map>
#include <memory>

// All units of a battle, by object id, which is also the order in which they act. They stay until the battle ends.
class BattleObjectManager {
public:
    IBattleAttackableAgent& add(std::unique_ptr<IBattleAttackableAgent> agent); // its object id is new
    void startAI();
    void update(float seconds);

    const auto& getAgents() const { return m_agents; }
    IBattleAttackableAgent* getBattleAttackableAgent(int objectId) const;
    // The nearest that reaches into a circle around the agent; of equals the first.
    IBattleAttackableAgent* fineNearestEnemyObjectByRange(
        const IBattleAttackableAgent& of, float range) const;
    std::vector<IBattleAttackableAgent*> getObjectsByRange(
        Vec2 centre, float range, EBattlePlayerType side) const; // who can be hurt there
    int64_t getSoldiers(EBattlePlayerType side) const;
    // The player's troops look for enemies by themselves, ten times as far.
    void setEnableAutoBattle(bool enable);
    bool isAutoBattleEnabled() const { return m_autoBattle; }

private:
    static constexpr int kAutoRange = 90'000; // nine times the range more
    bool m_autoBattle = false;
    std::map<int, std::unique_ptr<IBattleAttackableAgent>> m_agents;
};
