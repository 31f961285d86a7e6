#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"

// One hero of a march, with his soldiers.
class MarchArmyCell final : public IBaseUIComponent {
public:
    MarchArmyCell() : IBaseUIComponent("ui/hero_list_8.csb") {}
    void show(const SMarchArmyInfo& army);
};

// What the player's own troops gather on a field: how much by now, how fast, and who. It closes when they leave.
class MapDetailCollectUI final : public UniqueDialog<MapDetailCollectUI, int64_t> { // the field
public:
    MapDetailCollectUI() : UniqueDialog({.layout = "ui/details_acquisition.csb"}) {}
    void bindController() override;
    void initData(const int64_t& field) override;

private:
    void refresh();
    List m_army{ui, "m_pListView"};
};

// Who marches, and with what.
class MarchInfoUI final : public UniqueDialog<MarchInfoUI, int64_t> { // the march
public:
    MarchInfoUI() : UniqueDialog({.layout = "ui/guild_joinmass_1.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int64_t& march) override;

private:
    List m_army{ui, "m_pListView"};
};
