#pragma once
#include <cstdint>

enum EBattleFightHurtType { eBFHT_Normal = 1, eBFHT_Skill, eBFHT_SkillBoosted };

struct SFightPower {
    float attack = 0, defence = 0, hp = 0; // of one soldier, bonuses included
    int64_t soldiers = 0;
    float hurtBonus = 0; // 0.1: 10 % more
};

class IFightHurtDelegate {
public:
    virtual ~IFightHurtDelegate() = default;
    virtual void onTriggerHitEnemy(int64_t soldiers, EBattleFightHurtType type) = 0;
    virtual SFightPower getSelfPower() const = 0;
    virtual SFightPower getEnemyPower() const = 0;
    virtual void onHurtDone() = 0;
};

// Hurts a unit's enemy at intervals. Parts of a soldier add up until they make a whole one.
class BattleFightHurtTrigger {
public:
    explicit BattleFightHurtTrigger(IFightHurtDelegate& unit) : m_unit(unit) {}
    void setInterval(float seconds) { m_interval = m_elapsed = seconds; } // the first hurt comes at once
    void setRunning(bool running) { m_running = running; }
    void triggerAsSkillHurt(EBattleFightHurtType type) { m_type = type; } // the next one, at once
    void forceTriggerHurt();
    void update(float seconds);
    static float getHurt(const SFightPower& self, const SFightPower& enemy); // soldiers

private:
    IFightHurtDelegate& m_unit;
    EBattleFightHurtType m_type = eBFHT_Normal;
    float m_interval = 0, m_elapsed = 0, m_carried = 0;
    bool m_running = false;
};
