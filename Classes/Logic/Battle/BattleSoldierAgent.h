#pragma once
#include "Logic/Battle/BattleStatus.h"
#include "Logic/Battle/BattleTrees.h"
#include "Logic/Battle/IBattleAttackableAgent.h"

// One figure of a troop. It shows the fight and decides nothing: the troop counts hurts and takes figures away.
class BattleSoldierAgent final : public IBattleHitAgent {
public:
    BattleSoldierAgent(Battle& battle, const BattleTroopAgent& troop, int model);
    void step(float seconds);
    void changeStatus(EBattleSoldierStatus status) { m_eNextStatus = status; }
    void setCurHp(float hp) { m_fCurHp = hp; }
    void setPosition(Vec2 position) { m_position = position; }
    void setHeading(Vec2 heading);

    Vec2 getAgentPosition() const override { return m_position; }
    bool isAlive() const override { return m_fCurHp > 0; }
    Vec2 estimateMovingDistance(float seconds) const override;
    Vec2 getHeading() const { return m_heading; }
    int getModel() const { return m_model; } // of the table of soldier actions
    const BattleTroopAgent& getTroop() const { return m_troop; }
    struct Act {
        const char* name = "idle";
        int number = 0; // counts them: the same act may follow itself
        float seconds = 0;
    };
    const Act& getAct() const { return m_act; } // what to show

    // What its tree reads and calls.
    EBattleSoldierStatus m_eStatus = eBSS_Born, m_eNextStatus = eBSS_Born;
    ESoldierAttackStatus m_eAttackStatus = eSAS_Ready;
    float m_fAttackCoolingElapse = 0;
    void initSoldierModel() { play("idle"); }
    behaviour::Status doIdle();
    behaviour::Status seekAttackAim();
    void doAttack();
    behaviour::Status doCooling();
    void playDieAnim();
    behaviour::Status updateDieAnim();
    void markDead();
    void hideBeg() {}
    void hideAnimating() {}
    void hideEnd() { markDead(); }

private:
    void play(const char* name);
    void endAct();

    Battle& m_battle;
    const BattleTroopAgent& m_troop;
    behaviour::Progress<BattleSoldierAgent> m_tree = battleSoldierTree();
    int m_model;
    float m_fCurHp = 100, m_timeStep = 0, m_flySpeed = 0, m_actElapsed = 0;
    Vec2 m_position, m_heading{1, 0};
    Act m_act;
};
