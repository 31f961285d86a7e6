// What tutorials ask about soldiers.
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Tutorial/ScriptWords.h"

static const ScriptCondition s_conditions[] = {
    {"SoldierReady",
     [](auto& s) { return soldiers().isCanClaim(s.number("type", 1)); }}, // trained, still inside
    {"SoldierNotHome", [](auto&) { return soldiers().getAllSoldierNum() <= 0; }},
    {"BuildBusy",
     [](auto& s) {
         // Goes from the building to its soldier type and on to the batch. A building that trains
         // nobody gives type 0, and counts as not busy.
         const int type = LogicNewSoldier::getSoldierTypeByBuildingType(s.number("build"));
         const auto* batch = type ? soldiers().getProduceInfo(type) : nullptr;
         return batch && batch->num > 0;
     }},
};
