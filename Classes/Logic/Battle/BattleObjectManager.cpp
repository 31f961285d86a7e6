/*
 * Owns the units of a battle, steps them and answers who is near whom. The queries go through all
 * units in the order of their ids and differ in whom they leave out, so a new kind of state has to
 * be considered in each. Pointers they return stay owned here.
 */
#include "Logic/Battle/BattleObjectManager.h"

#include <limits>
#include <utility>

IBattleAttackableAgent& BattleObjectManager::add(std::unique_ptr<IBattleAttackableAgent> agent)
{
    auto& place = m_agents[agent->getObjectId()];
    // A map doesn't move its entries when it grows, so a unit may be added while update goes
    // through them.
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
    for (const auto& [id, agent] :
         m_agents) // those that come meanwhile have higher ids, or their first step later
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
        if (agent->isAttacker() == of.isAttacker() || agent->isHidden() || !agent->isReady() ||
            !agent->isAlive())
            continue;
        const auto area = agent->getAgentArea();
        if (!area.isIntersectCircle(of.getAgentPosition(), range)) continue;
        // Measured to the rim of the other's area, so a large unit counts as nearer than a small
        // one at the same place; inside the area it is negative.
        const float distance = agent->getAgentPosition().distance(of.getAgentPosition()) - area.getRadius();
        if (distance >= least) continue;
        least = distance;
        nearest = agent.get();
    }
    return nearest;
}

std::vector<IBattleAttackableAgent*> BattleObjectManager::getObjectsByRange(
    Vec2 centre, float range, EBattlePlayerType side) const
{
    std::vector<IBattleAttackableAgent*> found;
    // Unlike the search for the nearest, this asks for validity and a given side, and returns
    // units in the order of their ids.
    for (const auto& [id, agent] : m_agents)
        if (agent->isValid() && !agent->isHidden() && agent->getFightData().side == side &&
            agent->getAgentArea().isIntersectCircle(centre, range))
            found.push_back(agent.get());
    return found;
}

void BattleObjectManager::setEnableAutoBattle(bool enable)
{
    // Setting the same state twice must change nothing, or the bonus would add up.
    if (std::exchange(m_autoBattle, enable) == enable) return;
    for (const auto& [id, agent] : m_agents) {
        const auto& data = agent->getFightData();
        // Switching off adds the opposite amount, which cancels the earlier bonus instead of
        // removing it.
        if (data.kind == eBFD_Troop && data.owner == eBO_Player && agent->isActive())
            agent->addSkillBonus({.what = eBA_GuardRange, .value = enable ? kAutoRange : -kAutoRange});
    }
}

int64_t BattleObjectManager::getSoldiers(EBattlePlayerType side) const
{
    int64_t soldiers = 0;
    // Only the side matters here: hidden units and those not ready are counted too.
    for (const auto& [id, agent] : m_agents)
        if (agent->getFightData().side == side) soldiers += agent->getFightData().amount;
    return soldiers;
}
