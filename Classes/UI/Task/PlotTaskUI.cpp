#include "UI/Task/PlotTaskUI.h"

#include "Config/Xml/Unlock.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Task/TaskRoute.h"

using Status = PlotTaskManager::Status;
static constexpr Name<> kReward{"m_pPanelItem"};

static PlotTaskManager& plot()
{
    return PlotTaskManager::singleton();
}

static const Opener s_plot([](ScreenOpeners& open) {
    open.listen(plot().taskRewarded, [](int task) {
        const auto* row = plot().getTask(plot().getChapterID(), task).row;
        if (row) RewardEffect::singleton().showReward(toRewards(std::vector{row->RewardItem}));
    });
    open.listen(plot().functionUnlocked, [](int function) {
        if (const auto* row = Unlock_lvXml::singleton().getCellByKey(function); row && row->Show)
            CSystemTip::showInfo(
                {.text = {row->FuncDes}, .title = {row->PowerName}, .icon = row->PicturePath});
    });
});

// One task

void PlotTaskCell::bindController()
{
    ui.localise("Text_Go", "Text_Receive");
    ui.click("m_pButtonGo", [this] { TaskRoute::go(targetOf(*m_task.row), m_task.row->GuideID); });
    ui.click("m_pButtonReceive", [this] {
        ui.enable("m_pButtonReceive", false);
        ItemManager::singleton().expectRewards();
        plot().requestCompleteQuest(getTaskID());
    });
}

void PlotTaskCell::show(const PlotTaskManager::Task& task)
{
    m_task = task;
    ui.text("m_pTextName", "task_text", plot().getTaskNameText(task));
    ui.text("m_pTextProgress", "task_progress", getFormatCount(task.progress), getFormatCount(task.target));
    ui.percent("m_pLoadingBar", task.progress, task.target);
    ui.show("m_pButtonGo", task.status == Status::InProgress && task.row->SkipType);
    ui.show("m_pButtonReceive", task.status == Status::Complete);
    ui.enable("m_pButtonReceive", true);
    ui.show("m_pImageCompleted", task.status == Status::Received);
    ui.image("m_pImageBg", task.status == Status::Complete ? "theme/cell_selected" : "theme/cell");
    showRewards(ui.find(kReward), toRewards(std::vector{task.row->RewardItem}), {.side = 90});
    ui.gray(kReward, task.status == Status::Received);
}

// The chapter

void PlotTaskUI::bindController()
{
    ui.localise("Text_Reward", "Text_Receive", "Text_TaskList");
    ui.click("m_pButtonReceive", [this] {
        ui.enable("m_pButtonReceive", false);
        ItemManager::singleton().expectRewards();
        plot().requestReceiveChapterAward();
    });
    listen(plot().tasksChanged, [this] { refreshUI(); });
    listen(plot().chapterRewarded, [this](int chapter) { onChapterRewarded(chapter); });
}

void PlotTaskUI::refreshUI()
{
    const auto* chapter = plot().getChapter();
    if (!chapter) return closeUI();
    int castle = 0;
    const bool isLocked = plot().isChapterLock(&castle);
    ui.text("m_pTextTitle", own, tr(chapter->Chapter));
    ui.text("m_pTextChapterTitle", own, tr(chapter->PowerName));
    ui.text("m_pTextChapterInfo", own, tr(chapter->PowerText));
    ui.image("m_pImageChapter", tr(chapter->PicturePath));
    ui.show("m_pPanelLock", isLocked);
    ui.show("m_pPanelContent", !isLocked);
    ui.text("m_pTextLock", own, castle);
    showInSlots(ui, "m_pLayout_%d", 5, toRewards(chapter->RewardItem, chapter->RewardNature));

    const auto tasks = plot().getTasks();
    const auto done = std::ranges::count_if(tasks, [](auto& t) { return t.status != Status::InProgress; });
    ui.text("m_pTextProgress", own, done, tasks.size());
    ui.percent("m_pLoadingBarChapter", done, int64_t(tasks.size()));
    m_tasks.fill<PlotTaskCell>(tasks);
    const bool canFinish = plot().isChapterCanComplete();
    ui.allow("m_pButtonReceive", canFinish);
}

void PlotTaskUI::onChapterRewarded(int id)
{
    if (const auto* chapter = Plot_quest_newXml::singleton().getHeadByKey(id))
        RewardEffect::singleton().showNewReward(toRewards(chapter->RewardItem, chapter->RewardNature));
    closeUI();
}

void PlotTaskUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const bool isGo = name.starts_with("go_"), isReceive = name.starts_with("receive_");
    if (!isGo && !isReceive) return IUniqueDialog::getWidgetAsync(name, found);
    const int task = std::atoi(name.c_str() + name.find('_') + 1);
    if (m_tasks.view())
        for (Widget* item : m_tasks.view()->getItems())
            if (auto* cell = dynamic_cast<PlotTaskCell*>(item); cell && cell->getTaskID() == task)
                return found(cell->ui.reader.FindWidget(isGo ? "m_pButtonGo" : "m_pButtonReceive"));
    found(nullptr);
}
