#pragma once
#include "Logic/Battle/BattleStatus.h"
#include "Logic/Battle/BattleTrees.h"
#include "Logic/Battle/IBattleAttackableAgent.h"

// A building that shoots at whoever comes near, or a trap, which only waits for a strategy to set it off.
class BuildingAttackAgent final : public IBattleAttackableAgent {
public:
    struct Place {
        Vec2 position;
        Size size;
        float range = 0, coolingSec = 0;
        int objType = 0; // of the table of map objects
        Vec2 boundingOffset;
        float boundingScale = 1; // of its area
    };
    BuildingAttackAgent(Battle& battle, const SBattleFightData& data, const Place& place);
    // Fights as the table of its kind says; null when there is no such kind.
    static BuildingAttackAgent* add(Battle& battle, SBattleFightData data, Vec2 position, int objType);
    Vec2 getAgentPosition() const override { return m_place.position; }
    SBattleAgentArea getAgentArea() const override
    {
        return SBattleAgentArea::around(m_place.position, {0, 1}, m_place.size);
    }
    SBattleAgentCircleBounding getAgenCircleBounding() const override
    {
        return {
            getAgentArea().getRadius() * m_place.boundingScale, m_place.position + m_place.boundingOffset};
    }

    int getShots() const { return m_shots; } // counts them
    const Place& getPlace() const { return m_place; }

    // What its tree reads and calls.
    ESoldierAttackStatus m_eAttackStatus = eSAS_SeekAim;
    float m_fAttackCoolingElapse = 0;
    behaviour::Status doSeekAim();
    behaviour::Status checkEnemyInAttackRange();
    void doAttack();
    behaviour::Status doCooling();

private:
    float getAtkRange() const { return raised(m_place.range, eBA_AttackRange); }
    void doUpdate(float seconds) override;
    Place m_place;
    behaviour::Progress<BuildingAttackAgent> m_tree = buildingAttackTree();
    float m_timeStep = 0;
    int m_shots = 0;
};
