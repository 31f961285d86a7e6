#pragma once
#include "Config/Xml/Lord.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/Manager.h"
#include "Protocol/Lord/LordSkillMsg.h"

// What the lord has learnt, the points that he has left, and the skills that he uses by hand with their cool-downs.
class LogicLordSkill final : public Manager<LogicLordSkill>, public ILogicState {
public:
    using Head = Lord_skillXml::Head;
    using Cell = Lord_skillXml::Cell;
    enum SkillType { kPassive = 1, kChangesTroops = 4, kOfCastle = 5, kOutside };
    static constexpr int kCastleBeforeGlory = 30; // its levels above open skills of their own
    Signal<> skillsChanged;
    Signal<const CMSG_LORD_SKILL_USE_ACTIVE_RETURN&> skillUsed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    int getType() const override { return 7; }
    void calculateState() override;

    int getSkillLevel(int skill) const;
    int getLeftSkillNum() const; // points
    int getTipNum() const;       // points, while there is a skill to learn with them
    LordSkillInfo getSkillInfo(int skill) const;
    static const Head* rowOf(int skill) { return Lord_skillXml::singleton().getHeadByKey(skill); }
    static int getMaxLevel(int skill);
    const Cell* shownLevel(int skill) const; // the one he has, or the first
    int getSkillUnlockLevel(int skill) const;
    bool isUnlocked(int skill) const; // the skills before it are learnt
    // valueId: a text that each value is put into, such as one with a colour.
    static std::string getSkillDesc(int skill, int level, const char* valueId = nullptr);
    static bool isActive(int skill);                   // used by hand
    static bool isLeaderSkill(int skill);              // the castle brings it, and it always works
    std::vector<int> getUsableSkills(int group) const; // the learnt ones first
    NumberValue costOf(int skill) const;               // attribute and amount
    enum class WhyNot { Nothing, NotLearnt, Rests, NoneHurt, NoTraps, TooDear, AlwaysWorks };
    WhyNot whyNotUse(int skill) const;
    static std::string getUseInfo(const CMSG_LORD_SKILL_USE_ACTIVE_RETURN& used); // what has happened
    int64_t effectLeft(int skill) const;
    int64_t coolDownLeft(int skill) const; // 0: it can be used

    bool requestSetupSkill(int skill) const;
    bool requestUseSkill(int skill) const;

private:
    void onSync(const CMSG_LORD_SKILL_SYN& m);
    void onUpgraded(const CMSG_LORD_SKILL_UPGRADE_RETURN& m);
    void onUsed(const CMSG_LORD_SKILL_USE_ACTIVE_RETURN& m);
    void countLevels();
    struct State {
        int spent = 0;
        std::map<int, int> learnt, levels; // the latter with those that the city brings
        std::map<int, LordSkillInfo> active;
    } m_state;
};

inline LogicLordSkill& skills()
{
    return LogicLordSkill::singleton();
}
