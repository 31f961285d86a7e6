/*
 * Moves one figure through its acts and keeps its status in line with its life and its target.
 * step() first ends an act whose time is up, then takes over the next status, then runs the tree,
 * which calls the do... methods. These write the next status or the attack status, and endAct
 * leads on from a finished blow or death. Whether the figure is frozen and how long it cools is
 * asked of its troop.
 */
#include "Logic/Battle/BattleSoldierAgent.h"

#include "Config/Xml/Soldier.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleTroopAgent.h"

#include <cstring>

using behaviour::Status;

BattleSoldierAgent::BattleSoldierAgent(Battle& battle, const BattleTroopAgent& troop, int model)
    : m_battle(battle),
      m_troop(troop),
      m_model(model)
{
}

void BattleSoldierAgent::step(float seconds)
{
    m_timeStep = seconds;
    // Ice stops the act of a living figure; a dying one goes on, so its death still comes to an
    // end.
    if (!isAlive() || !m_troop.isFrozen()) m_actElapsed += seconds;
    if (m_act.seconds > 0 && m_actElapsed >= m_act.seconds) endAct();
    if (m_eStatus != m_eNextStatus) {
        m_eStatus = m_eNextStatus;
        if (m_eStatus == eBSS_Idle) play("idle");
        if (m_eStatus == eBSS_FreeRun || m_eStatus == eBSS_MarchRun) play("run");
    }
    m_tree.step(*this);
    // Once dying or hiding is ordered, the checks below stay out of it. Without this a dead figure
    // would be sent back to eBSS_Die_S1 at every step.
    if (m_eNextStatus > eBSS_Attack) return;
    if (!isAlive()) {
        setEnemyAgent(nullptr);
        m_eNextStatus = eBSS_Die_S1;
    } else if (m_eStatus == eBSS_Attack && !(getEnemyAgent() && getEnemyAgent()->isAlive())) {
        setEnemyAgent(nullptr);
        m_eNextStatus = eBSS_PrepareAttack;
    }
}

Vec2 BattleSoldierAgent::estimateMovingDistance(float seconds) const
{
    return m_troop.estimateMovingDistance(seconds);
}

void BattleSoldierAgent::setHeading(Vec2 heading)
{
    // Dying figures keep their heading, because updateDieAnim throws them back against it. A zero
    // vector has no direction and is ignored.
    if (m_eStatus < eBSS_Die_S1 && heading != Vec2{}) m_heading = unit(heading);
}

// As long as its pictures take; "attack" and "die" pass once, the others go on.
void BattleSoldierAgent::play(const char* name)
{
    const bool passes = !std::strcmp(name, "attack") || !std::strcmp(name, "die");
    float seconds = 0;
    if (const auto* row = passes ? SoldierActXml::singleton().getCellByKey(m_model, name) : nullptr) {
        // Without a list of frames both ends count: 4 to 11 are 8 frames.
        const size_t frames =
            row->idxArr.empty() ? size_t(row->EndIdx - row->StartIdx + 1) : row->idxArr.size();
        seconds = float(frames) * row->Speed;
    }
    // An act that passes lasts at least one step, even without a row, so that endAct is reached. 0
    // marks an act that step() does not end.
    m_act = {name, m_act.number + 1, passes ? std::max(seconds, Battle::kStepSec) : 0};
    m_actElapsed = 0;
}

void BattleSoldierAgent::endAct()
{
    m_act.seconds = 0;
    if (m_eStatus == eBSS_Die_S2) m_eNextStatus = eBSS_Dead;
    if (m_eStatus != eBSS_Attack) return;
    const bool cools = m_troop.getCoolingSec() > 0;
    // Cooling begins when the pictures of the blow are over, not when it is struck.
    m_eAttackStatus = cools ? eSAS_Cooling : eSAS_Ready;
    if (cools) play("idle");
}

Status BattleSoldierAgent::doIdle()
{
    return m_eStatus <= eBSS_MarchRun ? Status::Running : Status::None;
}

Status BattleSoldierAgent::seekAttackAim()
{
    if (m_eNextStatus > eBSS_Attack) return Status::Failure;
    setEnemyAgent(nullptr);
    setEnemyAgent(m_troop.findEnemyHitAgent());
    if (!getEnemyAgent()) return Status::Running;
    m_eNextStatus = eBSS_Attack;
    m_eAttackStatus = eSAS_Ready;
    m_fAttackCoolingElapse = 0;
    return Status::Success;
}

void BattleSoldierAgent::doAttack()
{
    if (m_troop.isFrozen()) {
        // The tree has already written eSAS_Attacking; putting eSAS_Ready back makes it try again.
        m_eAttackStatus = eSAS_Ready; // it strikes when the ice is gone
        return;
    }
    if (!isAlive() || !getEnemyAgent()) return;
    setHeading(getEnemyAgent()->getAgentPosition() - m_position);
    play("attack");
    m_battle.shot(*this);
}

Status BattleSoldierAgent::doCooling()
{
    m_fAttackCoolingElapse += m_timeStep;
    if (m_fAttackCoolingElapse < m_troop.getCoolingSec()) return Status::Running;
    m_eAttackStatus = eSAS_Ready;
    return Status::Success;
}

void BattleSoldierAgent::playDieAnim()
{
    m_flySpeed = m_troop.getMotion().dieFlyMoveBaseSpeed * m_battle.random(0, 2);
    play("die");
}

Status BattleSoldierAgent::updateDieAnim() // thrown back
{
    // Minus, because the figure flies away from where it faces.
    m_position -= m_heading * (m_flySpeed * m_timeStep);
    return m_eStatus == eBSS_Die_S2 ? Status::Running : Status::Success;
}

void BattleSoldierAgent::markDead()
{
    setEnemyAgent(nullptr);
    setActive(false);
}
