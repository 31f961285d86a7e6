/*
 * Leads a troop through its orders, its fights and its losses. In a step, preUpdate takes over the
 * next status and passes it to the figures, doUpdate runs the tree and then the figures, and
 * postUpdate lets figures fall and begins the troop's death. Orders look for a way with march and
 * write the next status. m_engages tells whether the troop may turn to enemies it meets and give
 * up a pursuit, m_patrols whether it sets off again instead of standing guard.
 */
#include "Logic/Battle/BattleTroopAgent.h"

#include "Config/Battle.h"
#include "Config/Xml/Soldier.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleHelper.h"

#include <algorithm>
#include <cmath>

using behaviour::Status;

BattleTroopAgent::BattleTroopAgent(Battle& battle, const SBattleFightData& data, const Start& start)
    : IBattleAttackableAgent(battle, data),
      m_start(start),
      m_position(start.position)
{
    const auto& config = BattleTroopFacadeConfig::singleton();
    // Troop types without a row keep the default look and motion.
    if (const auto* look = config.getBattleTroopFacadeMeta(data.soldierType)) m_look = *look;
    if (const auto* motion = config.getBattleTroopMovingAndAttackAttribs(data.soldierType))
        m_motion = *motion;
    // Has to follow the motion, from which it takes the interval.
    m_hurt.setInterval(m_motion.hurtFrequencySec);
}

static int hurtMore(const SoldiersXml::Cell& soldier) // those whom he beats, in percent, as his skill tells
{
    const auto* skill =
        soldier.Skill.empty() ? nullptr : Soldiers_skillXml::singleton().getCellByKey(soldier.Skill[0]);
    // Text that does not begin with a number gives 0, and so does a soldier without a skill.
    return skill && !skill->ShowVariable.empty() ? std::atoi(skill->ShowVariable[0].c_str()) : 0;
}

BattleTroopAgent* BattleTroopAgent::add(Battle& battle, SBattleFightData data, Vec2 position)
{
    const auto* row = SoldiersXml::singleton().getCellByKey(data.soldierId / 1000, data.soldierId);
    if (!row) return nullptr;
    const auto orTable = [](float& value, int table) {
        // A value of about 0 counts as not given and is taken from the table; other values of the
        // caller stand.
        if (std::abs(value) < 0.000001f) value = float(table);
    };
    orTable(data.attack, row->ATK);
    orTable(data.defence, row->DEF);
    orTable(data.hp, row->HP);
    data.kind = eBFD_Troop;
    data.soldierType = data.soldierId / 1000;
    constexpr int kInTheirColours = 100; // the same figures
    const bool isEnemy = data.side == eBPT_Defender;
    // Model 12 becomes 112 for defenders if the action table knows it. Otherwise they keep 12, and
    // the last field of Start marks them.
    const int theirs = row->MapModelID + kInTheirColours;
    const bool hasTheirs = isEnemy && SoldierActXml::singleton().getHeadByKey(theirs);
    const Vec2 heading{0, isEnemy ? -1.f : 1.f}; // at each other, along the road
    auto& troop = battle.add<BattleTroopAgent>(
        data,
        Start{data.heroId, hasTheirs ? theirs : row->MapModelID, position, heading, isEnemy && !hasTheirs});
    for (const int type : row->Restraint)
        if (IsValidEBattleSoldierType(type))
            troop.addSkillBonus({.what = eBA_Hurt, .value = 100 * hurtMore(*row), .soldierType = type});
    battle.skills.loadTroopSkillData(troop);
    return &troop;
}

bool BattleTroopAgent::isRestraining() const
{
    const int own = m_data.soldierId;
    const auto* row = SoldiersXml::singleton().getCellByKey(own / 1000, own);
    return isAttacking() && getEnemy() && row &&
        std::ranges::find(row->Restraint, getEnemy()->getFightData().soldierType) != row->Restraint.end();
}

SBattleAgentArea BattleTroopAgent::getAgentArea() const
{
    // The offset turns with the troop, so a box that is off centre swings round with the heading.
    const Vec2 centre = m_position + turned({m_look.boxOffset.x, m_look.boxOffset.y}, m_heading);
    return SBattleAgentArea::around(centre, m_heading, {m_look.boxSize.x, m_look.boxSize.y});
}

SBattleAgentCircleBounding BattleTroopAgent::getAgenCircleBounding() const
{
    return {m_look.boundingRadius, m_position};
}

IBattleHitAgent* BattleTroopAgent::findHitAgent()
{
    BattleSoldierAgent* freest = nullptr;
    eachSoldier([&](BattleSoldierAgent& soldier) {
        // Takes the living figure with the fewest attackers, which spreads the blows; among equals
        // the first stays. Null if none is valid.
        if (soldier.isValid() && (!freest || soldier.getAttackerCount() < freest->getAttackerCount()))
            freest = &soldier;
    });
    return freest;
}

// A step

void BattleTroopAgent::preUpdate(float seconds)
{
    // The methods called by the tree take no time as an argument and read it here.
    m_timeStep = seconds;
    if (m_eStatus == eBTS_Idle && m_eNextStatus == eBTS_Idle && m_started) // else it has its first order
        m_eNextStatus = eBTS_Guard;
    // Comes before the status is taken over: a patrol that finds a way goes straight back to
    // marching without a step on guard.
    if (m_eNextStatus == eBTS_Guard && m_patrols && !m_frozen) resumePatrol();
    if (m_eNextStatus != m_eStatus) {
        m_eStatus = m_eNextStatus;
        setHurtTriggerActive(m_eStatus == eBTS_Attack);
        const auto order = m_eStatus == eBTS_Attack ? eBSS_PrepareAttack
            : m_eStatus >= eBTS_MarchRun            ? eBSS_MarchRun // in ice, too: they go on afterwards
                                                    : eBSS_Idle;
        // Dying and hiding are not passed on. Figures fall through their own hp, which
        // loseSoldiers sets.
        if (m_eStatus <= eBTS_Attack)
            eachSoldier([&](BattleSoldierAgent& soldier) {
                if (soldier.isValid()) soldier.changeStatus(order);
            });
    }
    if (m_eStatus != eBTS_Attack || !getEnemy()) return;
    // Repeated at every step of the fight; a troop reacts only while it stands guard.
    getEnemy()->notifyBeenAttack(*this);
    gainAnger();
}

void BattleTroopAgent::gainAnger()
{
    // Without the second test a cooldown of 0 would bring anger at every step.
    if (m_frozen || m_motion.attackCooldownTime <= 0) return;
    m_attackSec += m_timeStep;
    if (m_attackSec < m_motion.attackCooldownTime) return;
    // The surplus is dropped: with steps of 0.3 seconds and a cooldown of 1, anger comes every 1.2
    // seconds.
    m_attackSec = 0;
    m_battle.skills.increaseSkillMP(
        getObjectId(), BattleTroopFacadeConfig::singleton().Params.perAngerValueAttack);
}

void BattleTroopAgent::doUpdate(float seconds)
{
    m_tree.step(*this);
    eachSoldier([&](BattleSoldierAgent& soldier) {
        // Fallen figures stay active until markDead, so that their death is still shown.
        if (soldier.isActive()) soldier.step(seconds);
    });
}

void BattleTroopAgent::postUpdate()
{
    if (m_eStatus > eBTS_Attack) return;
    // Must come before the check for death: from the next step on this method returns early, and
    // figures still standing would not fall.
    loseSoldiers();
    if (isAlive()) return;
    m_waypoints.clear();
    m_eNextStatus = eBTS_Die_S1;
}

// The number of soldiers is the truth; the figures follow it, those first whom most attack.
void BattleTroopAgent::loseSoldiers()
{
    // The share of lost soldiers is rounded down: with 9 figures and 650 of 1000 soldiers left, 9
    // x 350 / 1000 gives 3 fallen. With a single soldier left it gives 8, so one figure stands.
    std::vector<BattleSoldierAgent*> living;
    size_t figures = 0;
    eachSoldier([&](BattleSoldierAgent& soldier) {
        ++figures;
        if (soldier.isValid()) living.push_back(&soldier);
    });
    // The last figure falls with the last soldier.
    const size_t lost =
        isAlive() ? size_t(int64_t(figures) * (m_data.maximum - m_data.amount) / m_data.maximum) : figures;
    const size_t fallen = figures - living.size();
    // Figures do not rise again when soldiers are added, and the unsigned difference below cannot
    // wrap.
    if (lost <= fallen) return;
    std::ranges::stable_sort(living, std::greater{}, &BattleSoldierAgent::getAttackerCount);
    for (size_t i = 0; i < lost - fallen; ++i)
        living[i]->setCurHp(0);
}

void BattleTroopAgent::updateDieAnim()
{
    m_dyingSec -= m_timeStep;
    if (m_dyingSec <= 0) m_eNextStatus = eBTS_Dead;
}

void BattleTroopAgent::markDead()
{
    setEnemyAgent(nullptr);
    setActive(false);
}

// Orders

bool BattleTroopAgent::obey(Vec2 to, EBattleTroopStatus status) // without a way it stays where it is
{
    if (march(to, status)) return true;
    // Dying or hiding troops are left alone, and one that cannot move keeps its enemy and goes on
    // with what it does.
    if (m_eNextStatus <= eBTS_Attack && getMoveSpeed() > 0) standGuard();
    return false;
}

void BattleTroopAgent::gotoMapPos(Vec2 point, bool engage)
{
    m_patrols = false;
    setEnemyAgent(nullptr);
    // Without a way m_engages keeps its old value, though the enemy and the patrol are already
    // gone.
    if (obey(point, eBTS_MarchRun)) m_engages = engage;
}

void BattleTroopAgent::gotoAgentPos(IBattleAttackableAgent& target, bool engage)
{
    m_patrols = false;
    if (!obey(target.getAgentPosition(), eBTS_MarchRun)) return;
    aimAt(target);
    m_engages = engage;
}

void BattleTroopAgent::aimAt(IBattleAttackableAgent& target) // if it is an enemy
{
    const bool isEnemy = target.isAttacker() != isAttacker() && !target.isHidden();
    // A friend or a hidden unit can be marched to but is not aimed at, and the former enemy is let
    // go.
    setEnemyAgent(isEnemy ? &target : nullptr);
}

void BattleTroopAgent::patrolToPos(Vec2 point)
{
    m_patrolObject = 0;
    m_patrolPlace = point;
    m_patrols = true;
    resumePatrol();
}

void BattleTroopAgent::patrolToAgent(const IBattleAttackableAgent& target)
{
    if (!target.isValid()) return;
    // Keeps the id and not the unit, which may vanish on the way. resumePatrol looks it up again
    // and falls back on the last known place.
    m_patrolObject = target.getObjectId();
    m_patrolPlace = target.getAgentPosition();
    m_patrols = true;
    resumePatrol();
}

void BattleTroopAgent::resumePatrol() // it ends where there is no way, or at the end of the way
{
    auto* target = m_battle.objects.getBattleAttackableAgent(m_patrolObject);
    const bool isThere = target && target->isValid();
    if (isThere) m_patrolPlace = target->getAgentPosition();
    // If there is no way the patrol ends here; otherwise preUpdate would search again at every
    // step.
    m_patrols = march(m_patrolPlace, eBTS_MarchRun);
    if (!m_patrols) return;
    isThere ? aimAt(*target) : setEnemyAgent(nullptr);
    m_engages = true;
}

void BattleTroopAgent::attackEnemy(IBattleAttackableAgent& target)
{
    m_patrols = false;
    const bool found = obey(target.getAgentPosition(), eBTS_Pursue);
    setEnemyAgent(found ? &target : nullptr);
    // An ordered attack does not give up for distance: doPursue does so only while m_engages is
    // set.
    if (found) m_engages = false;
}

void BattleTroopAgent::notifyBeenAttack(IBattleAttackableAgent& attacker)
{
    // Only a troop on guard answers, so an attack does not draw it away from a march or another
    // fight.
    if (m_frozen || m_eStatus != eBTS_Guard || !march(attacker.getAgentPosition(), eBTS_Pursue)) return;
    setEnemyAgent(&attacker);
    m_engages = true;
}

// What its tree calls

Status BattleTroopAgent::doGuard()
{
    if (m_frozen) return Status::Running;
    // An order has already written the next status, and guard() would overwrite it.
    if (m_eNextStatus != m_eStatus) return Status::Failure;
    return guard() ? Status::Success : Status::Running;
}

bool BattleTroopAgent::guard() // true: it has something to do
{
    // Looks for an enemy only if there is none, so a chosen one is kept even when another comes
    // nearer.
    if (!getEnemy()) setEnemyAgent(m_battle.objects.fineNearestEnemyObjectByRange(*this, getGuardRange()));
    if (isEnemyWithin(getAtkRange()))
        m_eNextStatus = eBTS_Attack;
    else
        seek(getEnemy());
    return m_eNextStatus != eBTS_Guard;
}

bool BattleTroopAgent::seek(IBattleAttackableAgent* enemy)
{
    if (!enemy || !march(enemy->getAgentPosition(), eBTS_Seek)) return false;
    setEnemyAgent(enemy);
    return m_engages = true;
}

bool BattleTroopAgent::seekNearest()
{
    return m_engages && !getEnemy() &&
        seek(m_battle.objects.fineNearestEnemyObjectByRange(*this, getGuardRange()));
}

void BattleTroopAgent::standGuard()
{
    m_waypoints.clear();
    m_turning = false;
    setEnemyAgent(nullptr);
    m_eNextStatus = eBTS_Guard;
}

void BattleTroopAgent::strike()
{
    m_waypoints.clear();
    m_turning = false;
    m_speed = 0;
    // Unlike standGuard this keeps the enemy, which doAttack needs.
    m_eNextStatus = eBTS_Attack;
}

void BattleTroopAgent::doRun()
{
    if (m_frozen) return;
    follow();
    const bool goesOn = advance();
    // An enemy in reach comes before everything else; then a new one may be sought, and only at
    // the end of the way does the troop stop.
    if (isEnemyWithin(getAtkRange())) return strike();
    if (seekNearest() || goesOn) return;
    // Otherwise preUpdate would send it off again from the end of its patrol.
    m_patrols = false;
    standGuard();
}

void BattleTroopAgent::follow() // an enemy that has gone far from where it was
{
    constexpr float kFar = 1.1f; // guard ranges
    if (m_waypoints.empty() || !getEnemy() || !getEnemy()->isMoving()) return;
    const Vec2 enemy = getEnemy()->getAgentPosition();
    // With a guard range of 200 a new way is sought once the enemy is more than 220 from the place
    // last sought, so not for every small movement. The status stays as it is.
    if (m_sought.distance(enemy) > kFar * getGuardRange()) march(enemy, m_eStatus);
}

void BattleTroopAgent::doSeek()
{
    if (m_frozen) return;
    follow();
    // The troop takes no further step towards an enemy that is gone, and stands guard below.
    const bool goesOn = getEnemy() && getEnemy()->isValid() && advance();
    if (getEnemy() && getEnemy()->isValid() && isEnemyWithin(getAtkRange())) return strike();
    if (!goesOn || !isEnemyWithin(getGuardRange())) standGuard();
}

void BattleTroopAgent::doPursue()
{
    if (m_frozen || m_eNextStatus != m_eStatus) return;
    if (!getEnemy() || !getEnemy()->isValid()) return standGuard();
    follow();
    const bool goesOn = advance();
    if (isEnemyWithin(getAtkRange())) return strike();
    // Three things must hold: the troop may give up, the enemy is not aiming at it, and the enemy
    // has left the guard range.
    const bool gaveUp = m_engages && getEnemy()->getEnemyAgent() != this && !isEnemyWithin(getGuardRange());
    if (!goesOn || gaveUp) standGuard();
}

void BattleTroopAgent::doAttack()
{
    if (m_frozen || m_eNextStatus != m_eStatus || !isValid()) return;
    if (!getEnemy() || !getEnemy()->isValid()) return standGuard();
    // The figures strike the blows; here it is only decided whether the fight goes on. An enemy
    // out of reach is followed within the guard range and dropped beyond it.
    if (isEnemyWithin(getAtkRange())) return;
    if (!isEnemyWithin(getGuardRange()) || !seek(getEnemy())) standGuard();
}
