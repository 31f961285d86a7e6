#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Groups.h"
#include "Config/Records.h"

#include <map>

ROW(SBattleTroopLayoutRowMeta, (int) id, (string) layoutCsb);
ROW(TroopFacadeRow, (int) type, (float) boundingRadius, (Exact<FloatPair>) boxSize,
    (Exact<FloatPair>) boxOffset);
struct SBattleTroopFacadeMeta : TroopFacadeRow {
    std::vector<SBattleTroopLayoutRowMeta> rows;
};
ROW(SBattleTroopMovingAndAttackAttribs, (int) type, (float) guardRange, (float) attackRange,
    (float) acceleration, (float) maxMoveSpeed, (float) dieFlyMoveBaseSpeed, (float) attackCooldownTime,
    (float) hurtFrequencySec, (float, 1) scale);

// How the scene battles play: anger, the formula of battle power, and how each kind of troop looks and moves.
class BattleTroopFacadeConfig final : public BaseConfig<BattleTroopFacadeConfig>, public table::Groups {
public:
    static constexpr auto file = "resource/xml/battle_troop_facade.xml";
    void loadData();
    GROUP(
        Params, (float) waypointLineSpeed, (float) perAngerValueAttack, (float) perAngerValueNormal,
        (float) perAngerValueSkill, (float) perAngerValueReduce, (float) angerReduceIntervalSecond,
        (float, 1) troop_infoui_scale, (float, 1) building_infoui_scale);
    GROUP(
        Fight, (float, 1) atk_coefficient, (float, 1) def_coefficient, (float, 1) defender_hp_coefficient,
        (float, 1) hurt_coefficient, (float, 24) round_coefficient, (float, 0.32f) army_power_coefficient,
        (float, 1.33f) hp_coefficient, (float, 0.05f) attenuation_coefficient,
        (float) s_round_power_coefficient);
    const SBattleTroopFacadeMeta* getBattleTroopFacadeMeta(int type) const { return lookUp(m_looks, type); }
    const SBattleTroopMovingAndAttackAttribs* getBattleTroopMovingAndAttackAttribs(int type) const
    {
        return lookUp(m_motions, type);
    }

private:
    std::map<int, SBattleTroopFacadeMeta> m_looks;
    std::map<int, SBattleTroopMovingAndAttackAttribs> m_motions;
};
