#pragma once
#include "Logic/Battle/BattleArea.h"
#include "Logic/Battle/BattleFightHurtTrigger.h"

class Battle;

enum EBattlePlayerType { eBPT_Attacker, eBPT_Defender }; // the player attacks

// Whom an attacker can aim at. All live until the battle ends, so none is ever aimed at too late.
class IBattleHitAgent {
public:
    virtual ~IBattleHitAgent() = default;
    virtual Vec2 getAgentPosition() const = 0;
    virtual bool isAlive() const = 0;
    bool isValid() const { return isAlive() && m_active; }
    bool isActive() const { return m_active; }
    void setActive(bool active) { m_active = active; }

    IBattleHitAgent* getEnemyAgent() const { return m_enemy; }
    void setEnemyAgent(IBattleHitAgent* enemy);
    int getAttackerCount() const { return m_attackers; } // whose enemy it is

private:
    IBattleHitAgent* m_enemy = nullptr;
    int m_attackers = 0;
    bool m_active = true;
};

// What a unit fights with.
struct SBattleFightData {
    int objectId = 0, soldierId = 0, soldierType = 0;
    EBattlePlayerType side = eBPT_Attacker;
    int maximum = 0, amount = 0, dealt = 0; // soldiers; lost by its enemies
    float attack = 0, defence = 0, hp = 0;  // of one soldier
};

// A unit that fights: a troop, a building or the boss.
class IBattleAttackableAgent : public IBattleHitAgent, public IFightHurtDelegate {
public:
    IBattleAttackableAgent(Battle& battle, const SBattleFightData& data);
    int getObjectId() const { return m_data.objectId; }
    bool isAttacker() const { return m_data.side == eBPT_Attacker; }
    const SBattleFightData& getFightData() const { return m_data; }
    bool isAlive() const override { return m_data.amount != 0; }
    virtual bool isReady() const { return true; }
    virtual bool isMoving() const { return false; }
    virtual SBattleAgentArea getAgentArea() const = 0;
    virtual SBattleAgentCircleBounding getAgenCircleBounding() const = 0;
    virtual IBattleHitAgent* findHitAgent() { return this; } // the one to aim at
    virtual void startAI() {}
    virtual void notifyBeenAttack(IBattleAttackableAgent& /*attacker*/) {}

    void step(float seconds);                                   // what it does in one step of the battle
    int onBeenHitHurt(int soldiers, EBattleFightHurtType type); // negative: heals; answers what it lost
    void setFrozen(bool frozen) { m_frozen = frozen; }
    bool isFrozen() const { return m_frozen; }

    // IFightHurtDelegate
    void onTriggerHitEnemy(int soldiers, EBattleFightHurtType type) override;
    SFightPower getSelfPower() const override;
    SFightPower getEnemyPower() const override;

protected:
    IBattleAttackableAgent* getEnemy() const { return static_cast<IBattleAttackableAgent*>(getEnemyAgent()); }
    bool isEnemyWithin(float range) const;
    void setHurtTriggerActive(bool active) { m_hurt.setRunning(active); }
    virtual void preUpdate(float /*seconds*/) {}
    virtual void doUpdate(float seconds) = 0;
    virtual void postUpdate() {}

    Battle& m_battle;
    SBattleFightData m_data;
    BattleFightHurtTrigger m_hurt;
    bool m_frozen = false;
};
