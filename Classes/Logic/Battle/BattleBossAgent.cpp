#include "Logic/Battle/BattleBossAgent.h"

#include "Logic/Battle/Battle.h"

using behaviour::Status;

static constexpr int kRoar = 211;

BattleBossAgent::BattleBossAgent(Battle& battle, const SBattleFightData& data, const Nature& nature)
    : IBattleAttackableAgent(battle, data),
      m_nature(nature)
{
    rise(data.amount);
}

void BattleBossAgent::rise(int64_t amount)
{
    m_data.maximum = now().amount;
    m_data.amount = amount > 0 ? std::min(amount, now().amount) : now().amount;
    m_data.attack = now().attack;
    m_data.defence = now().defence;
    m_data.hp = now().hp;
}

int64_t BattleBossAgent::getSelfSoldierAmount() const
{
    int percent = 100;
    for (const auto& stage : m_nature.stages)
        if (m_battle.getElapsedSec() >= float(stage.startSec))
            percent = stage.percent > 0 ? stage.percent : 100;
    return now().soldiers * percent / 100;
}

void BattleBossAgent::after(float seconds, std::function<void()> then)
{
    m_left = seconds;
    m_then = std::move(then);
}

void BattleBossAgent::preUpdate(float seconds)
{
    m_timeStep = seconds;
    const bool isHeld = m_frozen && isAlive(); // a dying one falls in the ice, too
    if (!isHeld) m_left -= seconds;
    if (m_then && m_left <= 0 && !isHeld) std::exchange(m_then, nullptr)();
    if (m_eStatus == eBBS_Idle && std::exchange(m_started, false)) m_eNextStatus = eBBS_Guard;
    if (m_eStatus != m_eNextStatus && m_eNextStatus == eBBS_Guard) play("idle_idle");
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
    m_battle.sound(kRoar);
    play("attack_idle");
    after(m_nature.attackSec, [this] {
        constexpr int kHit = 10018;
        if (getEnemy()) m_battle.effect(kHit, getEnemy()->getAgentPosition());
        m_hurt.forceTriggerHurt();
        endBlow();
    });
    return Status::Success;
}

void BattleBossAgent::endBlow()
{
    m_eAttackStatus = now().coolingSec > 0 ? eSAS_Cooling : eSAS_Ready;
    play("idle_idle");
}

void BattleBossAgent::castSkill()
{
    if (!isValid() || m_frozen) return;
    m_battle.sound(kRoar);
    play("skill");
    after(m_nature.skillSec, [this] {
        if (m_eStatus == eBBS_Attack && m_eAttackStatus == eSAS_Attacking) return endBlow();
        play("idle_idle");
    });
}

Status BattleBossAgent::doCooling()
{
    m_fAttackCoolingElapse += m_timeStep;
    if (m_fAttackCoolingElapse < now().coolingSec) return Status::Running;
    m_eAttackStatus = eSAS_Ready;
    m_fAttackCoolingElapse = 0;
    return Status::Success;
}

void BattleBossAgent::doDieAnimBegin()
{
    play("die");
    after(m_nature.dieSec, [this] { m_eNextStatus = eBBS_Die_S3; });
}

void BattleBossAgent::doDieAnimEnd()
{
    m_eNextStatus = m_nature.levels.size() < 2 ? eBBS_Death : eBBS_Rebirth_S1;
}

void BattleBossAgent::doRebirthAnimBegin()
{
    play("relive");
    after(m_nature.reliveSec, [this] { m_eNextStatus = eBBS_Rebirth_S3; });
}

void BattleBossAgent::doRebirthAnimEnd()
{
    m_nature.levels.erase(m_nature.levels.begin());
    rise(0);
    m_eNextStatus = eBBS_Guard;
}

void BattleBossAgent::markDeath()
{
    setEnemyAgent(nullptr);
    setActive(false);
}
