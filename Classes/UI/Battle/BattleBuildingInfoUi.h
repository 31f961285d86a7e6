#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

class BuildingAttackAgent;
class RadialProgress;

// The small plate of a building on the battlefield: what it is, how much of it is left, and when its next troop comes.
class BattleBuildingInfoUi final : public IBaseUIComponent {
public:
    BattleBuildingInfoUi() : IBaseUIComponent("scene/map_battle_grid_1.csb") {}
    void bindController() override;
    void show(const BuildingAttackAgent& building);
    void hideProduction() { ui.hide("m_pPanel_CD"); }
    void showProduction(float percent);

private:
    void setSoldierAmount(int64_t amount, float hpPercent);
    RadialProgress* m_clock = nullptr; // a child
    int64_t m_amount = -1;
};
