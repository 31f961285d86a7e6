#pragma once
#include "Logic/Battle/BattleSkillManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class BattleUseMiceSkillCell final : public IBaseUIComponent {
public:
    BattleUseMiceSkillCell() : IBaseUIComponent("ui/battle_mice_skill_cell_ui.csb") {}
    void bindController() override { ui.localise("m_pUseBtn"); }
    void show(const SBattleMiceDispItemMeta& strategy);
    enum class Comes { New, Better };
    void show(BattleSkillManager::Coming strategy, Comes how); // and in which stage
};

// What the player's strategies do, and which come next.
class BattleUseMiceSkillUi final : public UniqueDialog<BattleUseMiceSkillUi> {
public:
    BattleUseMiceSkillUi()
        : UniqueDialog(
              {.layout = "ui/battle_mice_skill_ui.csb",
               .level = 13,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("Text_3"); }
    void initData(const NoData&) override;

private:
    List m_strategies{ui, "m_pListView"};
};
