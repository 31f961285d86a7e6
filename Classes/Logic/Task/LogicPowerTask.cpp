#include "Logic/Task/LogicPowerTask.h"

#include "Config/Building.h"
#include "Config/Text.h"
#include "Config/Xml/Quest.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/ScriptWords.h"

static const Power_tasksXml::Head* chapterOf(int id)
{
    return Power_tasksXml::singleton().getHeadByKey(id);
}

static bool isOf(const PowerTasksClassData& chapter, int type)
{
    const auto* row = chapterOf(chapter.powerTaskId);
    return row && row->Type == type;
}

void LogicPowerTask::init()
{
    receive(&LogicPowerTask::onTasks, &LogicPowerTask::onReward);
    listen(TaskCounts::singleton().changed, [this] { changed(); });
}

// What the server tells

void LogicPowerTask::onTasks(const CMSG_POWER_TASKS_RETURN& m)
{
    m_state.chapters = m.powerTasks;
    changed();
}

void LogicPowerTask::onReward(const CMSG_POWER_TASK_REWARD_RETURN& m)
{
    const auto chapter =
        std::ranges::find(m_state.chapters, m.powerTaskId, &PowerTasksClassData::powerTaskId);
    if (chapter != m_state.chapters.end()) {
        for (auto& task : chapter->subTasks)
            if (std::ranges::count(m.subTaskIds, task.subTaskId)) task.state = kClaimed;
        const auto* next = chapterOf(m.powerTaskId + 1);
        if (m.stageCompleted && !next) chapter->state = kClaimed;
        if (m.stageCompleted && next) {
            *chapter = {.powerTaskId = next->ID};
            for (const auto* task : next->getDataArr())
                chapter->subTasks.push_back({task->TasksID});
        }
    }
    if (const auto* row = chapterOf(m.powerTaskId)) {
        std::map<int, int64_t> gold;
        for (const int id : m.subTaskIds)
            if (const auto* task = row->getCellByKey(id); task && task->Golds) gold[kAttrGold] += task->Golds;
        m.stageCompleted ? flyGains(row->RewardItem, gold) : flyGains({}, gold);
    }
    changed();
}

// Tasks

std::vector<int> LogicPowerTask::getAllTaskType()
{
    std::vector<int> types;
    for (const auto* chapter : Power_tasksXml::singleton().getDataArr())
        if (!std::ranges::count(types, chapter->Type)) types.push_back(chapter->Type);
    return types;
}

int LogicPowerTask::getIdByType(int type) const
{
    const auto chapter = std::ranges::find_if(m_state.chapters, [&](auto& each) { return isOf(each, type); });
    return chapter == m_state.chapters.end() ? 0 : chapter->powerTaskId;
}

static std::string goalOf(int type, int subType)
{
    enum { kHeroesOfQuality = 12 };
    if (type == kTaskBuildingLevel) {
        const auto* building = CClientBuildingConfigManager::singleton().getInfo(subType, 1);
        return building ? tr(building->name_tid) : "";
    }
    return type == kHeroesOfQuality ? tr("hero_quality_" + std::to_string(subType)) : std::to_string(subType);
}

LogicPowerTask::PowerTaskInfo LogicPowerTask::getPowerTaskState(int chapter, int id) const
{
    const auto* head = chapterOf(chapter);
    const auto* task = head ? head->getCellByKey(id) : nullptr;
    if (!task) return {};
    PowerTaskInfo info{
        .progress = TaskCounts::singleton().get(head->Type, task->SubType),
        .target = task->Progress,
        .goalText = goalOf(head->Type, task->SubType)};
    if (info.progress >= std::max<int64_t>(info.target, 1)) info.state = kCanClaim;
    for (const auto& known : m_state.chapters)
        for (const auto& [taskId, state] : known.subTasks)
            if (known.powerTaskId == chapter && taskId == id && state == kClaimed) info.state = kClaimed;
    return info;
}

LogicPowerTask::State LogicPowerTask::getChapterState(int id) const
{
    const auto chapter = std::ranges::find(m_state.chapters, id, &PowerTasksClassData::powerTaskId);
    if (chapter == m_state.chapters.end()) return kInProgress;
    if (chapter->state == kClaimed) return kClaimed;
    return std::ranges::all_of(
               chapter->subTasks, [&](auto& task) { return getPowerTaskState(id, task.subTaskId).state; })
        ? kCanClaim
        : kInProgress;
}

bool LogicPowerTask::isCanReceived(int type) const
{
    return std::ranges::any_of(m_state.chapters, [&](const PowerTasksClassData& chapter) {
        return isOf(chapter, type) &&
            (getChapterState(chapter.powerTaskId) == kCanClaim ||
             std::ranges::any_of(chapter.subTasks, [&](auto& task) {
                 return getPowerTaskState(chapter.powerTaskId, task.subTaskId).state == kCanClaim;
             }));
    });
}

bool LogicPowerTask::isUnlocked()
{
    return PlotTaskManager::singleton().isMainUIFunctionUnlock(kFunction);
}

bool LogicPowerTask::isCanAllReceived() const
{
    return isUnlocked() &&
        std::ranges::any_of(getAllTaskType(), [this](int type) { return isCanReceived(type); });
}

bool LogicPowerTask::isCleared(int type) const
{
    return std::ranges::any_of(m_state.chapters, [&](const PowerTasksClassData& chapter) {
        return isOf(chapter, type) && chapter.state == kClaimed && !chapterOf(chapter.powerTaskId + 1);
    });
}

bool LogicPowerTask::isAllCleared() const
{
    return std::ranges::all_of(m_state.chapters, [](const PowerTasksClassData& chapter) {
        return !chapterOf(chapter.powerTaskId) ||
            (chapter.state == kClaimed && !chapterOf(chapter.powerTaskId + 1));
    });
}

// Requests

bool LogicPowerTask::requestPowerTaskReward(int type) const
{
    const int chapter = getIdByType(type);
    const auto* head = chapterOf(chapter);
    if (!head) return false;
    CMSG_POWER_TASK_REWARD_REQUEST request{.powerTaskId = chapter, .claimAll = 1};
    for (const auto* task : head->getDataArr())
        if (getPowerTaskState(chapter, task->TasksID).state == kCanClaim)
            request.subTaskIds.push_back(task->TasksID);
    return send(request);
}

bool LogicPowerTask::requestSubPowerTaskReward(int chapter, int task) const
{
    CMSG_POWER_TASK_REWARD_REQUEST request{.powerTaskId = chapter};
    request.subTaskIds.push_back(task);
    return send(request);
}

static const ScriptCondition s_isValid("PowerTaskValid", [](auto&) {
    return LogicPowerTask::singleton().isValid();
});

MADE_HERE(LogicPowerTask);
