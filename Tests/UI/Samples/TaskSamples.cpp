#include "Logic/Task/LogicPowerTask.h"
#include "Protocol/Tasks/QuestMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Task/AchievementUI.h"
#include "UI/Task/TaskTip.h"
#include "UI/Task/TaskUI.h"
#include "UI/Tutorial/CNpcHelpUI.h"
#include "UI/Tutorial/GuideScreens.h"
#include "UI/Tutorial/NpcQuestionAndAnswerUI.h"
#include "UI/Tutorial/StoryScreens.h"

static void tellDeeds()
{
    LogicAchievement::singleton();
    tell(CMSG_SYN_ALL_QUEST{.achievementScore = 20, .lordTitleLevel = 1, .achievements = {{{1, 1}}}});
}

static Node* power()
{
    LogicPowerTask::singleton();
    tell(CMSG_POWER_TASKS_RETURN{
        .powerTasks = {{{.powerTaskId = 1, .subTasks = {{{1, 1}, {2, 0}}}}, {.powerTaskId = 11}}}});
    return showUniqueDialog<TaskUI>(TaskUI::kPower);
}

static void tellTasks()
{
    TaskDataManager::singleton();
    tell(CMSG_SYN_ALL_QUEST{
        .quests = {
            {{.questId = 101, .level = 1, .state = 1, .progress = 8},
             {.questId = 104, .level = 1, .state = 2, .progress = 1}}}});
    tell(CMSG_SYN_DAILY_TASKS{.activityScore = 20, .tasks = {{{1, 1}, {2, 0}}}});
}

static const Samples s_tasks({
    {"quest tip",
     [] {
         tellTasks();
         return showUniqueDialog<TaskTip>(101);
     },
     {},
     true},
    {"daily task tip",
     [] {
         tellTasks();
         return showUniqueDialog<TaskTipDailyUI>(2);
     },
     {},
     true},
    {"question",
     [] { return showUniqueDialog<NpcQuestionAndAnswerUI>({NpcDialogManager::drawQuestion()}); },
     {},
     true},
    {"help for a price", [] { return showUniqueDialog<CNpcHelpUI>(); }, {}, true},
    {"achievements",
     [] {
         tellDeeds();
         return showUniqueDialog<AchievementUI>();
     },
     {},
     true},
    {"achievement title",
     [] {
         tellDeeds();
         auto* screen = showUniqueDialog<AchievementUI>();
         if (screen) screen->chooseTab(1);
         return screen;
     },
     {},
     true},
    {"power tasks", power, {}, true},
    {"guide choice",
     [] {
         return showUniqueDialog<CGuideChoiceUI>(
             {"tut_quillby", "tut_bread", "tut_skip", "tut_go_on", "people/hero_7"});
     }},
    {"guide soldiers", [] { return showUniqueDialog<GuideSoldierInfoUI>(); }, {}, true},
    {"opening story",
     [] {
         return showUniqueDialog<CGuideOpenningUI>(
             {{9101, 0, {"story_quillby"}}, {9102, 0, {"story_neighbours"}}, {9103, 0, {"story_lord"}}});
     },
     {},
     true},
    {"chapter animation", [] { return showUniqueDialog<ChapterAnimationUI>({.effect = 9101}); }, {}, true},
    {"chapter opening", [] { return showUniqueDialog<ChapterOpenningUI>(1); }, {}, true},
});
