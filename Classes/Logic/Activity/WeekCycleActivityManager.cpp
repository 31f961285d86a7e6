#include "Logic/Activity/WeekCycleActivityManager.h"

#include "Logic/Activity/CActivityManager.h"

void WeekCycleActivityManager::init()
{
    using Self = WeekCycleActivityManager;
    receive(&Self::onAction, &Self::onProgress, &Self::onAward);
}

static const Cycle_baseXml::Cell* weekOf(const CMSG_SYNC_WEEK_CYCLE_ACTION& action)
{
    return Cycle_baseXml::singleton().getCellByKey(int(action.cycleId));
}

unsigned WeekCycleActivityManager::getActivityId() const
{
    const auto* week = weekOf(m_state.action);
    return week ? unsigned(week->ActivityID) : 0;
}

EventTimes::Round WeekCycleActivityManager::getRound() const
{
    const auto& action = m_state.action;
    const auto* week = weekOf(action);
    if (!week) return {};
    return EventTimes{.begin = action.beginTime, .end = action.endTime, .beforeSec = week->showtime}.now();
}

std::vector<WeekCycleActivityManager::Task> WeekCycleActivityManager::getTasks() const
{
    std::vector<Task> tasks;
    const auto& action = m_state.action;
    const auto* theme = Cycle_taskXml::singleton().getHeadByKey(int(action.themeId));
    if (!theme) return tasks;
    for (const auto* row : theme->getDataArr()) {
        const auto* kind = lookUp(action.taskProgress, row->Type);
        const auto progress = kind ? lookUp(*kind, row->SubType, 0) : 0;
        tasks.push_back({row, progress, action.claimedTaskIds.count(row->Id) > 0});
    }
    return tasks;
}

int WeekCycleActivityManager::GetTatalCanClaimCount() const
{
    return int(std::ranges::count_if(getTasks(), &Task::isReady));
}

void WeekCycleActivityManager::onAction(const CMSG_SYNC_WEEK_CYCLE_ACTION& m)
{
    auto& list = CActivityManager::singleton();
    list.deleteAction(getActivityId());
    m_state.action = m;
    if (const unsigned event = getActivityId())
        list.insertAction({.activityId = event, .firstRoundTime = m.beginTime, .endTime = m.endTime}, [this] {
            return GetTatalCanClaimCount();
        });
    changed();
}

void WeekCycleActivityManager::onProgress(const CMSG_SYNC_WEEK_CYCLE_ONE_QUEST_INFO& m)
{
    for (const Task& task : getTasks())
        if (task.row->Type == int(m.taskKind) &&
            (!m.conditionKey || task.row->SubType == int(m.conditionKey)))
            m_state.action.taskProgress[task.row->Type][task.row->SubType] += int32_t(m.progressDelta);
    CActivityManager::singleton().refreshActivityTipNum();
    changed();
}

void WeekCycleActivityManager::onAward(const CMSG_WEEK_CYCLE_AWARD_RETURN& m)
{
    m_state.action.claimedTaskIds.insert(int32_t(m.taskId));
    CActivityManager::singleton().refreshActivityTipNum();
    changed();
    rewarded(m.rewards);
}
