/*
 * Quests, achievements, power tasks and the lord title share this id range. 3050 brings quests,
 * achievements and title level at once, after which 3051 and 3052 change or remove a single quest
 * by its questId. Rewards are asked for by id, and the returns carry what has changed, such as a
 * new level, score or stage state.
 */
#pragma once
#include "Protocol/Message.h"

// 3050-3065: quests, achievements, power tasks and the lord title

struct SQuestInfo {
    int32_t questId = 0, level = 0;
    // The reward can be claimed in state 2 only; state 3 keeps a claimed quest apart from one
    // still in progress.
    int32_t state = 0; // 1: in progress, 2: its reward waits, 3: rewarded
    int32_t progress = 0;
};
struct SAchievementInfo {
    int32_t achievementId = 0, level = 0;
};
struct PowerTasksData {
    int32_t subTaskId = 0, state = 0;
};
struct PowerTasksClassData { // a stage
    int32_t powerTaskId = 0, state = 0;
    // A stage holds its own state beside those of its subtasks, so the two have to be kept in step
    // when 3061 reports a claim.
    List32<PowerTasksData> subTasks;
};

struct CMSG_SYN_ALL_QUEST {
    uint16_t length = 0, id = 3050;
    int32_t questSyncValue = 0, achievementScore = 0;
    uint16_t lordTitleLevel = 0;
    SignedCount<std::vector<SQuestInfo>> quests;
    SignedCount<std::vector<SAchievementInfo>> achievements;
};
struct CMSG_UPDATE_QUEST {
    uint16_t length = 0, id = 3051;
    SQuestInfo quest;
};
struct CMSG_DELETE_QUEST {
    uint16_t length = 0, id = 3052;
    int32_t questId = 0;
};
struct CMSG_GAIN_REWARD_REQUEST {
    uint16_t length = 0, id = 3053;
    int32_t questId = 0;
};
struct CMSG_GAIN_REWARD_RSP {
    uint16_t length = 0, id = 3054;
    // The request names only the quest; the level in the return tells which step of it was meant.
    int32_t questId = 0, level = 0;
    // Starts at 0, so an unfilled return does not count as success, unlike results elsewhere where
    // 0 is the good case.
    uint8_t success = 0;
};
struct CMSG_UPDATE_QUEST_REQUEST {
    uint16_t length = 0, id = 3055;
    int32_t questType = 0, questParam = 0, progress = 0;
};
struct CMSG_GUIDE_TASKS_RECEIVE_REWARD_REQUEST {
    uint16_t length = 0, id = 3056;
};
struct CMSG_GUIDE_TASKS_RECEIVE_REWARD_RETURN {
    uint16_t length = 0, id = 3057;
    int32_t payload = 0;
};
struct CMSG_ACHIEVEMENT_RECEIVE_REWARD_REQUEST {
    uint16_t length = 0, id = 3058;
    int32_t achievementId = 0;
};
struct CMSG_ACHIEVEMENT_RECEIVE_REWARD_RETURN {
    uint16_t length = 0, id = 3059;
    int32_t achievementId = 0, level = 0, achievementScore = 0;
};
struct CMSG_POWER_TASK_REWARD_REQUEST {
    uint16_t length = 0, id = 3060;
    int32_t powerTaskId = 0;
    // The rule sets a count width of 4 and a read limit of 1000 for this list, so a longer one
    // does not fit the message.
    Ruled<std::vector<int32_t>, ListRule{.countWidth = 4, .readLimit = 1000}> subTaskIds;
    uint8_t claimAll = 0;
};
struct CMSG_POWER_TASK_REWARD_RETURN {
    uint16_t length = 0, id = 3061;
    int32_t powerTaskId = 0;
    List32<int32_t> subTaskIds;
    uint8_t stageCompleted = 0;
};
struct CMSG_POWER_TASKS_REQUEST {
    uint16_t length = 0, id = 3062;
};
struct CMSG_POWER_TASKS_RETURN {
    uint16_t length = 0, id = 3063;
    List32<PowerTasksClassData> powerTasks;
};
struct CMSG_UPTITLE_LORD_REQUEST {
    uint16_t length = 0, id = 3064;
};
struct CMSG_UPTITLE_LORD_RETURN {
    uint16_t length = 0, id = 3065;
    uint16_t lordTitleLevel = 0;
};
