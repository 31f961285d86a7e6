#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// Counts down above the boss until its skill strikes.
class BattleBossKillCDUi final : public IBaseUIComponent {
public:
    BattleBossKillCDUi() : IBaseUIComponent("ui/battle_boss_skill_cd.csb") {}
    void show(float leftSec, float totalSec);
};
