#pragma once
#include "UI/Battle/BattleScenario.h"
#include "UI/Foundation/IUniqueDialog.h"

// A story within a battle, step by step: a tap takes a line further, an animation goes on by itself. No time passes
// meanwhile.
class BattleScenarioUi final : public UniqueDialog<BattleScenarioUi, int> {
public:
    BattleScenarioUi()
        : UniqueDialog(
              {.layout = "ui/battle_scenario_ui.csb",
               .level = 20,
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initControls() override;
    void initData(const int& story) override; // of the table of stories; an unknown one ends at once
    void onClose() override;
    void onKeyBackImplement() override {} // nobody skips a story by accident
    static bool isSPlaying() { return _getDialog(); }

private:
    void next();
    void showStep();
    void show(const SBattleScenarioAnimation& animation);
    void show(const SBattleScenarioDialogue& dialogue);
    std::vector<SBattleScenarioAction> m_steps;
    size_t m_step = 0;
    BattleScenarioAnimHelper m_animations;
    bool m_pauses = false;
};
