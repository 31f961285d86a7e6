// What tutorials ask about the league.
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/ScriptWords.h"

static const ScriptCondition s_conditions[] = {
    {"JoinLeague", [](auto&) { return LeagueDataManager::singleton().isSelfInLeague(); }},
    {"NeverJoinLeague", [](auto&) { return !GetMainPlayer()->getExtraAttr(kExtraLeague); }},
};
