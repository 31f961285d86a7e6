// What tutorials ask about soldiers and traps.
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Tutorial/ScriptWords.h"

static LogicNewSoldier& soldiers()
{
    return LogicNewSoldier::singleton();
}

static const ScriptCondition s_conditions[] = {
    {"SoldierNotHome", [](auto&) { return soldiers().getAllSoldierNum() <= 0; }},
    {"BuildBusy",
     [](auto& s) {
         const int type = LogicNewSoldier::getSoldierTypeByBuildingType(s.number("build"));
         return type && soldiers().getProduceInfo(type);
     }},
};

static bool hasTraps()
{
    const auto& traps = CTrapManager::singleton();
    return traps.getAllTrapNum() > 0 || traps.getNowCreateNum() > 0;
}

static const ScriptGoal s_draw("DoTenDraw", [](auto&) { return hasTraps() ? nullptr : "AtFirst"; });
