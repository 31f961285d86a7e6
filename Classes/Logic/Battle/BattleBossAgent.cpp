#include "Logic/Battle/BattleBossAgent.h"

#include "Logic/Battle/Battle.h"

using behaviour::Status;

BattleBossAgent::BattleBossAgent(Battle& battle, const SBattleFightData& data, const Nature& nature)
    : IBattleAttackableAgent(battle, data),
      m_nature(nature)
{
}

void BattleBossAgent::after(float seconds, std::function<void()> then)
{
    m_left = seconds;
    m_then = std::move(then);
}

void BattleBossAgent::preUpdate(float seconds)
{
    m_timeStep = seconds;
    m_left -= seconds;
    if (m_then && m_left <= 0 && !m_frozen) std::exchange(m_then, nullptr)();
    if (m_eStatus == eBBS_Idle && std::exchange(m_started, false)) m_eNextStatus = eBBS_Guard;
    m_eStatus = m_eNextStatus;
}

void BattleBossAgent::doUpdate(float)
{
    m_tree.step(*this);
}

void BattleBossAgent::postUpdate()
{
    if (!isAlive() && m_eStatus < eBBS_Die_S1) m_eNextStatus = eBBS_Die_S1;
}

Status BattleBossAgent::doGuard()
{
    if (doSeekAim() != Status::Success) return Status::Running;
    m_eNextStatus = eBBS_Attack;
    return Status::Success;
}

Status BattleBossAgent::doSeekAim()
{
    if (m_frozen) return Status::Running;
    setEnemyAgent(m_battle.objects.fineNearestEnemyObjectByRange(*this, getAtkRange()));
    if (!getEnemy()) return Status::Running;
    m_eAttackStatus = eSAS_Ready;
    m_fAttackCoolingElapse = 0;
    return Status::Success;
}

Status BattleBossAgent::checkEnemyInAttackRange()
{
    if (getEnemy() && getEnemy()->isValid() && isEnemyWithin(getAtkRange())) return Status::Success;
    setEnemyAgent(nullptr);
    if (m_eNextStatus == eBBS_Attack) m_eNextStatus = eBBS_Guard;
    return Status::Failure;
}

Status BattleBossAgent::doAttack()
{
    if (m_frozen) return Status::Failure;
    getEnemy()->notifyBeenAttack(*this);
    after(m_nature.attackSec, [this] {
        m_hurt.forceTriggerHurt();
        m_eAttackStatus = m_nature.coolingSec > 0 ? eSAS_Cooling : eSAS_Ready;
    });
    return Status::Success;
}

Status BattleBossAgent::doCooling()
{
    m_fAttackCoolingElapse += m_timeStep;
    if (m_fAttackCoolingElapse < m_nature.coolingSec) return Status::Running;
    m_eAttackStatus = eSAS_Ready;
    m_fAttackCoolingElapse = 0;
    return Status::Success;
}

void BattleBossAgent::doDieAnimBegin()
{
    after(m_nature.dieSec, [this] { m_eNextStatus = eBBS_Die_S3; });
}

void BattleBossAgent::doDieAnimEnd()
{
    m_eNextStatus = m_nature.lives.empty() ? eBBS_Death : eBBS_Rebirth_S1;
}

void BattleBossAgent::doRebirthAnimBegin()
{
    after(m_nature.reliveSec, [this] { m_eNextStatus = eBBS_Rebirth_S3; });
}

void BattleBossAgent::doRebirthAnimEnd()
{
    m_data.maximum = m_data.amount = m_nature.lives.front().amount;
    m_nature.level = m_nature.lives.front().level;
    m_nature.lives.erase(m_nature.lives.begin());
    m_eNextStatus = eBBS_Guard;
}

void BattleBossAgent::markDeath()
{
    setEnemyAgent(nullptr);
    setActive(false);
}
