#include "Config/Quest.h"
#include "Config/Xml/Quest.h"
#include "Config/Xml/Unlock.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGlobalControl.h"
#include "Logic/CUserManager.h"
#include "Logic/Task/LogicAchievement.h"
#include "Logic/Task/LogicPowerTask.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Task/TaskDataManager.h"
#include "Tests/World.h"

static int64_t s_done = 0;
static const TaskCount s_count(9001, [](int) { return s_done; }); // cakes
static const TaskCount s_reached(9002, [](int what, int target) { return s_done >= what + target; });

namespace {
class Tasks : public World {
protected:
    Tasks()
    {
        s_done = 0;
        memoryFiles()["xml/achievement.xml"] =
            "<a><A Id='1' AchievementType='9001' Visible='1'><S TaskId='1' Score='5' Value1='2'/>"
            "<S TaskId='2' Score='5' Value1='4'/></A>"
            "<A Id='2' AchievementType='9001' Visible='1'><S TaskId='1' Score='5' Value1='0'/></A>"
            "<A Id='3' AchievementType='9001' Visible='0'><S TaskId='1' Score='5' Value1='1'/></A></a>";
        memoryFiles()["xml/achievement_title.xml"] =
            "<t><T Level='1' Score='5'/><T Level='2' Score='50'/></t>";
        memoryFiles()["xml/power_tasks.xml"] = "<p><G ID='1' Type='9001'><S TasksID='1' Progress='2' "
                                               "Golds='3'/><S TasksID='2' Progress='3'/></G>"
                                               "<G ID='2' Type='9001'><S TasksID='1' Progress='9'/></G></p>";
        AchievementXml::singleton().loadData();
        Achievement_titleXml::singleton().loadData();
        Power_tasksXml::singleton().loadData();
    }
    std::string list() // "id.level state" each
    {
        std::string text;
        for (const auto& each : achievements.getAchievements())
            text += std::to_string(each.achievementId) + '.' + std::to_string(each.level) + ' ' +
                std::to_string(each.state) + ", ";
        return text;
    }
    LogicAchievement& achievements = LogicAchievement::singleton();
    LogicPowerTask& power = LogicPowerTask::singleton();
};
} // namespace

TEST_F(Tasks, WhatIsReachedOrNotCountsWhole)
{
    const auto& counts = TaskCounts::singleton();
    EXPECT_EQ(counts.get(9002, 1, 3), 0);
    s_done = 4;
    EXPECT_EQ(counts.get(9002, 1, 3), 3);
    EXPECT_EQ(counts.get(9003, 1, 3), 0) << "a kind that nobody counts";
}

TEST_F(Tasks, ProgressIsToldAfterALostConnectionToo)
{
    auto& counts = TaskCounts::singleton();
    int told = 0;
    listen(counts.changed, [&] { ++told; });
    counts.tellLater();
    counts.tellLater();
    SSTimer::singleton().clearCallOnce(); // as closing the connection does
    MainThread::run();
    EXPECT_EQ(told, 1);
    counts.tellLater();
    MainThread::run();
    EXPECT_EQ(told, 2);
}

TEST_F(Tasks, AchievementsAreClaimedLevelByLevel)
{
    int pages = 0;
    listen(CUserManager::singleton().ownDetailsAsked, [&] { ++pages; });
    server.push(CMSG_SYN_ALL_QUEST{.lordTitleLevel = 1});
    run(0.1);
    EXPECT_EQ(list(), "1.1 0, 2.1 0, ") << "a target of 0 wants something, too";
    s_done = 3;
    EXPECT_EQ(list(), "1.1 1, 2.1 1, ");
    EXPECT_EQ(achievements.getAlreadyNum(), 2);
    achievements.requestAchievementReceiveReward(1);
    run(0.1);
    EXPECT_EQ(list(), "2.1 1, 1.2 0, ");
    EXPECT_EQ(pages, 0) << "no page opens by itself";
    EXPECT_EQ(achievements.getAlreadyNum(), 2) << "the title can be raised";
    achievements.requestAchievementReceiveReward(2);
    achievements.requestAchievementUpLordTitle();
    run(0.1);
    EXPECT_EQ(list(), "1.2 0, 2.1 2, ");
    EXPECT_EQ(achievements.getAchievementLordTitleLv(), 2);
    EXPECT_FALSE(achievements.isLordTitleUpgradeEnable()) << "it is the highest";
    achievements.OnGameReloaded();
    EXPECT_EQ(achievements.getScore(), 0) << "another account begins with nothing";
}

TEST_F(Tasks, AChapterOfGrowingEndsWithItsLastTask)
{
    EXPECT_TRUE(power.isAllCleared());
    server.push(
        CMSG_POWER_TASKS_RETURN{.powerTasks = {{{.powerTaskId = 1, .subTasks = {{{1, 0}, {2, 0}}}}}}});
    run(0.1);
    s_done = 2;
    EXPECT_EQ(power.getPowerTaskState(1, 1).state, LogicPowerTask::kCanClaim);
    EXPECT_EQ(power.getChapterState(1), LogicPowerTask::kInProgress);
    server.push(CMSG_POWER_TASK_REWARD_RETURN{.powerTaskId = 1, .subTaskIds = {{1}}});
    run(0.1);
    EXPECT_FALSE(power.isCanAllReceived());
    s_done = 3;
    EXPECT_EQ(power.getChapterState(1), LogicPowerTask::kCanClaim);
    server.sent();
    power.requestPowerTaskReward(9001);
    EXPECT_EQ(server.sent(), "CMSG_POWER_TASK_REWARD_REQUEST 1 [ 2 ] 1");
    server.push(CMSG_POWER_TASK_REWARD_RETURN{.powerTaskId = 1, .subTaskIds = {{2}}, .stageCompleted = 1});
    run(0.1);
    EXPECT_EQ(power.getIdByType(9001), 2);
    server.push(CMSG_POWER_TASK_REWARD_RETURN{.powerTaskId = 2, .subTaskIds = {{1}}, .stageCompleted = 1});
    run(0.1);
    EXPECT_TRUE(power.isCleared(9001));
    EXPECT_TRUE(power.isAllCleared());
}

TEST_F(Tasks, NothingOfGrowingCanBeTakenBeforeItIsUnlocked)
{
    server.push(CMSG_POWER_TASKS_RETURN{.powerTasks = {{{.powerTaskId = 1, .subTasks = {{{1, 0}}}}}}});
    run(0.1);
    s_done = 2;
    for (const auto* table : {"<u><F ID='11' BuildLv='40'/></u>", "<u/>"}) {
        memoryFiles()["xml/unlock_lv.xml"] = table;
        Unlock_lvXml::singleton().loadData();
        EXPECT_EQ(power.isCanAllReceived(), Unlock_lvXml::singleton().getDataArr().empty());
    }
}

TEST_F(Tasks, AChapterTellsTheRewardsThatWereNotTakenBefore)
{
    memoryFiles()["xml/plot_quest_new.xml"] =
        "<p><C ID='1'><T TasksID='3' Type='9001' RewardItem='3,5'/><T TasksID='2' Type='9001' "
        "RewardItem='2,5'/><T TasksID='1' Type='9001' RewardItem='1,5'/></C></p>";
    Plot_quest_newXml::singleton().loadData();
    auto& story = PlotTaskManager::singleton();
    std::string told;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) {
        for (const auto& reward : gains.rewards)
            told += ' ' + std::to_string(reward.id);
    });
    listen(story.chapterRewarded, [&](int chapter) { told += "chapter " + std::to_string(chapter); });
    server.push(CMSG_SYNC_PLOT_QUEST_INFO_NEW{.chapterId = 1, .completedQuests = {2}});
    server.push(CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW{});
    run();
    EXPECT_EQ(told, "chapter 1 1 3");
}

TEST_F(Tasks, FinishedQuestsComeFirstTheLatestClassOnTop)
{
    std::string table;
    CMSG_SYN_ALL_QUEST all;
    for (const int id : {1, 2, 3}) {
        const std::string number = std::to_string(id);
        table += "<QuestID ID='" + number + "' Class='" + number + "' Visible='1'><List Lv='1'/></QuestID>";
        all.quests.push_back(
            {.questId = id,
             .level = 1,
             .state = id == 2 ? ClientQuestInfo::kInProgress : ClientQuestInfo::kComplete});
    }
    memoryFiles()[QuestConfig::file] = "<q>" + table + "</q>";
    QuestConfig::singleton().loadData();
    TaskDataManager::singleton();
    server.push(all);
    run();
    std::vector<int> shown;
    for (const auto* quest : TaskDataManager::singleton().getQuests())
        shown.push_back(quest->questId);
    EXPECT_EQ(shown, (std::vector{3, 1, 2}));
}

TEST_F(Tasks, PraiseIsAskedForAsTheSwitchesSay)
{
    memoryFiles()[QuestConfig::file] =
        "<q><QuestID ID='1' Type='61'><List Lv='1' RewardNature='1,5'/></QuestID>"
        "<QuestID ID='2' Type='22'><List Lv='1'/></QuestID></q>";
    QuestConfig::singleton().loadData();
    auto& control = CGlobalControl::singleton();
    auto& quests = TaskDataManager::singleton();
    int asked = 0;
    listen(quests.praiseAsked, [&](auto&) { ++asked; });
    const struct {
        bool shown, gift;
        int quest;
        bool isAsked, isListed;
    } cases[] = {
        {false, true, 1, false, false},  {true, false, 1, false, false}, {true, true, 1, true, true},
        {false, false, 2, false, false}, {true, true, 2, false, false},  {true, false, 2, true, false},
    };
    for (const auto& c : cases) {
        control.setFbLikeShowFlag(c.shown), control.setShowGooglePraise(c.shown);
        control.setFbGiftFlag(c.gift), control.setTaskGiftFlag(c.gift);
        asked = 0;
        server.push(CMSG_DELETE_QUEST{.questId = c.quest});
        server.push(CMSG_UPDATE_QUEST{.quest = {c.quest, 1, 1, 0}});
        run();
        EXPECT_EQ(asked, c.isAsked) << c.quest << c.shown << c.gift;
        EXPECT_EQ(quests.getClientQuestInfo(c.quest) != nullptr, c.isListed) << c.quest << c.shown << c.gift;
    }
    quests.setGoogleStarShow(false);
    server.push(CMSG_UPDATE_QUEST{.quest = {2, 1, 1, 0}});
    asked = 0;
    run();
    EXPECT_EQ(asked, 0) << "he wants no more of it";
}
