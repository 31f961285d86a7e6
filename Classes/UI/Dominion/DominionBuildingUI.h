#pragma once
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

#include <set>

// The name of a type of buildings; a tap opens it and closes it.
class DominionBuildingMenuCell final : public IBaseUIComponent {
public:
    DominionBuildingMenuCell() : IBaseUIComponent("ui/dominion_building_cell_1.csb") {}
    void show(int type, bool isOpen);
};

class DominionBuildingTitleCell final : public IBaseUIComponent { // what it is good for
public:
    DominionBuildingTitleCell() : IBaseUIComponent("ui/dominion_building_cell_4.csb") {}
    void show(int type) { ui.text("m_pTextTip", numbered("guild_building_build_tip_%d", type)); }
};

// One building: where the league has it, or what it takes to put it up.
class DominionBuildingItemCell final : public IBaseUIComponent {
public:
    DominionBuildingItemCell() : IBaseUIComponent("ui/dominion_building_cell_3.csb") {}
    void show(int territory, Vec2 place);

private:
    void showOwn(const SLeagueBuildSynInfoBase& building);
    void showMissing();
    void onPlace(Vec2 place) const;
    CDominionBuildingManager::SGuildBuildingState m_state;
};

// What the league can build on the map, by type.
class DominionBuildingUI final
    : public UniqueDialog<DominionBuildingUI, Vec2> { // the tile, if one was tapped
public:
    DominionBuildingUI()
        : UniqueDialog({.layout = "ui/dominion_building.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const Vec2& place) override;

private:
    void initListView();
    std::set<int> m_openTypes{CDominionBuildingManager::kFort};
    List m_list{ui, "m_pListView"};
};

// What a fort brings to the league.
class DominionFortBuffUI final : public UniqueDialog<DominionFortBuffUI, int> { // its territory
public:
    DominionFortBuffUI()
        : UniqueDialog({.layout = "ui/dominion_building_fort_buff.csb", .level = 11, .directClose = true})
    {
    }
    void initData(const int& territory) override;

private:
    List m_buffs{ui, "m_pListView"};
};

// What the league still lacks for a building.
class DominionFortConditionUI final : public UniqueDialog<DominionFortConditionUI, int> { // its territory
public:
    DominionFortConditionUI()
        : UniqueDialog({.layout = "ui/dominion_building_condition.csb", .level = 11, .directClose = true})
    {
    }
    void initData(const int& territory) override;

private:
    List m_conditions{ui, "m_pListView"};
};
