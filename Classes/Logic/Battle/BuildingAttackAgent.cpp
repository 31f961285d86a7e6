#include "Logic/Battle/BuildingAttackAgent.h"

#include "Logic/Battle/Battle.h"

using behaviour::Status;

BuildingAttackAgent::BuildingAttackAgent(Battle& battle, const SBattleFightData& data, const Place& place)
    : IBattleAttackableAgent(battle, data),
      m_place(place)
{
    m_hurt.setInterval(place.coolingSec);
}

void BuildingAttackAgent::doUpdate(float seconds)
{
    m_timeStep = seconds;
    if (isAlive()) m_tree.step(*this);
}

Status BuildingAttackAgent::doSeekAim()
{
    if (m_frozen) return Status::Running;
    setEnemyAgent(m_battle.objects.fineNearestEnemyObjectByRange(*this, m_place.range));
    if (!getEnemy()) return Status::Running;
    m_eAttackStatus = eSAS_Ready;
    m_fAttackCoolingElapse = 0;
    return Status::Success;
}

Status BuildingAttackAgent::checkEnemyInAttackRange()
{
    const bool isNear = getEnemy() && getEnemy()->isValid() && isEnemyWithin(m_place.range);
    setHurtTriggerActive(isNear);
    if (isNear) return Status::Success;
    setEnemyAgent(nullptr);
    m_eAttackStatus = eSAS_SeekAim;
    return Status::Failure;
}

void BuildingAttackAgent::doAttack()
{
    m_eAttackStatus = m_place.coolingSec > 0 && !m_frozen ? eSAS_Cooling : eSAS_Ready;
    if (!m_frozen) getEnemy()->notifyBeenAttack(*this);
}

Status BuildingAttackAgent::doCooling()
{
    m_fAttackCoolingElapse += m_timeStep;
    if (m_fAttackCoolingElapse < m_place.coolingSec) return Status::Running;
    m_eAttackStatus = eSAS_Ready;
    m_fAttackCoolingElapse = 0;
    return Status::Success;
}
