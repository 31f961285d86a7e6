#include "UI/Foundation/Events/EventTaskCell.h"

#include "Base/Format.h"
#include "UI/Foundation/Rewards/RewardItems.h"

void sortTasks(std::vector<SEventTask>& tasks)
{
    std::ranges::stable_sort(tasks, {}, [](const SEventTask& t) {
        return t.isTaken ? 2 : t.isDone() ? 0 : 1;
    });
}

void EventTaskCell::bindController()
{
    ui.localise("m_pTextClaim", "m_pTextGoto");
    ui.click("m_pClaimButton", [this] {
        if (const auto take = m_task.take) take();
    });
    ui.click("m_pGotoButton", [this] {
        if (const auto go = m_task.go) go(); // may close the screen
    });
}

void EventTaskCell::show(const SEventTask& task)
{
    m_task = task;
    const int64_t reached = std::min(task.progress, task.target);
    ui.text("m_pTitleLab", task.title.get());
    ui.text("m_pProgLab", "event_progress", getFormatCount(reached), getFormatCount(task.target));
    ui.percent("m_pLoadingBar", reached, task.target);
    const bool canTake = task.isDone() && !task.isTaken;
    ui.show("m_pClaimButton", !task.isTaken && (canTake || !task.go)); // grey where nothing leads to the task
    ui.allow("m_pClaimButton", canTake);
    ui.show("m_pGotoButton", !task.isDone() && !task.isTaken && task.go);
    ui.show("m_pClaimedImage", task.isTaken);
    showRewards(ui.find(Name<>("m_pRewardPanel")), task.rewards, {.side = 88, .perLine = 4});
}
