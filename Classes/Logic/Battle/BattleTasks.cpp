// What tasks and tutorials ask about battles.
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/CTutorialManager.h"

// Connects battles with tasks and lesson scripts. A stage counts as won from one star on, and its
// task follows the changed signal of PVEManager. Scripts can ask whether a battle was challenged,
// name events of lessons, and hold a battle with HangupBattle, which may then wait for an event.
static const TaskCount s_stage(
    92, // a stage of a chapter is won
    [](int chapter, int section) {
        return PVEManager::singleton().getStarNumByChapter(chapter, section) > 0;
    },
    [](TaskCounts& counts) { counts.follow(PVEManager::singleton().changed); });

static const ScriptCondition s_challenged("PVEChallenged", [](auto&) {
    return PVEManager::singleton().isChallenged();
});

static const ScriptEvent s_events[] = {
    ScriptEvent("GuidePVE2End", "GuidePVE1_2"),
    ScriptEvent("GuidePVEResult"),
    ScriptEvent("GuideJvdianVictory", "GuideJvdian_Victory"),
    ScriptEvent("GuideJvdianDefeat", "GuideJvdian_Defeat"),
    ScriptEvent("GuidePVEResultFail"),
    ScriptEvent("GuidePVE2Auto", "GuidePVE2_1"),
    ScriptEvent("GuideFortressAuto", "GuideVilliage"),
    ScriptEvent("GuidePveAuto"),
    ScriptEvent("GuidePVE3Auto", "GuidePVE3_1"),
    ScriptEvent("GuidePVE4Auto", "GuidePVE4_1"),
    ScriptEvent("GuidePVE5Auto", "GuidePVE5_1"),
    ScriptEvent("GuidePveMice", "GuidePVE_mice_begin"),
};

static void hangUp(const ScriptStep& s)
{
    LogicBattle& battle = LogicBattle::singleton();
    // Any status but 0 pauses the battle; 0 lets it go on.
    s.number("status") ? battle.pauseForLesson() : battle.resumeAfterLesson();
    if (s.has("wait_for_event")) CTutorialManager::singleton().await(s.text("wait_for_event"));
}

static const ScriptAction s_actions[] = {
    {"HangupBattle", hangUp,
     [](auto& s) {
         // A step that names no event is done at once. One that does waits until the tutorial
         // manager reports that the event awaited in hangUp has come.
         return !s.has("wait_for_event") || CTutorialManager::singleton().hasCome() ? StepState::Done
                                                                                    : StepState::Waits;
     }},
};
