#pragma once
#include "Config/Client.h"
#include "Config/Hero.h"
#include "Protocol/Lord/HeroMsg.h"

// One hero of the table, the player's or not yet: what the table says, what the server told, and what follows from
// both. Screens read it afresh after every change.
struct ClientHeroInfo {
    explicit ClientHeroInfo(const HeroCfgInfo& row);
    bool setServerInfo(const HeroInfo& info); // true: something changed that the player sees

    HeroCfgInfo config; // its own: the tables may be read anew
    int heroId, star = 1, level = 1, exp = 0, state = 0;
    bool recruited = false;
    std::array<int, 5> souls{}; // uids; 0: an empty slot
    int power = 0;              // with its souls

    int qualityLv() const;
    const QualityInfo& quality() const;
    int chipNum() const; // pieces in the bag
    int starChipNeed() const;
    int levelExp() const;
    int soulSlots() const; // open ones
    int soldierNum() const;
    int getSoldierNumEx() const; // with skills, souls and the player's own effects
    std::vector<NumberValue> skills() const;
    int getArmyType() const { return config.arms.empty() ? 0 : config.arms[0]; }
    std::string getArmyTypeIcon() const;
    std::string getArmyTypeName() const;
    int getCurMaxSoldierLv() const; // of those whom he leads
    std::string getNameText() const;
    std::string getInfoText() const;
    std::string getSourceText() const;
    std::string getDescText() const;
    int getSpecBufEffMaxValue(int effectType) const; // the largest that one of his souls has; 0: none
    bool isInHomeTown() const { return state == 0; }

    bool isReadiness() const { return !recruited && chipNum() >= config.CallNeed; }
    bool isMaxGrade() const { return star >= int(config.stars.size()); }
    bool isCanUpGrade() const { return recruited && !isMaxGrade() && chipNum() >= starChipNeed(); }
    bool isMaxLevel() const { return level >= config.maxLevel; }
    bool canUpgreadLevel() const { return canUpgreadLevel(level); } // the Heroes' Hall is high enough
    bool canUpgreadLevel(int from) const;
    int moreTroopsAt(int level) const; // than now, with all that raises them
    struct Growth {
        int level, exp;
    };
    // as far as the Heroes' Hall allows; all that a level takes still is that level
    Growth withExp(int64_t more) const;
    int64_t expToHighest() const; // to fill the last level that it allows
    float getChipPercent() const { return starChipNeed() ? 100.f * chipNum() / starChipNeed() : 0; }
    float getExpPercent() const { return levelExp() ? 100.f * exp / levelExp() : 100; }
    void updateHeroPower();
};
