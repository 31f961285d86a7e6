#pragma once
#include "Logic/Battle/IBattleAttackableAgent.h"

#include <deque>
#include <map>
#include <string>

class BattleTroopAgent;

// What strikes a place: a strategy, a trap or the boss.
struct SBattleStrike {
    float radius = 0;
    int soldiers = 0;               // that each unit there loses
    int boostStatus = 0, boost = 0; // ten-thousandths more against units that bear this mark
    float freezeSec = 0;
    bool setsOffTraps = false;
    std::vector<SBattleSkillBonus> bonuses = {}; // for those who are hit
};
SBattleStrike readStrike(int strategy, int level);

// A strategy that the player may use.
struct SBattleMiceDispItemMeta {
    int type = 0, level = 0, itemId = 0, range = 0, unit = 0; // unit: what it places
    float cooldownSec = 0, leftSec = 0;
    std::string image, name, desc;
    std::vector<std::string> values; // for the description
    int getLeftCooldownTime() const;
};

// The anger that makes heroes strike, the strategies with their times, and the boss's timetable.
class BattleSkillManager {
public:
    explicit BattleSkillManager(Battle& battle) : m_battle(battle) {}
    void update(float seconds);

    // Heroes. Their anger fills by fighting; full, they strike, one of them in two seconds.
    void loadTroopSkillData(IBattleAttackableAgent& troop); // and gives it what it always has
    void increaseSkillMP(int troop, float amount);
    float getAngerPercent(int troop) const; // 0: it has none
    void onHurt(const IBattleAttackableAgent& unit, EBattleFightHurtType type);

    // Strategies
    void loadMiceSkillData(int progress); // chapter x 1000 + section
    const std::map<int, SBattleMiceDispItemMeta>& getAllUnlockedMiceDispItemMetas() const
    {
        return m_strategies;
    }
    const SBattleMiceDispItemMeta* getUnlockedMiceDispItemMeta(int type) const;
    struct Coming { // 0: nothing more
        int type = 0, level = 0;
    };
    Coming getNextUnlockMiceType() const { return m_nextUnlock; }
    Coming getNextUpgradeMiceType() const { return m_nextUpgrade; }
    bool checkMicePlacable(int type, Vec2 place) const;
    bool useStrategy(int type, Vec2 place); // false: locked, cooling, or there is no room
    void playMiceSkillEffect(int strategy, int level, Vec2 place, EBattlePlayerType by);
    void strike(const SBattleStrike& strike, Vec2 place, EBattlePlayerType by);

    // The boss
    void loadBossSchedule(); // of the table of bosses

private:
    enum class Work { Always = 1, Hurt, Weakens };
    struct Skill {
        Work work;
        int fireType; // the caster's soldiers
        SBattleSkillBonus bonus;
    };
    struct Gauge {
        std::vector<Skill> skills;
        int heroId = 0, weakened = 0; // the last unit that it has weakened
        float anger = 0, idleSec = 0;
        bool isReady = true;
    };
    static constexpr float kFullAnger = 100, kBetweenSkillsSec = 2;
    static void readSkill(Gauge& gauge, int ownSoldiers, int skill, int level);
    void updateAnger(float seconds);
    void fireSkill(int troop);
    void applySkill(Gauge& gauge, BattleTroopAgent& caster, IBattleAttackableAgent& target);
    void findComing(int progress);
    bool placeUnit(const SBattleMiceDispItemMeta& strategy, Vec2 place);
    void goOff(int strategy, int level, Vec2 place, EBattlePlayerType by); // without the traps around it
    void setOffTraps(Vec2 place, float radius);
    void setOffTrap(IBattleAttackableAgent& trap);
    void updateBoss(float seconds);

    Battle& m_battle;
    std::map<int, Gauge> m_gauges; // by troop
    std::deque<int> m_ready;       // troops, in the order of their anger
    float m_sinceSkillSec = kBetweenSkillsSec;
    std::map<int, SBattleMiceDispItemMeta> m_strategies;
    Coming m_nextUnlock, m_nextUpgrade;
    struct {
        std::deque<float> times; // of the battle, in seconds
        float noticeSec = 5, sinceStrikeSec = 0;
        bool hasWarned = false, isWaiting = true;
        Vec2 target;
    } m_boss;
};
