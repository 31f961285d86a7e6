#pragma once
#include "Logic/Map/ExpeditionArmy.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Hero/HeroHeadIcon.h"

// The player's heroes, a list for each type of army, with its name and the newest of its soldiers.
class HeroesByArmy {
public:
    explicit HeroesByArmy(Controls& ui);
    static constexpr int kTypes[] = {1, 2, 4, 8};
    enum Who { AtHome, All };
    bool fill(Who who, const std::function<void(int hero)>& clicked); // false: there are none
    void select(const std::vector<int>& chosen);
    void each(const std::function<void(HeroHeadIcon& head)>& call) const;
    void showSoldiers();
    Widget* at(size_t index) const; // counted through all lists

private:
    Controls& m_ui;
    List m_lists[4];
};

using HeroExpeditionUIData = ExpeditionGoal;

// Where the player puts the army of a march together: up to five heroes from four lists, or a saved team. The soldiers
// are shared out by themselves. "Go" hands the army to who asked for it; nothing marches without it.
class HeroExpeditionUI final : public UniqueDialog<HeroExpeditionUI, HeroExpeditionUIData> {
public:
    HeroExpeditionUI() : UniqueDialog({.layout = "ui/hero_gust.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const HeroExpeditionUIData& goal) override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    ExpeditionArmy army() const { return {data, going(), m_takesAll}; }
    std::vector<int> going() const;
    void findStaying();
    void stamp(HeroHeadIcon& slot, bool isFirst);
    void bindTeams();
    void updateTeams();
    void useTeam(int team);
    void fillLists();
    void onHeroClicked(int hero);
    void takeNext();
    void take(std::vector<int> heroes);
    void refresh();
    void showSlots(const ExpeditionArmy& army);
    void showTypes(const ExpeditionArmy& army);
    void showLoad(const ExpeditionArmy& army);
    void onFillUpSoldier();
    void recruit(bool withGold);
    void onExpeditionButtonClicked();
    bool costsVigour() const;
    int vigourCost() const;

    HeroesByArmy m_all{ui};
    std::vector<int> m_heroes;
    std::vector<int> m_staying; // of them: can't go, and leave when the stamps on them are over
    std::array<Ref<HeroHeadIcon>, ExpeditionArmy::kMostHeroes> m_slots;
    int64_t m_recruits = 0;  // the tap for them: nobody marches before they are here
    int m_team = 0;          // taken last
    bool m_takesAll = false; // not only as many as the field needs
};
