/*
 * Holds the settings for battles: the looks and motions of troops, general factors, and the flight
 * of shots. Two configs each read one XML file in loadData and keep their records in maps by type.
 * The getters only look things up there, so loading has to come first, and a null answer for an
 * unknown type must be expected.
 */
#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Groups.h"
#include "Config/Records.h"

#include <map>

ROW(SBattleTroopLayoutRowMeta, (int) id, (string) layoutCsb);
ROW(TroopFacadeRow, (int) type, (float) boundingRadius, (Exact<FloatPair>) boxSize,
    (Exact<FloatPair>) boxOffset);
// The single fields come from the Troop element itself, the rows from its children that have a
// numeric id, in file order.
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
    // Takes the groups and looks from the Layout section, then the motions from BattleProperty.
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
    // The two maps are filled from separate sections, so a type may be in one and not in the
    // other. Callers have to check each result on its own.
    std::map<int, SBattleTroopFacadeMeta> m_looks;
    std::map<int, SBattleTroopMovingAndAttackAttribs> m_motions;
};

// How the shots of one kind of soldier fly, or those of towers (16).
ROW(BallisticRow, (int) type, (int) speed, (int) jumpHeight, (int) refenRange, (IntPoint) dstOffset,
    (float, 1) scale);
struct SBallisticParamData : BallisticRow {
    // Indexes 0 to 11 are used, clockwise from straight up. A direction beyond the end of the list
    // gets a default point.
    std::vector<IntPoint> sources;           // where a shot begins, by direction
    int GetJumpHeight(float distance) const; // that of `refenRange` is the greatest
    // Takes any angle, negative or beyond a full turn, since it is wrapped first.
    IntPoint GetSrcOffset(float radians) const;
};
class BallisticActConfig final : public BaseConfig<BallisticActConfig> {
public:
    static constexpr auto file = "resource/xml/battle_ballistic_config.xml";
    void loadData();
    const SBallisticParamData* getBallisticParamData(int type) const { return lookUp(m_shots, type); }

private:
    std::map<int, SBallisticParamData> m_shots;
};
