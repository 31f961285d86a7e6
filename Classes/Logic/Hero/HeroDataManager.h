#pragma once
#include "Logic/Hero/ClientHeroInfo.h"
#include "Logic/Manager.h"

// All heroes of the table: the player's, as the server told them, and those who may still join.
class HeroDataManager final : public Manager<HeroDataManager> {
public:
    using Ids = std::vector<int>;
    Signal<const Ids&> heroesChanged; // these; also when only their pieces in the bag did

    void init();
    void OnGameReloaded() override;

    const ClientHeroInfo* getHeroInfoByID(int hero) const { return lookUp(m_state.heroes, hero); }
    const Ids& getActiveHeroID() const { return m_state.active; } // the player's, best quality first
    const Ids& getHeroIDSortByFightPower() const { return m_state.byPower; } // the same heroes
    const Ids& getReadinessHeroID() const { return m_state.ready; }          // who can be recruited now
    const Ids& getPreparationHeroID() const { return m_state.others; }
    int getNextHeroID(int hero) const { return neighbour(hero, 1); } // among those who are shown with it
    int getLastHeroID(int hero) const { return neighbour(hero, -1); }
    int getHeroTipNum() const; // heroes with something to do

    bool reqStarUp(int hero) const { return send(CMSG_HERO_UPGRADE_SKILL_LEVEL{.heroId = hero}); }
    bool reqRecruit(int hero) const { return send(CMSG_HERO_RECRUIT_HERO{.heroId = hero}); }
    bool reqUseExpBalls(int hero, std::vector<ExpBallInfo> books) const;
    void updatePowers(); // after their souls have changed

private:
    void onHeroInfo(const CMSG_HERO_INFO& m);
    void sortHeroes();
    int neighbour(int hero, int step) const;

    struct State {
        std::map<int, ClientHeroInfo> heroes;
        Ids active, byPower, ready, others;
    } m_state;
};
