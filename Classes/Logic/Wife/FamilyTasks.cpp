// What tasks and tutorials ask about the family.
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/ScriptWords.h"
#include "Logic/Wife/WifeDataManager.h"

static const TaskCount s_hunts(
    91, [](int) { return int64_t(WifeDataManager::singleton().getHunt().total); },
    [](TaskCounts& counts) { counts.follow(WifeDataManager::singleton().wifeChanged); });

static const ScriptCondition s_conditions[] = {
    {"NewMarriage",
     [](auto& s) { return WifeDataManager::singleton().getWifeInfoByID(s.number("wifeId")) != nullptr; }},
    {"CanWifeHunt", [](auto&) { return WifeDataManager::singleton().getHuntLeftCount() > 0; }},
};

static const ScriptAction s_scene("SetWifeScene", [](auto& s) {
    WifeDataManager::singleton().setWifeDemoScene(s.number("id"));
});

static const ScriptEvent s_events[] = {
    ScriptEvent("EnterHarem"),
    ScriptEvent("GuideNewChild", "GUIDE_CHILD_BORN"),
    ScriptEvent("GuideNewAdult", "GUIDE_CHILD_ADULT"),
};
