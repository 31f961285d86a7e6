#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// A story within a battle, line by line; a tap goes on. No time passes meanwhile.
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
    void initData(const int& story) override; // of the table of stories; an unknown one ends at once
    void onClose() override;
    void onKeyBackImplement() override {} // nobody skips a story by accident
    static bool isSPlaying() { return _getDialog(); }

private:
    bool m_pauses = false;
};
