#pragma once
#include "Config/Battle.h"
#include "Logic/Battle/BattleSoldierAgent.h"

#include <memory>

// A hero with his soldiers: they stand in rows, march as one, and fall as their number sinks.
class BattleTroopAgent final : public IBattleAttackableAgent {
public:
    struct Start {
        int heroId = 0, model = 0; // of its figures
        Vec2 position, heading{1, 0};
        bool isRecoloured = false; // an enemy in our figures: their red is blue
    };
    BattleTroopAgent(Battle& battle, const SBattleFightData& data, const Start& start);
    // Fights as the table of its soldiers says, unless the data does; null when they are unknown.
    static BattleTroopAgent* add(Battle& battle, SBattleFightData data, Vec2 position);

    // Orders
    void gotoMapPos(Vec2 point, bool engage); // engage: turns to enemies on its way
    void gotoAgentPos(IBattleAttackableAgent& target, bool engage);
    void patrolToPos(Vec2 point); // goes on after every fight until it is there
    void patrolToAgent(const IBattleAttackableAgent& target);
    void attackEnemy(IBattleAttackableAgent& target);
    const std::vector<Vec2>& getWaypoints() const { return m_waypoints; } // the next one first
    void renewWay();                                                      // the map has changed
    Vec2 estimateMovingDistance(float seconds) const override;
    bool isRestraining() const; // its soldiers beat those whom it attacks
    bool isAttacking() const { return m_eStatus == eBTS_Attack; }

    const Start& getStart() const { return m_start; }
    EBattleTroopStatus getStatus() const { return m_eStatus; }
    const SBattleTroopMovingAndAttackAttribs& getMotion() const { return m_motion; }
    template <class F>
    void eachSoldier(F look) const
    {
        for (const auto& row : m_rows)
            for (const auto& slot : row)
                look(*slot.soldier);
    }
    Vec2 getAgentPosition() const override { return m_position; }
    Vec2 getHeading() const { return m_heading; }
    SBattleAgentArea getAgentArea() const override;
    SBattleAgentCircleBounding getAgenCircleBounding() const override;
    bool isReady() const override { return m_eStatus > eBTS_Born; }
    bool isMoving() const override
    {
        return !m_frozen && m_eStatus >= eBTS_MarchRun && m_eStatus <= eBTS_Seek;
    }
    IBattleHitAgent* findHitAgent() override; // the soldier whom the fewest attack
    IBattleHitAgent* findEnemyHitAgent() const { return getEnemy() ? getEnemy()->findHitAgent() : nullptr; }
    float getCoolingSec() const { return raised(m_motion.attackCooldownTime, eBA_AttackSpeed); }
    void startAI() override { m_started = true; }
    void notifyBeenAttack(IBattleAttackableAgent& attacker) override;

    // What its tree reads and calls.
    EBattleTroopStatus m_eStatus = eBTS_Born, m_eNextStatus = eBTS_Born;
    void loadSoldiers();
    behaviour::Status doGuard();
    void doRun();
    void doPursue();
    void doSeek();
    void doAttack();
    void playDieAnim() { m_dyingSec = 1.2f; }
    void updateDieAnim();
    void markDead();
    void hideBeg() {}
    void hideAnimating() {}
    void hideEnd() { markDead(); }

private:
    struct Slot {
        Vec2 offset, position, desired; // offset: from the middle of a troop that looks along m_reference
        float speed = 0;
        std::unique_ptr<BattleSoldierAgent> soldier;
    };
    void preUpdate(float seconds) override;
    void doUpdate(float seconds) override;
    void postUpdate() override;

    // Fight
    bool guard();
    bool seekNearest();
    bool seek(IBattleAttackableAgent* enemy);
    void follow();
    void standGuard(); // without an enemy
    bool obey(Vec2 to, EBattleTroopStatus status);
    void strike();
    void loseSoldiers();
    void aimAt(IBattleAttackableAgent& target);
    void resumePatrol();
    void gainAnger();
    float getGuardRange() const { return raised(m_motion.guardRange, eBA_GuardRange); }
    float getAtkRange() const { return raised(m_motion.attackRange, eBA_AttackRange); }
    float getMoveSpeed() const { return raised(m_motion.maxMoveSpeed, eBA_MoveSpeed); }

    // Movement, in BattleTroopAgent_March.cpp
    bool march(Vec2 to, EBattleTroopStatus status);
    bool advance(); // along the waypoints; false: it has arrived
    bool advanceTurning();
    void turnTo(Vec2 heading);
    void beginTurning(Vec2 towards);
    void placeSoldiers();
    Vec2 getPlace(const Slot& slot, Vec2 middle) const;
    bool isReached(Vec2 target, Vec2 from) const;

    Start m_start;
    SBattleTroopFacadeMeta m_look;
    SBattleTroopMovingAndAttackAttribs m_motion;
    behaviour::Progress<BattleTroopAgent> m_tree = battleTroopTree();
    std::vector<std::vector<Slot>> m_rows; // the first is in front
    Vec2 m_position, m_heading{1, 0}, m_reference{1, 0};
    std::vector<Vec2> m_waypoints; // the next one first
    Vec2 m_sought;                 // where the enemy was when it asked for the way
    Vec2 m_patrolPlace;
    int m_patrolObject = 0;
    float m_timeStep = 0, m_speed = 0, m_turningSpeed = 0, m_dyingSec = 0, m_attackSec = 0;
    bool m_patrols = false;
    bool m_started = false, m_turning = false, m_engages = false;
};
