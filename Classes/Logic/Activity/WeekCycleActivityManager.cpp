#include "Logic/Activity/WeekCycleActivityManager.h"

#include "Base/DateTime.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventDeeds.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/TaskCount.h"

void WeekCycleActivityManager::init()
{
    using Self = WeekCycleActivityManager;
    receive(&Self::onAction, &Self::onProgress, &Self::onAward);
    listen(EventDeeds::singleton().done, [this](int kind, int what, int64_t amount) {
        const bool isCounted = // the server counts all others
            kind == kTaskTraining || kind == kTaskTrainingOfType || kind == kTaskDonation;
        if (isCounted && getRound().isRunning()) addTaskProgress(kind, what, amount);
    });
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

// The theme that the castle's level chooses, if the server has named none. Its first digit is the week's number.
static int themeOf(const CMSG_SYNC_WEEK_CYCLE_ACTION& action)
{
    if (action.themeId) return int(action.themeId);
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    for (const auto* theme : Cycle_taskXml::singleton().getDataArr())
        if (std::to_string(theme->Theme).substr(0, 1) == std::to_string(action.cycleId) &&
            theme->Min_Lv <= castle && castle <= theme->Max_Lv)
            return theme->Theme;
    return 0;
}

std::vector<WeekCycleActivityManager::Task> WeekCycleActivityManager::getTasks() const
{
    std::vector<Task> tasks;
    const auto& action = m_state.action;
    const auto* theme = Cycle_taskXml::singleton().getHeadByKey(themeOf(action));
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
    if (!weekOf(m)) return; // of a later version
    auto& list = CActivityManager::singleton();
    list.deleteAction(getActivityId());
    m_state.action = m;
    chooseTheme();
    if (const unsigned event = getActivityId())
        list.insertAction(
            {.activityId = event,
             .firstRoundTime = m.beginTime,
             .endTime = m.endTime,
             .endNoticeMinutes = {5, 0}},
            {.tips = [this] { return GetTatalCanClaimCount(); }, .round = [this] { return getRound(); }});
    changed();
}

void WeekCycleActivityManager::chooseTheme() // as the week begins: it stays while the castle grows
{
    if (m_state.action.themeId || !getRound().isRunning()) return;
    m_state.action.themeId = uint32_t(themeOf(m_state.action));
    changed();
}

// The weeks follow each other by the age of the server, which tells a new one only at the next login.
void WeekCycleActivityManager::onNewDay()
{
    chooseTheme();
    const int64_t now = SSTimer::getServerTime();
    const auto& weeks = Cycle_baseXml::singleton();
    const auto* first = weeks.getCellByKey(1);
    const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    if (!m_state.action.beginTime || now < m_state.action.endTime || !first || !server) return;
    const auto mondayOf = [](int64_t time) { // 1970 began on a Thursday
        const int64_t day = time / kDaySec;
        return (day - (day + 3) % 7) * kDaySec;
    };
    int64_t start = mondayOf(server->openTime);
    const int64_t firstEnd = start + (first->Start_Day - 1) * kDaySec + first->event_time;
    if (first->Min_Time >= firstEnd - server->openTime) start += kWeekSec; // the first one would be too short
    const int64_t rotation = std::max<int64_t>(kWeekSec, int64_t(first->event_time) + first->Cycle_Time);
    for (int64_t monday = mondayOf(now); monday <= mondayOf(now) + kWeekSec; monday += kWeekSec) {
        const int64_t place = ((monday - start) % rotation + rotation) % rotation;
        const auto* week = weeks.getCellByKey(int(place / kWeekSec) + 1);
        if (!week) week = first;
        const int64_t begin = monday + (week->Start_Day - 1) * kDaySec, end = begin + week->event_time;
        if (now < end) return onAction({.cycleId = uint32_t(week->ID), .beginTime = begin, .endTime = end});
    }
}

void WeekCycleActivityManager::onProgress(const CMSG_SYNC_WEEK_CYCLE_ONE_QUEST_INFO& m)
{
    addTaskProgress(int(m.taskKind), int(m.conditionKey), m.progressDelta);
}

void WeekCycleActivityManager::addTaskProgress(int type, int subType, int64_t amount)
{
    std::set<int> counted; // several tasks may ask for the same
    for (const Task& task : getTasks()) {
        if (task.row->Type != type || (subType && task.row->SubType != subType)) continue;
        if (!counted.insert(task.row->SubType).second) continue;
        int32_t& progress = m_state.action.taskProgress[type][task.row->SubType];
        progress = int32_t(std::clamp<int64_t>(progress + amount, 0, INT32_MAX));
    }
    CActivityManager::singleton().refreshActivityTipNum();
    changed();
}

void WeekCycleActivityManager::onAward(const CMSG_WEEK_CYCLE_AWARD_RETURN& m)
{
    m_state.action.claimedTaskIds.insert(int32_t(m.taskId));
    CActivityManager::singleton().refreshActivityTipNum();
    changed();
    flyGains(m.rewards);
}

MADE_HERE(WeekCycleActivityManager);
