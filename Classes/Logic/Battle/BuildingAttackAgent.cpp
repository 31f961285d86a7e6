/*
 * Builds a building or trap from the configuration tables and lets a building shoot. add() fills
 * in the fight data and the place; from then on doUpdate() steps the behaviour tree, which works
 * through the methods below. They hand over through m_eAttackStatus: seeking finds an enemy and
 * makes it ready, a shot leads to cooling, cooling back to ready, and a lost enemy back to
 * seeking.
 */
#include "Logic/Battle/BuildingAttackAgent.h"

#include "Config/Xml/GridMap.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Strategy.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleHelper.h"

#include <cmath>
#include <numbers>

using behaviour::Status;

BuildingAttackAgent::BuildingAttackAgent(Battle& battle, const SBattleFightData& data, const Place& place)
    : IBattleAttackableAgent(battle, data),
      m_place(place)
{
    m_hurt.setInterval(place.coolingSec);
}

BuildingAttackAgent* BuildingAttackAgent::add(
    Battle& battle, SBattleFightData data, Vec2 position, int objType)
{
    // The id holds its own keys: 1203 is looked up as type 12, and its strategy as 120 with the
    // level of the row.
    const int id = data.soldierId;
    const auto* row = Soldiers_pveXml::singleton().getCellByKey(id / 100, id);
    // Checked before anything is added, so an unknown id leaves the battle as it was.
    if (!IsValidEBattleSoldierType(id / 100) || !row) return nullptr;
    data.soldierType = id / 100;
    data.kind = IsValidEBattleTrapType(row->Type) ? eBFD_Trap : eBFD_Building;
    data.isHidden = !row->AttackPassive;
    data.attack = float(row->ATK);
    data.defence = float(row->DEF);
    data.hp = float(row->HP);
    Place place{position, {}, float(row->Range), row->ATKSpeed > 0 ? float(row->ATKSpeed) : 1, objType};
    const auto* strategy = StrategyXml::singleton().getCellByKey(id / 10, row->LV);
    if (data.kind == eBFD_Trap && strategy && !strategy->skill_value.empty())
        place.range = float(strategy->skill_value[0]);
    else if (!row->AttackActive)
        place.range = 0; // it only stands there
    const auto* model = NewMapModelXml::singleton().getCellByKey(objType);
    // A cell is a square that stands on its corner: the next one lies half a diagonal to the right.
    const Vec2 next = battle.scene.gridPosToMapPos({1, 0}) - battle.scene.gridPosToMapPos({0, 0});
    // Half a diagonal times the root of 2 is the side: 50 to the right means a diagonal of 100 and
    // a side of about 70.7.
    const float cell = std::abs(next.x) * std::numbers::sqrt2_v<float>;
    place.size = {
        cell * float(model ? model->gridSize.width : 1), cell * float(model ? model->gridSize.height : 1)};
    if (model) place.boundingOffset = {model->boundingPos.x, model->boundingPos.y};
    if (model && model->boundingRadius > 0) place.boundingScale = model->boundingRadius;
    return &battle.add<BuildingAttackAgent>(data, place);
}

void BuildingAttackAgent::doUpdate(float seconds)
{
    m_timeStep = seconds;
    // With a range of 0 the tree is never stepped, so such a building does not even seek.
    const bool shoots = m_data.kind != eBFD_Trap && m_place.range > 0;
    if (isAlive() && shoots) m_tree.step(*this);
}

Status BuildingAttackAgent::doSeekAim()
{
    if (m_frozen) return Status::Running;
    setEnemyAgent(m_battle.objects.fineNearestEnemyObjectByRange(*this, getAtkRange()));
    if (!getEnemy()) return Status::Running;
    m_eAttackStatus = eSAS_Ready;
    // A new enemy is shot at without waiting for an earlier cooling to end.
    m_fAttackCoolingElapse = 0;
    return Status::Success;
}

Status BuildingAttackAgent::checkEnemyInAttackRange()
{
    const bool isNear = getEnemy() && getEnemy()->isValid() && isEnemyWithin(getAtkRange());
    setHurtTriggerActive(isNear);
    if (isNear) return Status::Success;
    // Forgetting the enemy makes doSeekAim() choose again among those in range.
    setEnemyAgent(nullptr);
    m_eAttackStatus = eSAS_SeekAim;
    return Status::Failure;
}

// Needs an enemy, so checkEnemyInAttackRange() has to succeed first. A frozen building stays ready
// and spends neither shot nor cooling.
void BuildingAttackAgent::doAttack()
{
    m_eAttackStatus = m_place.coolingSec > 0 && !m_frozen ? eSAS_Cooling : eSAS_Ready;
    if (m_frozen) return;
    ++m_shots;
    getEnemy()->notifyBeenAttack(*this);
}

Status BuildingAttackAgent::doCooling()
{
    m_fAttackCoolingElapse += m_timeStep;
    if (m_fAttackCoolingElapse < m_place.coolingSec) return Status::Running;
    m_eAttackStatus = eSAS_Ready;
    // Time beyond the interval is dropped: with steps of 0.3 and a cooling of 1, it is ready at
    // 1.2 and counts from 0 again.
    m_fAttackCoolingElapse = 0;
    return Status::Success;
}
