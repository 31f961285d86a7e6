#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Task/LogicPowerTask.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/MainUI/CMainUI.h"

static const HudBadge s_tasks("m_pTextMain_task_tip", [] {
    const auto& tasks = TaskDataManager::singleton();
    return tasks.getRewardQusetCount() + tasks.isDailyRewardCanGot() +
        LogicPowerTask::singleton().isCanAllReceived();
});

static const HudBadge s_mails("m_pTextCircle_0", [] {
    const auto& mails = CMailManager::singleton();
    size_t unread = 0;
    for (const int group : mails.getMailGroups())
        unread += mails.getUnreadCount(group);
    return int(unread);
});

// The next thing to do for the story; after it, the next quest

void CMainUI::updatePlotTask()
{
    const auto& plot = PlotTaskManager::singleton();
    const auto tasks = plot.getTasks();
    const bool isOver = tasks.empty() || tasks.front().status == PlotTaskManager::Status::Received;
    ui.gray("m_pLayerMap", !plot.isMainUIFunctionUnlock(1));
    ui.gray("m_pLayerBtn_Activity", !plot.isMainUIFunctionUnlock(13));
    for (const auto& [resource, function] : {std::pair(3, 20), {4, 21}}) // iron and silver
        for (const char* part :
             {"m_pImageMain_resource%d", "m_pTextMain_resource%d", "m_pimgMain_resource%d"})
            ui.show(numbered(part, resource), plot.isMainUIFunctionUnlock(function));
    ui.show("m_pImgTask_Ok", plot.isRewardCanReceive());
    if (isOver) return ui.text("m_pTextTask_Tips", "main_task_over");
    const auto& task = tasks.front();
    const std::string name = plot.getTaskNameText(task);
    if (task.status == PlotTaskManager::Status::Complete)
        return ui.text("m_pTextTask_Tips", "main_task_take", name);
    ui.text("m_pTextTask_Tips", "main_task_next", name, task.progress, task.target);
}

void CMainUI::updateChatNum()
{
    const auto& chat = ChatManager::singleton();
    const int groups = GroupChatManager::singleton().getTotalUnreadCount();
    showBadge(
        ui, "m_pTextChatNum", chat.getMainUIUnReadLeagueChat() + chat.getPersonalChatUnReadNum() + groups);
}

// The builders

static constexpr struct {
    const char *time, *text, *bar, *idle, *free;
} kWorkers[] = {
    {"m_pNorBuildTime", "m_pTextNorBuildTime", "m_pBarNorBuildTime", "m_pNorBuildFreeTitle",
     "m_pNorBuildFree"},
    {"m_pGoldBuildTime", "m_pTextGoldBuildTime", "m_pBarGoldBuildTime", "m_pGoldBuildFreeTitle",
     "m_pGoldBuildFree"}};

void CMainUI::updateWorkers()
{
    const auto& workers = CWorkerManger::singleton();
    for (int i = 0; i < int(std::size(kWorkers)); ++i) {
        const auto& [time, text, bar, idle, free] = kWorkers[i];
        const ClientWorkerInfo* worker = workers.getWorkerInfo(i);
        const CMainCityBuilding* building =
            worker ? CBuildingDataManager::singleton().getBuilding(worker->position) : nullptr;
        const bool isBusy = building && building->isBusy();
        const bool isHired = !i || (worker && worker->getTime() > 0);
        ui.show(time, isBusy);
        ui.show(idle, !isBusy);
        ui.show(free, isBusy && building->job().secondsLeft() <= GetMainPlayer()->getBuildingFreeTime());
        if (isBusy) showJob(ui, bar, text, own, building->job());
        if (i) {
            ui.show("m_pImgGoldHammer", !isHired);
            ui.text(idle, isHired ? "main_building_free" : "main_building_hire");
        }
    }
    m_queues.update();
}
