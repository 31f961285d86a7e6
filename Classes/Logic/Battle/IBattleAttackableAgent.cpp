#include "Logic/Battle/IBattleAttackableAgent.h"

#include "Config/Battle.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleHelper.h"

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
    if (m_frozenSec > 0 && (m_frozenSec -= seconds) <= 0) setFrozen(false);
    preUpdate(seconds);
    doUpdate(seconds);
    constexpr float kLeastInterval = 0.1f; // of what the table says
    if (isAlive() && !m_frozen)
        m_hurt.update(seconds / std::max(kLeastInterval, 1 + getBonus(eBA_AttackSpeed)));
    postUpdate();
}

int64_t IBattleAttackableAgent::onBeenHitHurt(int64_t soldiers, EBattleFightHurtType type)
{
    if (!isAlive()) return 0;
    soldiers = std::clamp(soldiers, m_data.amount - m_data.maximum, m_data.amount);
    m_data.amount -= soldiers;
    if (soldiers > 0) {
        m_battle.skills.onHurt(*this, type);
        m_battle.hurt(*this, soldiers, type);
    }
    if (!isAlive()) m_battle.fallen(*this);
    return soldiers;
}

void IBattleAttackableAgent::hideAgent()
{
    m_data.isHidden = true;
    setEnemyAgent(nullptr);
    setActive(false);
}

void IBattleAttackableAgent::startBeenFrozen(float seconds)
{
    if (!isAlive() || seconds < 1) return;
    m_frozen = true;
    m_frozenSec = std::max(m_frozenSec, seconds);
}

// Bonuses

float IBattleAttackableAgent::getBonus(EBattleAbility what, int against) const
{
    int sum = 0;
    for (const auto& bonus : m_bonuses)
        if (bonus.what == what && IsTargetAcceptSoldierTyp(bonus.soldierType, against)) sum += bonus.value;
    return float(sum) / 10'000;
}

bool IBattleAttackableAgent::isBeenAffectBySkillStatus(int look) const
{
    return look && std::ranges::find(m_bonuses, look, &SBattleSkillBonus::look) != m_bonuses.end();
}

void IBattleAttackableAgent::useBonuses(EBattleAbility one, EBattleAbility other)
{
    for (auto& bonus : m_bonuses)
        if (bonus.uses > 0 && (bonus.what == one || bonus.what == other)) --bonus.uses;
    std::erase_if(m_bonuses, [](const auto& bonus) { return bonus.uses == 0; });
}

// One hurt takes one use of what it was reckoned with, however often that was asked for.
void IBattleAttackableAgent::onHurtDone()
{
    useBonuses(eBA_Attack, eBA_Hurt);
    if (getEnemy()) getEnemy()->useBonuses(eBA_Defence, eBA_Hp);
}

// Hurt

void IBattleAttackableAgent::onTriggerHitEnemy(int64_t soldiers, EBattleFightHurtType type)
{
    auto* enemy = getEnemy();
    if (!enemy) return;
    const int64_t lost = std::max<int64_t>(0, enemy->onBeenHitHurt(soldiers, type));
    m_data.dealt += lost;
    if (isAttacker()) m_battle.data.addHurt(lost);
}

SFightPower IBattleAttackableAgent::getPower(int against) const
{
    const auto& fight = BattleTroopFacadeConfig::singleton().Fight;
    const auto with = [&](float value, EBattleAbility what, float weight) {
        return value * std::max(0.f, 1 + getBonus(what, against) * weight);
    };
    return {
        with(m_data.attack, eBA_Attack, fight.atk_coefficient),
        with(m_data.defence, eBA_Defence, fight.def_coefficient),
        with(m_data.hp, eBA_Hp, fight.defender_hp_coefficient), getSelfSoldierAmount(),
        getBonus(eBA_Hurt, against)};
}

SFightPower IBattleAttackableAgent::getSelfPower() const
{
    const auto* enemy = getEnemy();
    SFightPower power = getPower(enemy ? enemy->m_data.soldierType : 0);
    if (enemy) power.hurtBonus += enemy->getBonus(eBA_HurtTaken, m_data.soldierType);
    return power;
}

SFightPower IBattleAttackableAgent::getEnemyPower() const
{
    return getEnemy() ? getEnemy()->getPower(m_data.soldierType) : SFightPower{};
}

bool IBattleAttackableAgent::isEnemyWithin(float range) const
{
    return getEnemy() && getEnemy()->getAgenCircleBounding().isIntersect(getAgentPosition(), range);
}
