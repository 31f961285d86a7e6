#include "Logic/Battle/IBattleAttackableAgent.h"

#include "Logic/Battle/Battle.h"

#include <algorithm>

void IBattleHitAgent::setEnemyAgent(IBattleHitAgent* enemy)
{
    if (enemy == m_enemy) return;
    if (m_enemy) --m_enemy->m_attackers;
    m_enemy = enemy;
    if (m_enemy) ++m_enemy->m_attackers;
}

IBattleAttackableAgent::IBattleAttackableAgent(Battle& battle, const SBattleFightData& data)
    : m_battle(battle),
      m_data(data),
      m_hurt(*this)
{
}

void IBattleAttackableAgent::step(float seconds)
{
    preUpdate(seconds);
    doUpdate(seconds);
    if (isAlive() && !m_frozen) m_hurt.update(seconds);
    postUpdate();
}

int IBattleAttackableAgent::onBeenHitHurt(int soldiers, EBattleFightHurtType type)
{
    if (!isAlive()) return 0;
    soldiers = std::clamp(soldiers, m_data.amount - m_data.maximum, m_data.amount);
    m_data.amount -= soldiers;
    if (soldiers > 0) m_battle.hurt(*this, soldiers, type);
    return soldiers;
}

void IBattleAttackableAgent::onTriggerHitEnemy(int soldiers, EBattleFightHurtType type)
{
    if (auto* enemy = getEnemy()) m_data.dealt += std::max(0, enemy->onBeenHitHurt(soldiers, type));
}

SFightPower IBattleAttackableAgent::getSelfPower() const
{
    return {m_data.attack, m_data.defence, m_data.hp, m_data.amount};
}

SFightPower IBattleAttackableAgent::getEnemyPower() const
{
    return getEnemy() ? getEnemy()->getSelfPower() : SFightPower{};
}

bool IBattleAttackableAgent::isEnemyWithin(float range) const
{
    return getEnemy() && getEnemy()->getAgenCircleBounding().isIntersect(getAgentPosition(), range);
}
