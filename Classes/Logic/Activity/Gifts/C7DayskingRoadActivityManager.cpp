#include "Logic/Activity/Gifts/C7DayskingRoadActivityManager.h"

#include "Base/DateTime.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventDeeds.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Task/TaskCount.h"

void C7DayskingRoadActivityManager::init()
{
    using Self = C7DayskingRoadActivityManager;
    receive(&Self::onInfo, &Self::onOne, &Self::onReward, &Self::onScoreReward);
    listen(EventDeeds::singleton().done, [this](int kind, int what, int64_t amount) {
        // the server counts the trained soldiers
        if (kind != kTaskTraining && getRound().isRunning()) addTaskProgress(kind, what, amount);
    });
    listen(TaskCounts::singleton().changed, [this] {
        if (getRound().isRunning()) change();
    });
}

EventTimes::Round C7DayskingRoadActivityManager::getRound() const
{
    return EventTimes{.begin = m_state.info.beginTime, .end = m_state.info.endTime}.now();
}

int C7DayskingRoadActivityManager::GetActivityDay() const
{
    const int64_t now = SSTimer::getServerTime(), begin = m_state.info.beginTime;
    if (!getBase() || !begin || now < begin) return 0;
    if (now >= m_state.info.endTime) return getBase()->TaskDays;
    return int(std::min<int64_t>(getBase()->TaskDays, now / kDaySec - begin / kDaySec + 1));
}

std::vector<C7DayskingRoadActivityManager::Theme> C7DayskingRoadActivityManager::GetDayThemeVector(
    int day) const
{
    std::vector<Theme> themes;
    for (const auto* row : Imperial_taskXml::singleton().getDataArr())
        if (row->Days == day && std::ranges::find(themes, row->Theme, &Theme::id) == themes.end())
            themes.push_back({row->Theme, row->ThemeName});
    return themes;
}

// What the player has or is counts. What he does counts from the road's beginning, whatever he did before.
static int64_t getOwnProgress(const Imperial_taskXml::Cell& task)
{
    constexpr int kCounted[] = {
        kTaskBuildings, kTaskBuildingLevel, kTaskTraining,        kTaskResearch, 19,  26,  48,  kTaskMonsters,
        kTaskGiveHelp,  kTaskHeroesOfLevel, kTaskHeroesWithStars, kTaskHeroes,   123, 124, 126, 128,
        kTaskHarvest};
    const bool isCounted = std::ranges::find(kCounted, task.Type) != std::end(kCounted);
    return isCounted ? TaskCounts::singleton().get(task.Type, task.SubType, task.Progress) : 0;
}

std::vector<C7DayskingRoadActivityManager::Task> C7DayskingRoadActivityManager::getTasks(
    int day, int theme) const
{
    std::vector<Task> tasks;
    for (const auto* row : Imperial_taskXml::singleton().getDataArr()) {
        if (row->Days != day || (theme != kAllThemes && row->Theme != theme)) continue;
        const int64_t progress = std::max(getOwnProgress(*row), lookUp(m_state.progress, row->Id, 0));
        tasks.push_back(
            {row, std::min<int64_t>(progress, row->Progress),
             m_state.info.claimedTaskIds.contains(uint32_t(row->Id))});
    }
    return tasks;
}

int C7DayskingRoadActivityManager::GetCanClaimCount(int day, int theme) const
{
    return day > GetActivityDay() ? 0 : int(std::ranges::count_if(getTasks(day, theme), &Task::isReady));
}

std::vector<C7DayskingRoadActivityManager::Task> C7DayskingRoadActivityManager::getOpenTasks() const
{
    std::vector<Task> open;
    for (int day = 1; day <= GetActivityDay(); ++day)
        for (const Task& task : getTasks(day))
            open.push_back(task);
    return open;
}

int C7DayskingRoadActivityManager::GetCompletedTaskCount() const
{
    return int(std::ranges::count_if(getOpenTasks(), &Task::isDone));
}

bool C7DayskingRoadActivityManager::isCanClaimTotal() const
{
    return getBase() && !GetKingRoadBoolScoreAward() && GetCompletedTaskCount() >= getBase()->Max_Score;
}

int C7DayskingRoadActivityManager::GetTatalCanClaimCount() const
{
    return int(std::ranges::count_if(getOpenTasks(), &Task::isReady)) + isCanClaimTotal();
}

void C7DayskingRoadActivityManager::request_KING_ROAD_SCORE_REWARD_REQUEST() const
{
    CMSG_KING_ROAD_SCORE_REWARD_REQUEST request;
    for (const Task& task : getOpenTasks())
        if (task.isReady()) request.taskIds.insert(uint32_t(task.row->Id));
    send(request);
}

void C7DayskingRoadActivityManager::change()
{
    changed();
    CActivityManager::singleton().refreshActivityTipNum();
}

void C7DayskingRoadActivityManager::onInfo(const CMSG_SYNC_KING_ROAD_QUEST_INFO& m)
{
    auto& list = CActivityManager::singleton();
    m_state = {.info = m};
    for (const auto* row : Imperial_taskXml::singleton().getDataArr())
        for (const auto& value : m.taskValues)
            if (row->Type == int(value.taskType) && row->SubType == int(value.taskSubType))
                m_state.progress[row->Id] = value.progress;
    list.deleteAction(GetKingRoadActivityID());
    if (m.endTime > SSTimer::getServerTime())
        list.insertAction(
            {.activityId = GetKingRoadActivityID(),
             .firstRoundTime = m.beginTime,
             .endTime = m.endTime,
             .endNoticeMinutes = {5, 0}},
            {.tips = [this] { return GetTatalCanClaimCount(); }, .round = [this] { return getRound(); }});
    changed();
}

void C7DayskingRoadActivityManager::addTaskProgress(int type, int subType, int64_t amount)
{
    for (const auto* row : Imperial_taskXml::singleton().getDataArr())
        if (row->Type == type && (!subType || row->SubType == subType)) m_state.progress[row->Id] += amount;
    change();
}

void C7DayskingRoadActivityManager::onReward(const CMSG_KING_ROAD_REWARD_RETURN& m)
{
    const bool isNew = m_state.info.claimedTaskIds.insert(uint32_t(m.taskId)).second;
    change();
    std::vector<NumberValue> rewards;
    if (const auto* row = Imperial_taskXml::singleton().getCellByKey(m.taskId); row && isNew)
        for (const auto& [item, count] : row->Reward)
            rewards.push_back({item, count});
    flyGains(rewards);
}

void C7DayskingRoadActivityManager::onScoreReward(const CMSG_KING_ROAD_SCORE_REWARD_RETURN& m)
{
    m_state.info.scoreRewardClaimed = 1;
    change();
    tellGains(m.rewards);
}

MADE_HERE(C7DayskingRoadActivityManager);
