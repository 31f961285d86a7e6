#pragma once
#include "Config/Records.h"
#include "UI/Building/BuildingPicture.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// One of the heroes who defend a hold.
class BuildingFortressHeroCell final : public IBaseUIComponent {
public:
    BuildingFortressHeroCell() : IBaseUIComponent("ui/building_fortress_info_hero_cell.csb") {}
    void show(const BattleTroop& troop);
};

// A hold that somebody has to fight for: who defends it, what it would bring, and the way into the battle. Opens with its
// position.
class BuildingFortressInfoUI final : public UniqueDialog<BuildingFortressInfoUI, int> {
public:
    BuildingFortressInfoUI() : UniqueDialog({.layout = "ui/building_fortress_info.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int& position) override;

private:
    void showState(int happy, int neededCastle);
    BuildingPicture m_picture{ui};
    List m_heroes{ui, "m_pListViewHero"}, m_rewards{ui, "m_pListViewReward"};
};
