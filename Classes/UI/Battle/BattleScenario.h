#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

#include <variant>

// What a story within a battle is made of.
struct SBattleScenarioAnimation {
    std::string layout, name;
    int steps = 0; // it stays for so many after it; 0: it plays once, and the next one waits for its end
};
struct SBattleScenarioDialogue {
    std::string image, name, text; // no image: the player himself speaks. Text ids
};
using SBattleScenarioAction = std::variant<SBattleScenarioAnimation, SBattleScenarioDialogue>;

std::vector<SBattleScenarioAction> loadScenarioData(int story); // none: the table does not know it

// The animations of a story that are to be seen.
class BattleScenarioAnimHelper {
public:
    ~BattleScenarioAnimHelper() { clear(); }
    void beginStep(int step); // those whose time is over go
    // False: nobody has to wait for its end, it stays or can't be shown.
    bool playAnimation(
        Node* parent, int step, const SBattleScenarioAnimation& animation, std::function<void()> onEnd);
    void clear();

private:
    struct SEffPlayMeta {
        int endStep = 0;
        Ref<IBaseUIComponent> effect;
    };
    std::vector<SEffPlayMeta> m_effects;
};
