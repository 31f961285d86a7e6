#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/March/HeroExpeditionUI.h"

// One saved team, with what can be done to it.
class HeroQueueEditCell final : public IBaseUIComponent {
public:
    HeroQueueEditCell() : IBaseUIComponent("ui/hero_gust_icon5.csb") {}
    void show(int team);

private:
    List m_heroes{ui, "m_pListView"};
};

// The row that adds a team.
class HeroQueueTextCell final : public IBaseUIComponent {
public:
    HeroQueueTextCell() : IBaseUIComponent("ui/hero_gust_text.csb") {}
    void show(int teams);
};

// The teams of heroes that the player keeps ready for marches.
class HeroQueueShowUI final : public UniqueDialog<HeroQueueShowUI> {
public:
    HeroQueueShowUI() : UniqueDialog({.layout = "ui/hero_gust_prepare.csb", .level = 11, .directClose = true})
    {
    }
    void bindController() override;

private:
    void showTeams();
    List m_teams{ui, "m_pListViewAll"};
};

// Who belongs to one team. It is kept when the player is sure.
class HeroQueueEditUI final : public UniqueDialog<HeroQueueEditUI, int> { // the team, from 1
public:
    HeroQueueEditUI() : UniqueDialog({.layout = "ui/hero_gust_editors.csb", .level = 12, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int& team) override;

private:
    void onHeroClicked(int hero);
    void refresh();
    void onSureButtonClicked();
    List m_slots{ui, "m_pListView"};
    HeroesByArmy m_all{ui};
    std::vector<int32_t> m_heroes;
};
