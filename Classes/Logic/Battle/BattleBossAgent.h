#pragma once
#include "Logic/Battle/BattleStatus.h"
#include "Logic/Battle/BattleTrees.h"
#include "Logic/Battle/IBattleAttackableAgent.h"

#include <functional>

// One large monster that stands still and strikes whoever comes near. It may rise again, a level higher.
class BattleBossAgent final : public IBattleAttackableAgent {
public:
    struct Nature {
        Vec2 position;
        Size size;
        float radius = 0, range = 0, coolingSec = 0;
        float attackSec = 1, dieSec = 1, reliveSec = 1; // what its pictures take
        struct Life {                                   // a level to come
            int64_t amount = 0;
            int level = 0;
        };
        std::vector<Life> lives;
        int level = 1, skill = 0; // skill: the strategy that it strikes with
    };
    BattleBossAgent(Battle& battle, const SBattleFightData& data, const Nature& nature);
    Vec2 getAgentPosition() const override { return m_nature.position; }
    SBattleAgentArea getAgentArea() const override
    {
        return SBattleAgentArea::around(m_nature.position, {0, 1}, m_nature.size);
    }
    SBattleAgentCircleBounding getAgenCircleBounding() const override
    {
        return {m_nature.radius, m_nature.position};
    }
    void startAI() override { m_started = true; }
    EBattleBossStatus getStatus() const { return m_eStatus; }
    int getLevel() const { return m_nature.level; }
    int getSkill() const { return m_nature.skill; }
    const Nature& getNature() const { return m_nature; }

    // What its tree reads and calls.
    EBattleBossStatus m_eStatus = eBBS_Born, m_eNextStatus = eBBS_Born;
    ESoldierAttackStatus m_eAttackStatus = eSAS_SeekAim;
    float m_fAttackCoolingElapse = 0;
    void loadModel() {}
    behaviour::Status doGuard();
    behaviour::Status doSeekAim();
    behaviour::Status checkEnemyInAttackRange();
    behaviour::Status doAttack();
    behaviour::Status doCooling();
    void doDieAnimBegin();
    behaviour::Status doDieAnimUpdate() { return behaviour::Status::Running; }
    void doDieAnimEnd();
    void doRebirthAnimBegin();
    behaviour::Status doRebirthAnimUpdate() { return behaviour::Status::Running; }
    void doRebirthAnimEnd();
    void markDeath();

private:
    float getAtkRange() const { return raised(m_nature.range, eBA_AttackRange); }
    void preUpdate(float seconds) override;
    void doUpdate(float seconds) override;
    void postUpdate() override;
    void after(float seconds, std::function<void()> then); // never within this step

    Nature m_nature;
    behaviour::Progress<BattleBossAgent> m_tree = battleBossTree();
    std::function<void()> m_then;
    float m_timeStep = 0, m_left = 0;
    bool m_started = false;
};
