#pragma once
#include "Logic/Battle/BattleStatus.h"
#include "Logic/Battle/BattleTrees.h"
#include "Logic/Battle/IBattleAttackableAgent.h"

#include <functional>

// One large monster that stands still and strikes whoever comes near. It may rise again, a level higher.
class BattleBossAgent final : public IBattleAttackableAgent {
public:
    struct Level {
        int64_t amount = 0;       // its health
        int level = 1, skill = 0; // skill: the strategy that it strikes with
        int64_t soldiers = 1;     // it strikes as hard as so many
        float attack = 0, defence = 0, hp = 0, range = 0, coolingSec = 0;
    };
    struct Nature {
        Vec2 position;
        Size size;
        float radius = 0;
        int picture = 0;                                              // of the effect table
        float attackSec = 1, skillSec = 1, dieSec = 1, reliveSec = 1; // what its pictures take
        struct Stage { // from then on it strikes as hard as this part of its soldiers
            int startSec = 0, percent = 100;
        };
        std::vector<Stage> stages;
        std::vector<Level> levels; // the first is the present one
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
    int getLevel() const { return now().level; }
    int getSkill() const { return now().skill; }
    const Nature& getNature() const { return m_nature; }
    int64_t getSelfSoldierAmount() const override;
    void castSkill(); // its blow is broken off
    struct Act {
        const char* name = "idle_idle";
        int number = 0; // counts them: the same act may follow itself
    };
    const Act& getAct() const { return m_act; } // what to show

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
    const Level& now() const { return m_nature.levels.front(); }
    float getAtkRange() const { return raised(now().range, eBA_AttackRange); }
    void play(const char* name) { m_act = {name, m_act.number + 1}; }
    void rise(int64_t amount); // as the present level says
    void endBlow();
    void preUpdate(float seconds) override;
    void doUpdate(float seconds) override;
    void postUpdate() override;
    void after(float seconds, std::function<void()> then); // never within this step

    Nature m_nature;
    Act m_act;
    behaviour::Progress<BattleBossAgent> m_tree = battleBossTree();
    std::function<void()> m_then;
    float m_timeStep = 0, m_left = 0;
    bool m_started = false;
};
