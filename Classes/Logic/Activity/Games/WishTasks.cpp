// What tutorials ask about the lamp of a player's first days.
#include "Logic/Activity/Games/WishMasterManager.h"
#include "Logic/Tutorial/ScriptWords.h"

static const ScriptCondition s_runs("WishActivity", [](auto&) {
    return WishMasterManager::singleton().getRound().isRunning();
});
