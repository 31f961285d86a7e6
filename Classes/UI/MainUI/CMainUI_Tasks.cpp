/*
 * Keeps the HUD's task line, its chat count and its two builders up to date, and feeds the badges
 * for tasks and mails. updatePlotTask shows the story's next task or hands over to updateQuest;
 * both end in showTask, which writes the line and changes the glow around it through adorn. A tap
 * on the line asks showsStory whether to open the story or go on with the quest. updateWorkers
 * redraws the builders and ends with updateFreeWorks, which can also run alone when only the time
 * has moved on.
 */
#include "Config/Client.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Chat/CChatBubbleManager.h"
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
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/MainUI/CMainUI.h"
#include "UI/Task/TaskRoute.h"

static const HudBadge s_tasks("m_pTextMain_task_tip", [] {
    const auto& tasks = TaskDataManager::singleton();
    // Ready boxes add one however many there are: 3 rewards and 2 ready boxes make 4 before the
    // last term is added.
    return tasks.getRewardQusetCount() + (tasks.getBoxes().countReady() > 0) +
        LogicPowerTask::singleton().isCanAllReceived();
});

static const HudBadge s_mails("m_pTextCircle_0", [] { // and talks, which stand among them
    const auto& mails = CMailManager::singleton();
    int unread = ChatManager::singleton().getPersonalChatUnReadNum() +
        GroupChatManager::singleton().getTotalUnreadCount();
    for (const int group : mails.getMailGroups())
        unread += int(mails.getUnreadCount(group));
    return unread;
});

// The next thing to do for the story; after it, and while it waits for the castle, the next quest

void CMainUI::updatePlotTask()
{
    const auto& plot = PlotTaskManager::singleton();
    // Stands before the early return, so the map button is also refreshed when a quest takes the
    // line.
    ui.gray("m_pLayerMap", !isOpenYet(kMapFunction));
    const auto* chapter = plot.getChapter();
    const auto tasks = plot.getTasks();
    // updateQuest decides on its own whether the line shows, so nothing else may be set before
    // leaving. Past this point there is at least one task for front().
    if (tasks.empty() || plot.isChapterLock()) return updateQuest();
    // The line belongs to the city: it shows only while the button leads away to the kingdom.
    ui.show("m_pLayerTask_Tips", m_wayTo == Place::Kingdom);
    const auto& task = tasks.front();
    const bool isDone = plot.isRewardCanReceive();
    // The first task speaks for the list: once it is Received, all count as taken and the line
    // names the chapter instead of a task.
    const bool areAllTaken = task.status == PlotTaskManager::Status::Received;
    const std::string name = areAllTaken ? tr(chapter->PowerName) : plot.getTaskNameText(task);
    if (isDone)
        showTask({"main_task_take", name}, isDone);
    else
        showTask({"main_task_next", name, task.progress, task.target}, isDone);
}

void CMainUI::updateQuest()
{
    const auto* quest = TaskDataManager::singleton().getNextShowRecommendQuest();
    const auto* chapter = PlotTaskManager::singleton().getChapter();
    // Without a quest the line still shows as long as there is a chapter to name.
    ui.show("m_pLayerTask_Tips", m_wayTo == Place::Kingdom && (quest || chapter));
    if (!quest) return showTask({"task_text", chapter ? tr(chapter->PowerName) : ""}, false);
    const std::string name = quest->config->getNameText(quest->level);
    const auto [progress, target] = quest->getShownProgress();
    if (quest->state == ClientQuestInfo::kComplete)
        showTask({"main_task_take", name}, true);
    else
        showTask({"main_task_next", name, getFormatCount(progress), getFormatCount(target)}, false);
}

void CMainUI::showTask(const FilledText& text, bool isDone)
{
    ui.text("m_pTextTask_Tips", text.get());
    ui.show("m_pImgTask_Ok", isDone);
    // Quests glitter only for those who are new to them.
    const bool isUsedToIt = !showsStory() &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) >
            CClientGlobalConfig::singleton().Quest.TownhallLV;
    // Being used to quests outweighs a finished one, which then has no glow either. With
    // TownhallLV 10, a castle of level 10 still has the glow and one of level 11 has not, unless
    // the line shows the story.
    const std::string glow = isUsedToIt ? "" : isDone ? "complete" : "autoplay";
    // exchange stores the new glow and returns the old one. If they are equal the effects are left
    // alone; adorn would throw them away and start them afresh at each update.
    if (glow == std::exchange(m_taskGlow, glow)) return;
    adorn("m_pNodeEffect_quest", glow.empty() ? 0 : 1095, glow.c_str());
    adorn("m_pNodeEffect_quest2", glow.empty() ? 0 : 1151);
}

void CMainUI::adorn(const char* name, int effect, const char* animation) // 0: not any more
{
    Node* place = ui.find(Name<>{name});
    if (!place) return;
    // Emptied first, so that repeated calls do not pile up effects; with effect 0 the place just
    // stays empty.
    place->removeAllChildren();
    if (IEffect* shown = IEffect::adorn(effect, place, animation)) shown->stir();
}

bool CMainUI::showsStory()
{
    const auto& plot = PlotTaskManager::singleton();
    const bool hasQuest = TaskDataManager::singleton().getNextShowRecommendQuest();
    // A locked chapter yields only if there is a quest to take its place. Locked and without a
    // quest, it still counts as the story, and a tap opens the story's screen.
    return !plot.isPlotCompleted() && !(plot.isChapterLock() && hasQuest);
}

void CMainUI::onTaskTipLayerClicked()
{
    // Whatever the tap leads to, the hint need not wait for it any longer.
    setWaitForClickPlotButton(false);
    if (showsStory()) return ScreenClasses::openOrTell("PlotTaskUI");
    if (const auto* quest = TaskDataManager::singleton().getNextShowRecommendQuest()) goOnWith(*quest);
}

void CMainUI::slideTask()
{
    constexpr float kArrow = 60;
    Node* task = ui.find(Name<>{"m_pLayerTask_Tips"});
    // A tap during the slide is ignored. The move starts from the present position, so a second
    // one begun halfway would leave the line at a wrong resting place.
    if (!task || task->getRunningActions()) return;
    m_isTaskOut = !m_isTaskOut;
    ui.show("m_pImageTask_Tips_Left", m_isTaskOut);
    ui.show("m_pImageTask_Tips_Right", !m_isTaskOut);
    const float way = task->getContentSize().w - kArrow;
    task->runAction(
        act::easeIn(act::moveTo(0.3f, task->getPosition() + Vec2{m_isTaskOut ? way : -way, 0}), 0.4f));
}

void CMainUI::updateChatNum()
{
    const auto& chat = ChatManager::singleton();
    const bool hasNewBubbles = CChatBubbleManager::singleton().getBubbleRedTipNum() > 0;
    // New bubbles add one, not their number. 60 world lines, 45 league lines and new bubbles make
    // 106, which is shown as 99 with the text for more.
    const int count = chat.getMainUIUnReadWorldChat() + chat.getMainUIUnReadLeagueChat() + hasNewBubbles;
    constexpr int kMost = 99;
    setBubbleUIStatus(
        ui.find(Name<Text>("m_pTextChatNum")), count > kMost ? "chat_num_more" : "tid_chat_main_channel_num",
        std::min(count, kMost), false);
}

// The builders

static constexpr struct {
    // The index of a row is the number of the builder, as getWorkerInfo takes it. The strings are
    // names of nodes in the layout, so they must change together with it.
    const char *time, *text, *bar, *idle, *free, *figure;
    int effect; // the man: he sleeps, or hammers
} kWorkers[] = {
    {"m_pNorBuildTime", "m_pTextNorBuildTime", "m_pBarNorBuildTime", "m_pNorBuildFreeTitle",
     "m_pNorBuildFree", "node_norBuildBtnEff", 8221},
    {"m_pGoldBuildTime", "m_pTextGoldBuildTime", "m_pBarGoldBuildTime", "m_pGoldBuildFreeTitle",
     "m_pGoldBuildFree", "node_goldBuildBtnEff", 8222}};

static const CMainCityBuilding* workOf(const ClientWorkerInfo* builder) // null: he is idle
{
    const CMainCityBuilding* building =
        builder ? CBuildingDataManager::singleton().getBuilding(builder->position) : nullptr;
    // A builder who has been sent to a place counts as idle until the building there is busy;
    // updateWorkers tells these two apart by isCalled.
    return building && building->isBusy() ? building : nullptr;
}

void CMainUI::updateFreeWorks()
{
    for (int i = 0; i < int(std::size(kWorkers)); ++i) {
        const auto* worker = CWorkerManger::singleton().getWorkerInfo(i);
        const auto* work = workOf(worker);
        ui.show(kWorkers[i].idle, !work);
        // The limit itself is included: with 300 s of free time, the sign appears when 300 s are
        // left, not at 301.
        ui.show(
            kWorkers[i].free, work && work->job().secondsLeft() <= GetMainPlayer()->getBuildingFreeTime());
    }
}

void CMainUI::updateWorkers()
{
    const auto& workers = CWorkerManger::singleton();
    for (int i = 0; i < int(std::size(kWorkers)); ++i) {
        const auto& [time, text, bar, idle, _, figure, effect] = kWorkers[i];
        const ClientWorkerInfo* worker = workers.getWorkerInfo(i);
        const CMainCityBuilding* building = workOf(worker);
        const bool isBusy = building;
        // The first builder is always there; the second only while his hired time lasts.
        const bool isHired = !i || (worker && worker->getTime() > 0);
        ui.show(time, isBusy);
        if (isBusy) showJob(ui, bar, text, own, building->job());
        adorn(figure, isHired ? effect : 0, isBusy ? "autoplay2" : "autoplay");
        // Hammer and glow exist for the second builder alone. Without this test the first, who is
        // always hired, would set them too.
        if (i) {
            ui.show("m_pImgGoldHammer", !isHired);
            ui.show("m_pNodeGoldWorkerEff", !isHired);
        }
        const bool isCalled = worker && !workers.isIdle(*worker); // to a place; there is no answer yet
        ui.text(
            idle,
            !isHired       ? "main_building_hire"
                : isCalled ? "main_builder_called"
                           : "main_builder_idle");
    }
    // Decides whether the idle text written above is visible at all, and whether a work can be
    // ended for nothing.
    updateFreeWorks();
    m_queues.update();
}
