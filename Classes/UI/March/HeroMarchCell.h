#pragma once
#include "Protocol/Map/MarchElements.h"
#include "UI/Foundation/IBaseUIComponent.h"

// A hero of an army with his soldiers, wherever armies are listed.
class HeroMarchCell final : public IBaseUIComponent {
public:
    HeroMarchCell() : IBaseUIComponent("ui/hero_march_cell_1.csb") {}
    void show(const SMarchArmyInfo& army);
};

// The line above them: which types of soldiers an army has, in percent.
class CBattleDetailHeroList final : public IBaseUIComponent {
public:
    CBattleDetailHeroList() : IBaseUIComponent("ui/hero_march_list_2.csb") {}
    void show(const std::vector<SMarchArmyInfo>& armies, bool attacks = false);
};
