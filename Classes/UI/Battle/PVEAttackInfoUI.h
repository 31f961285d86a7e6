#pragma once
#include "Config/Records.h"
#include "UI/Battle/PVEMainUI.h"
#include "UI/Foundation/Lists/List.h"

// An enemy's hero with his soldiers.
class DungeonHeroCell final : public IBaseUIComponent {
public:
    DungeonHeroCell() : IBaseUIComponent("ui/pve_hero_cell.csb") {}
    void show(const BattleTroop& troop);
};

// What one, two or three stars bring.
class PVERewardCell final : public IBaseUIComponent {
public:
    PVERewardCell() : IBaseUIComponent("ui/pve_attack_reward_cell.csb") {}
    void show(const SPveStage& stage, int stars);
};

// All that a number of stars brings.
struct SStageBox {
    SPveStage stage = {};
    int stars = 1;
};
class DungeonBoxDetailUI final : public UniqueDialog<DungeonBoxDetailUI, SStageBox> {
public:
    DungeonBoxDetailUI()
        : UniqueDialog(
              {.layout = "ui/task_box_detail.csb", .level = 20, .directClose = true, .fullScreen = false})
    {
    }
    void initData(const SStageBox& box) override;
};

// A stage before the fight: who waits there, and what it brings.
class PVEAttackInfoUI final : public UniqueDialog<PVEAttackInfoUI, SPveStage> {
public:
    PVEAttackInfoUI() : UniqueDialog({.layout = "ui/pve_attack_info.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const SPveStage& stage) override;

private:
    bool isNextAfterWon() const; // the stage before it is won
    void showLock();
    void onClickAttack();
    List m_enemies{ui, "m_pListView"}, m_rewards{ui, "m_pListViewReward"};
};
