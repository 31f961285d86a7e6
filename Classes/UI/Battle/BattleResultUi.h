#pragma once
#include "Logic/Battle/LogicBattle.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A way to grow stronger, offered after a defeat.
class BattlePowerUpTipCell final : public CellTemplate {
public:
    BattlePowerUpTipCell() : CellTemplate("ui/battle_power_up_tip_cell.csb") {}
    void show(int powerUp);
};

class BattlePowerUpTipBox final : public UniqueDialog<BattlePowerUpTipBox, int> {
public:
    BattlePowerUpTipBox() : UniqueDialog({.layout = "ui/battle_power_up_tip_box.csb", .fullScreen = false}) {}
    void initData(const int& powerUp) override;
};

// How a stage or a village ended: won with stars and rewards, or lost with advice.
class BattleResultUi final : public UniqueDialog<BattleResultUi, SBattleResult> {
public:
    BattleResultUi()
        : UniqueDialog(
              {.layout = "ui/battle_result.csb",
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initControls() override;
    void initData(const SBattleResult& result) override;
    void onKeyBackImplement() override { leave(); }

private:
    void showStars();
    void showReward();
    static void leave();
    List m_powerUps{ui, "m_pUpPowerListView"};
};

// How much the boss was hurt, and what it dropped.
class BattleBossResultUi final : public UniqueDialog<BattleBossResultUi, SBattleResult> {
public:
    BattleBossResultUi()
        : UniqueDialog(
              {.layout = "ui/battle_result_boss.csb",
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initControls() override;
    void initData(const SBattleResult& result) override;
    void onKeyBackImplement() override {} // the rewards are claimed first
};
