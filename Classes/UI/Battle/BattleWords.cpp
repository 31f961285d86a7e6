// What scripts of tutorials do on a battlefield.
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Tutorial/ScriptWords.h"
#include "UI/Battle/BattleMainUI.h"
#include "UI/Battle/NewBattleMap.h"

// Yields "ToPull" while the battle screen is open and isMiceUsed() is false, otherwise null, also
// when there is no screen.
static const ScriptGoal s_strategy("PveMiceUse", [](auto&) { // one is dragged to where the finger points
    const auto* hud = BattleMainUI::_getDialog();
    return hud && !hud->isMiceUsed() ? "ToPull" : nullptr;
});

// Both actions do nothing if the dialog or stage they need is absent. Grid cells are turned into
// map positions before scrolling.
static const ScriptAction s_actions[] = {
    {"MiceGuideVisible",
     [](auto& s) {
         if (auto* hud = BattleMainUI::_getDialog()) hud->setUseMiceGuideVisible(s.number("visible") > 0);
     }},
    {"BattleMapFocusPos",
     [](auto& s) {
         const StageBattle* stage = LogicBattle::singleton().getStage();
         auto* map = NewBattleMap::_getDialog();
         const Vec2 cell{float(s.number("x")), float(s.number("y"))};
         if (stage && map) map->scrollToPos(stage->battle.scene.gridPosToMapPos(cell));
     }},
};
