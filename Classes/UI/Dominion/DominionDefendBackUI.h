#pragma once
#include "Logic/League/GarrisonManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Map/MapWays.h"

#include <set>

// One of the player's armies in a garrison.
class DominionDefendBackCell final : public IBaseUIComponent {
public:
    DominionDefendBackCell() : IBaseUIComponent("ui/guild_defheroinfo_hero_cell.csb") {}
    void show(const LeagueBattleArmy& army, int number); // among all of the garrison
    std::function<void(bool)> selected;
};

// Several armies of the player defend one place: he chooses which of them come home.
class DominionDefendBackUI final
    : public UniqueDialog<DominionDefendBackUI, std::pair<GarrisonKey, MapPlace>> {
public:
    DominionDefendBackUI()
        : UniqueDialog({.layout = "ui/guild_defheroinfo_hero.csb", .level = 11, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const std::pair<GarrisonKey, MapPlace>& place) override;

private:
    void onBtnBack();
    List m_armies{ui, "m_pListViewAll"};
    std::set<int> m_selectedQueues;
};
