/*
 * Turns the strength of two sides into fallen soldiers: the timed update sets off a hurt, the
 * formula gives its size, and whole soldiers are passed on while the fraction waits for the next
 * hurt.
 */
#include "Logic/Battle/BattleFightHurtTrigger.h"

#include "Config/Battle.h"

#include <algorithm>
#include <cmath>

float BattleFightHurtTrigger::getHurt(const SFightPower& self, const SFightPower& enemy)
{
    const auto& fight = BattleTroopFacadeConfig::singleton().Fight;
    const float attack = self.attack * std::pow(float(self.soldiers), fight.army_power_coefficient);
    const float defence = enemy.defence * std::pow(float(enemy.soldiers), fight.army_power_coefficient);
    const float resistance = (attack + defence) * enemy.hp * fight.hp_coefficient;
    // Without attack and defence on either side there is nothing to divide by, and nobody falls.
    if (resistance <= 0) return 0;
    const float bonus = std::max(0.f, 1 + self.hurtBonus * fight.hurt_coefficient);
    return attack * attack * bonus * fight.round_coefficient / resistance;
}

void BattleFightHurtTrigger::forceTriggerHurt()
{
    // Two hurts of 0.6 make 1.2: the first fells nobody, the second fells one and leaves 0.2.
    m_carried += getHurt(m_unit.getSelfPower(), m_unit.getEnemyPower());
    m_unit.onHurtDone();
    const auto whole = int64_t(m_carried);
    if (whole < 1) return;
    m_carried -= float(whole);
    m_unit.onTriggerHitEnemy(whole, m_type);
}

void BattleFightHurtTrigger::update(float seconds)
{
    if (!m_running) return;
    m_elapsed += seconds;
    if (m_type == eBFHT_Normal && m_elapsed < m_interval) return;
    // The excess over the interval is kept, so uneven steps don't slow the rhythm; a skill hurt
    // starts the interval anew.
    m_elapsed = m_type == eBFHT_Normal ? m_elapsed - m_interval : 0;
    forceTriggerHurt();
    m_type = eBFHT_Normal;
}
