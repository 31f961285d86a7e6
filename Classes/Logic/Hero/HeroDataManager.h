#pragma once
#include "Logic/Hero/ClientHeroInfo.h"
#include "Logic/Manager.h"

#include <set>

// All heroes of the table: the player's, as the server told them, and those who may still join.
class HeroDataManager final : public Manager<HeroDataManager> {
public:
    using Ids = std::vector<int>;
    Signal<const Ids&> heroesChanged; // these; also when only their pieces in the bag did

    Signal<int> heroJoined;       // whom the player has recruited, or got
    Signal<int, int> heroAwarded; // a hero for a beaten monster, and the number of the award

    void init();
    void OnGameReloaded() override;
    // Also one whom the player doesn't have yet: `recruited` tells.
    const ClientHeroInfo* getHeroInfoByID(int hero) const { return lookUp(m_state.heroes, hero); }
    const Ids& getActiveHeroID() const { return m_state.active; } // the player's, best quality first
    const Ids& getHeroIDSortByFightPower() const { return m_state.byPower; } // the same heroes
    const Ids& getHeroIDSortByLevel() const { return m_state.byLevel; }      // the same heroes
    const Ids& getReadinessHeroID() const { return m_state.ready; }          // who can be recruited now
    const Ids& getPreparationHeroID() const { return m_state.others; }
    int getNextHeroID(int hero) const { return neighbour(hero, 1); } // among those who are shown with it
    int getLastHeroID(int hero) const { return neighbour(hero, -1); }
    int getHeroTipNum() const; // heroes with something to do
    bool beHeroHaveRecruited(int hero) const { return std::ranges::count(m_state.active, hero); }
    int getHeroHomeNum() const; // those who are not out
    int64_t getActivityHeroTotalPower() const;
    int getHeroSoldierNum() const; // that they lead, without effects
    static int getArmyType(int hero);
    static int getSoldierID(int hero, int level = 0); // of those that he leads; 0: the best he can have
    static int64_t getAllSoldierPower();
    static int recordSpecHeroPower(int hero, int level, int star); // without souls
    static void SortHeros(std::vector<const ClientHeroInfo*>& heroes);
    Ids SortHeros(const Ids& heroes) const; // the best first; without those that nobody knows
    void playHeroSound(int hero);
    void setAway(const std::set<int>& heroes); // all others are at home

    bool reqStarUp(int hero) const { return send(CMSG_HERO_UPGRADE_SKILL_LEVEL{.heroId = hero}); }
    bool reqRecruit(int hero);
    bool reqUseExpBalls(int hero, std::vector<ExpBallInfo> books) const;
    void updatePowers(); // after their souls have changed

private:
    void onHeroInfo(const CMSG_HERO_INFO& m);
    void onCmsgHeroKillMonsterAward(const CMSG_HERO_KILL_MONSTER_AWARD& m);
    void sortHeroes();
    int neighbour(int hero, int step) const;

    struct State {
        std::map<int, ClientHeroInfo> heroes;
        Ids active, byPower, byLevel, ready, others;
        std::set<int> joining;              // who was asked to
        std::vector<DelayCallerPtr> awards; // told a moment later
    } m_state;
    uint32_t m_voice = 0; // a sound, so it may outlive a reload
};

inline constexpr int kStrengths = 6; // marks of how strong a hero is

inline HeroDataManager& heroes()
{
    return HeroDataManager::singleton();
}
