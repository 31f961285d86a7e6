#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

struct SBattleMiceDispItemMeta;

// The circle on the ground where a strategy will strike, or what it places will stand: green, or red where there is no
// room. The boss's is red, too.
class BattleHaloCellUi final : public IBaseUIComponent {
public:
    BattleHaloCellUi() : IBaseUIComponent("ui/battle_skill_range_halo.csb") {}
    void show(const SBattleMiceDispItemMeta& strategy);
    void showBossSkillArea(float radius);
    void changeHaloRadius(float radius);
    void setPlaceable(bool placeable);

private:
    bool m_placeable = true;
};
