#pragma once
#include "Logic/Battle/BattleArea.h"
#include "Logic/Battle/BattleBonus.h"
#include "Logic/Battle/BattleFightHurtTrigger.h"

#include <algorithm>
#include <cstdint>
#include <vector>

class Battle;

enum EBattlePlayerType { eBPT_Attacker, eBPT_Defender }; // the player attacks

// Whom an attacker can aim at. All live until the battle ends, so none is ever aimed at too late.
class IBattleHitAgent {
public:
    virtual ~IBattleHitAgent() = default;
    virtual Vec2 getAgentPosition() const = 0;
    virtual bool isAlive() const = 0;
    virtual Vec2 estimateMovingDistance(float /*seconds*/) const { return {}; } // from where it is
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

enum EBattleFightDataType { eBFD_Troop = 1, eBFD_Building, eBFD_Trap, eBFD_Boss = 5 };
enum EBattleOwner { eBO_Player, eBO_Stage, eBO_Script }; // who brought it

// What a unit fights with.
struct SBattleFightData {
    int objectId = 0, soldierId = 0, soldierType = 0;
    EBattlePlayerType side = eBPT_Attacker;
    int64_t maximum = 0, amount = 0, dealt = 0; // soldiers; lost by its enemies
    float attack = 0, defence = 0, hp = 0;      // of one soldier
    EBattleFightDataType kind = eBFD_Troop;
    EBattleOwner owner = eBO_Player;
    int heroId = 0, heroLevel = 0, heroQuality = 0, icon = 0; // icon: a face in place of the hero's own
    bool isHidden = false;                                    // nobody aims at it
};

// A unit that fights: a troop, a building or the boss.
class IBattleAttackableAgent : public IBattleHitAgent, public IFightHurtDelegate {
public:
    IBattleAttackableAgent(Battle& battle, const SBattleFightData& data);
    int getObjectId() const { return m_data.objectId; }
    bool isHidden() const { return m_data.isHidden; }
    bool isAttacker() const { return m_data.side == eBPT_Attacker; }
    const SBattleFightData& getFightData() const { return m_data; }
    bool isAlive() const override { return m_data.amount != 0; }
    virtual bool isReady() const { return true; }
    virtual bool isMoving() const { return false; }
    virtual int64_t getSelfSoldierAmount() const { return m_data.amount; } // who strike
    virtual SBattleAgentArea getAgentArea() const = 0;
    virtual SBattleAgentCircleBounding getAgenCircleBounding() const = 0;
    virtual IBattleHitAgent* findHitAgent() { return this; } // the one to aim at
    virtual void startAI() {}
    virtual void notifyBeenAttack(IBattleAttackableAgent& /*attacker*/) {}

    void step(float seconds); // what it does in one step of the battle
    // negative: heals; answers what it lost
    int64_t onBeenHitHurt(int64_t soldiers, EBattleFightHurtType type);
    void adjustSoldierAmount(float share)
    {
        onBeenHitHurt(-int64_t(share * float(m_data.maximum)), eBFHT_Normal);
    }
    void forceKillAgent() { onBeenHitHurt(m_data.amount, eBFHT_Normal); }
    void hideAgent(); // it is no longer there, and no enemy has beaten it
    void setFrozen(bool frozen) { m_frozen = frozen, m_frozenSec = 0; }
    void startBeenFrozen(float seconds); // a longer one counts
    bool isFrozen() const { return m_frozen; }

    void addSkillBonus(const SBattleSkillBonus& bonus) { m_bonuses.push_back(bonus); }
    void triggerSkillHurt(EBattleFightHurtType type) { m_hurt.triggerAsSkillHurt(type); }
    float getBonus(EBattleAbility what, int against = 0) const; // 0.1: 10 % more
    bool isBeenAffectBySkillStatus(int look) const;
    const std::vector<SBattleSkillBonus>& getBonuses() const { return m_bonuses; }

    // IFightHurtDelegate
    void onTriggerHitEnemy(int64_t soldiers, EBattleFightHurtType type) override;
    SFightPower getSelfPower() const override;
    SFightPower getEnemyPower() const override;
    void onHurtDone() override;

protected:
    IBattleAttackableAgent* getEnemy() const { return static_cast<IBattleAttackableAgent*>(getEnemyAgent()); }
    bool isEnemyWithin(float range) const;
    float raised(float value, EBattleAbility what) const { return value * std::max(0.f, 1 + getBonus(what)); }
    void setHurtTriggerActive(bool active) { m_hurt.setRunning(active); }
    virtual void preUpdate(float /*seconds*/) {}
    virtual void doUpdate(float seconds) = 0;
    virtual void postUpdate() {}

    Battle& m_battle;
    SBattleFightData m_data;
    BattleFightHurtTrigger m_hurt;
    bool m_frozen = false;

private:
    SFightPower getPower(int against) const;
    void useBonuses(EBattleAbility one, EBattleAbility other);
    std::vector<SBattleSkillBonus> m_bonuses;
    float m_frozenSec = 0; // 0: until told
};
