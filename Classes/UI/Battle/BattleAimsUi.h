#pragma once
#include "Logic/Battle/BattleEventManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class BattleAimCell final : public IBaseUIComponent {
public:
    BattleAimCell() : IBaseUIComponent("ui/battle_task_aims_cell.csb") {}
    void show(const SSBattleTaskMeta& task);
};

enum class BattleAims { Asked, Introduced }; // Introduced: they fly to their button by themselves

// What the battle is won, graded and lost by. No time passes while it is open.
class BattleAimsUi final : public UniqueDialog<BattleAimsUi, BattleAims> {
public:
    BattleAimsUi()
        : UniqueDialog(
              {.layout = "ui/battle_task_aims.csb", .level = 12, .directClose = true, .fullScreen = false})
    {
    }
    const char* getUIFilePath() const override;
    void bindController() override;
    void initControls() override;
    void onClose() override;

private:
    void flyAway();
    List m_aims{ui, "m_pListView"};
    bool m_pauses = false;
};
