#include "Logic/Battle/BattleObjectManager.h"

#include <limits>

IBattleAttackableAgent& BattleObjectManager::add(std::unique_ptr<IBattleAttackableAgent> agent)
{
    auto& place = m_agents[agent->getObjectId()];
    place = std::move(agent);
    return *place;
}

void BattleObjectManager::startAI()
{
    for (const auto& [id, agent] : m_agents)
        agent->startAI();
}

void BattleObjectManager::update(float seconds)
{
    for (const auto& [id, agent] : m_agents)
        if (agent->isActive()) agent->step(seconds);
}

IBattleAttackableAgent* BattleObjectManager::getBattleAttackableAgent(int objectId) const
{
    const auto found = m_agents.find(objectId);
    return found == m_agents.end() ? nullptr : found->second.get();
}

IBattleAttackableAgent* BattleObjectManager::fineNearestEnemyObjectByRange(
    const IBattleAttackableAgent& of, float range) const
{
    IBattleAttackableAgent* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const auto& [id, agent] : m_agents) {
        if (agent->isAttacker() == of.isAttacker() || !agent->isReady() || !agent->isAlive()) continue;
        const auto area = agent->getAgentArea();
        if (!area.isIntersectCircle(of.getAgentPosition(), range)) continue;
        const float distance = agent->getAgentPosition().distance(of.getAgentPosition()) - area.getRadius();
        if (distance >= least) continue;
        least = distance;
        nearest = agent.get();
    }
    return nearest;
}

int BattleObjectManager::getSoldiers(EBattlePlayerType side) const
{
    int soldiers = 0;
    for (const auto& [id, agent] : m_agents)
        if (agent->getFightData().side == side) soldiers += agent->getFightData().amount;
    return soldiers;
}
