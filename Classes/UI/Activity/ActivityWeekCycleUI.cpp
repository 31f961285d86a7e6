#include "UI/Activity/ActivityWeekCycleUI.h"

#include "Config/Activity.h"
#include "Logic/Activity/WeekCycleActivityManager.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Activity/EventTasks.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"

static WeekCycleActivityManager& week()
{
    return WeekCycleActivityManager::singleton();
}

void ActivityWeekCycleUI::bindController()
{
    listen(week().changed, [this] { refresh(); });
}

void ActivityWeekCycleUI::refresh()
{
    const auto round = week().getRound();
    if (!round.isSeen()) return closeAsOver(*this, round);
    showClock(ui, "m_pLeftTimeLab", round, [this] { refresh(); });
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(week().getActivityId())) {
        ui.text("m_pTitleLab", row->NameTid);
        ui.image("m_pActivityImage", row->Icon);
    }
    std::vector<SEventTask> tasks;
    for (const auto& task : week().getTasks())
        tasks.push_back(eventTask(*task.row, task.progress, task.isTaken, [id = task.row->Id] {
            week().requestWeekCycleAward(id);
        }));
    sortTasks(tasks);
    refillInPlace<EventTaskCell>(m_tasks, tasks);
}

static const EventScreen s_week(
    [](unsigned event) { return event == week().getActivityId(); },
    [](unsigned) { showUniqueDialog<ActivityWeekCycleUI>(); });
