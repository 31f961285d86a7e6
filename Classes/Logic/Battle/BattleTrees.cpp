/*
 * Holds the behaviour of troops, figures, bosses and buildings as constant trees. Tests and writes
 * on the agents' fields stand beside calls of their methods, and a branch is chosen by the current
 * status. For the first three, a branch writes the next status, which the agent takes over in a
 * later step; the attack status is written directly and counts at once. A method may also write
 * these fields, so the order within a sequence matters.
 */
#include "Logic/Battle/BattleTrees.h"

#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/BattleSoldierAgent.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/BuildingAttackAgent.h"

using behaviour::firstOf, behaviour::forever, behaviour::Progress, behaviour::sequence, behaviour::Value,
    behaviour::when;

// A branch a line.
// clang-format off

namespace troop {
using Troop = BattleTroopAgent;
constexpr Value<&Troop::m_eStatus> status;
// The tree writes only this one. preUpdate copies it into the status, so a branch stays chosen for
// the rest of the step in which it orders something else.
constexpr Value<&Troop::m_eNextStatus> next;

// The first sequence loads the soldiers and is not repeated, as the rest runs forever. eBTS_Idle
// has no branch: preUpdate or an order leads out of it.
constexpr auto kTree = sequence(
    sequence(status == eBTS_Born, &Troop::loadSoldiers, next = eBTS_Idle),
    forever(firstOf(
        when(status == eBTS_Guard, &Troop::doGuard),
        when(status == eBTS_MarchRun, &Troop::doRun),
        when(status == eBTS_Pursue, &Troop::doPursue),
        when(status == eBTS_Seek, &Troop::doSeek),
        when(status == eBTS_Attack, &Troop::doAttack),
        when(status == eBTS_Die_S1, sequence(next = eBTS_Die_S2, &Troop::playDieAnim)),
        when(status == eBTS_Die_S2, &Troop::updateDieAnim),
        when(status == eBTS_Dead, &Troop::markDead),
        when(status == eBTS_Hide_S1, sequence(next = eBTS_Hide_S2, &Troop::hideBeg)),
        when(status == eBTS_Hide_S2, forever(&Troop::hideAnimating)),
        when(status == eBTS_Hide_End, &Troop::hideEnd))));
} // namespace troop

namespace soldier {
using Soldier = BattleSoldierAgent;
constexpr Value<&Soldier::m_eStatus> status;
constexpr Value<&Soldier::m_eNextStatus> next;
constexpr Value<&Soldier::m_eAttackStatus> attack;
// Set to 0 before a blow; doCooling counts it up to the cooldown of the troop.
constexpr Value<&Soldier::m_fAttackCoolingElapse> cooled;

// The attack status is written before doAttack, since in ice doAttack puts eSAS_Ready back and a
// later write would undo that. eSAS_Attacking has no branch: the figure waits until endAct moves
// it on.
constexpr auto kAttack = firstOf(
    when(attack == eSAS_Ready, sequence(attack = eSAS_Attacking, cooled = 0.f, &Soldier::doAttack)),
    when(attack == eSAS_Cooling, &Soldier::doCooling));

// Idle and both kinds of running share doIdle, because the troop moves the figures and they have
// nothing to decide. A new status below eBSS_PrepareAttack would fall into that branch too.
constexpr auto kTree = sequence(
    sequence(status == eBSS_Born, &Soldier::initSoldierModel, next = eBSS_Idle),
    forever(firstOf(
        when(sequence(status != eBSS_Born, status < eBSS_PrepareAttack), &Soldier::doIdle),
        when(status == eBSS_PrepareAttack, &Soldier::seekAttackAim),
        when(status == eBSS_Attack, kAttack),
        when(status == eBSS_Die_S1, sequence(&Soldier::playDieAnim, next = eBSS_Die_S2)),
        when(status == eBSS_Die_S2, &Soldier::updateDieAnim),
        when(status == eBSS_Dead, &Soldier::markDead),
        when(status == eBSS_Hide_S1, sequence(next = eBSS_Hide_S2, &Soldier::hideBeg)),
        when(status == eBSS_Hide_S2, forever(&Soldier::hideAnimating)),
        when(status == eBSS_Hide_End, &Soldier::hideEnd))));
} // namespace soldier

namespace boss {
using Boss = BattleBossAgent;
constexpr Value<&Boss::m_eStatus> status;
constexpr Value<&Boss::m_eNextStatus> next;
constexpr Value<&Boss::m_eAttackStatus> attack;
constexpr Value<&Boss::m_fAttackCoolingElapse> cooled;

// Unlike figures and buildings, the boss calls doAttack first. It becomes eSAS_Attacking only if
// doAttack has left it at eSAS_Ready, so another state chosen there is kept.
constexpr auto kAttack = firstOf(
    when(attack == eSAS_SeekAim, &Boss::doSeekAim),
    when(
        sequence(attack == eSAS_Ready, &Boss::checkEnemyInAttackRange),
        sequence(&Boss::doAttack, cooled = 0.f, attack == eSAS_Ready, attack = eSAS_Attacking)),
    when(attack == eSAS_Cooling, &Boss::doCooling));

// The tree itself writes only the steps from birth to idle and from S1 to S2 of death and rebirth.
// The remaining changes must come from the methods or from outside, or the boss stays in its
// branch.
constexpr auto kTree = sequence(
    sequence(status == eBBS_Born, &Boss::loadModel, next = eBBS_Idle),
    forever(firstOf(
        when(status == eBBS_Guard, &Boss::doGuard),
        when(status == eBBS_Attack, kAttack),
        when(status == eBBS_Die_S1, sequence(&Boss::doDieAnimBegin, next = eBBS_Die_S2)),
        when(status == eBBS_Die_S2, &Boss::doDieAnimUpdate),
        when(status == eBBS_Die_S3, &Boss::doDieAnimEnd),
        when(status == eBBS_Rebirth_S1, sequence(&Boss::doRebirthAnimBegin, next = eBBS_Rebirth_S2)),
        when(status == eBBS_Rebirth_S2, &Boss::doRebirthAnimUpdate),
        when(status == eBBS_Rebirth_S3, &Boss::doRebirthAnimEnd),
        when(status == eBBS_Death, &Boss::markDeath))));
} // namespace boss

namespace building {
using Building = BuildingAttackAgent;
constexpr Value<&Building::m_eAttackStatus> attack;
constexpr Value<&Building::m_fAttackCoolingElapse> cooled;

// Buildings have no birth and no status here, just the attack status. It is written before
// doAttack, so what doAttack writes stands. With no enemy in range no branch applies and the
// building stays ready.
constexpr auto kTree = firstOf(
    when(attack == eSAS_SeekAim, &Building::doSeekAim),
    when(
        sequence(attack == eSAS_Ready, &Building::checkEnemyInAttackRange),
        sequence(attack = eSAS_Attacking, cooled = 0.f, &Building::doAttack)),
    when(attack == eSAS_Cooling, &Building::doCooling));
} // namespace building

// clang-format on

Progress<BattleTroopAgent> battleTroopTree()
{
    // Each call gives a progress of its own, so agents share the constant tree but not their place
    // in it.
    return Progress(troop::kTree);
}
Progress<BattleSoldierAgent> battleSoldierTree()
{
    return Progress(soldier::kTree);
}
Progress<BattleBossAgent> battleBossTree()
{
    return Progress(boss::kTree);
}
Progress<BuildingAttackAgent> buildingAttackTree()
{
    return Progress(building::kTree);
}
