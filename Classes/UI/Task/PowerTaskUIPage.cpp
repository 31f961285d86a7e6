#include "UI/Task/PowerTaskUIPage.h"

#include "App/AudioManager.h"
#include "Base/Format.h"
#include "Config/Text.h"
#include "Config/Xml/Quest.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Task/TaskRoute.h"
#include "UI/Task/TaskUI.h"

static constexpr int kTaken = 79;                           // a sound
static constexpr int kPowerFlash = 8042, kPowerGlow = 8052; // effects

static LogicPowerTask& powerTasks()
{
    return LogicPowerTask::singleton();
}

// One task

void PowerTaskCell::bindController()
{
    ui.localise("m_pTextReceive");
    ui.click("m_pButtonReceive", [this] {
        AudioManager::singleton().PlayEffect(kTaken);
        flash(ui.find(Name<>("m_pTextGold")), kPowerFlash);
        powerTasks().requestSubPowerTaskReward(m_task.chapter, m_task.task);
    });
}

void PowerTaskCell::show(const PowerTaskId& task)
{
    m_task = task;
    const auto* row = Power_tasksXml::singleton().getCellByKey(task.chapter, task.task);
    if (!row) return;
    const auto info = powerTasks().getPowerTaskState(task.chapter, task.task);
    const bool isClaimed = info.state == LogicPowerTask::kClaimed,
               canClaim = info.state == LogicPowerTask::kCanClaim;
    const std::string target = getFormatCount(info.target);
    ui.text("m_pTextName", "task_text", tr(row->TidName, target, info.goalText));
    ui.text("m_pTextProgress", "task_progress", getFormatCount(std::min(info.progress, info.target)), target);
    ui.percent("m_pLoadingBarBar", info.progress, info.target);
    ui.text("m_pTextGold", own, row->Golds);
    ui.show("m_pButtonReceive", !isClaimed);
    ui.allow("m_pButtonReceive", canClaim);
    ui.show("m_pImageCompleted", isClaimed);
    ui.image("m_pImageBg", canClaim ? "theme/cell_selected" : "theme/cell");
}

void PowerTaskCellPath::show(const PowerTaskPath& path)
{
    ui.text("m_pTextName", "task_text", tr(path.name));
    ui.click("m_pButtonGo", [path] {
        constexpr int kScreen = 1; // it may be these tasks' own
        const bool isOnTheWay =
            TaskRoute::go({path.skipType, path.skipValue, path.type, path.subType}, path.guide);
        TaskUI* tasks = TaskUI::_getDialog();
        if (tasks && isOnTheWay && path.guide > 0 && path.skipType != kScreen) tasks->closeUI();
    });
}

// The page

std::vector<Tab> PowerTaskUIPage::makeTabs()
{
    std::vector<Tab> tabs;
    for (int i = 1; i <= kMostTabs; ++i)
        tabs.push_back(
            {numbered("m_pButton_%d", i), numbered("m_pBtnText_%d", i), numbered("m_pImageBtn_%d", i), ""});
    return tabs;
}

void PowerTaskUIPage::bindController()
{
    ui.localise("Text_Receive", "m_pTextCompleted");
    const auto types = LogicPowerTask::getAllTaskType();
    ui.click("m_pButtonReceive", [this, types] {
        AudioManager::singleton().PlayEffect(kTaken);
        if (const Node* rewards = ui.find(Name<>("m_pPanelRewards")))
            for (const auto& reward : rewards->getChildren())
                flash(reward.get(), kPowerFlash);
        powerTasks().requestPowerTaskReward(types[size_t(m_tabs.current())]);
    });
    listen(powerTasks().changed, [this] { updateCurTable(); });
}

void PowerTaskUIPage::initController() // a kind may have nothing for the player
{
    const auto types = LogicPowerTask::getAllTaskType();
    const auto first = std::ranges::find_if(types, [](int type) { return powerTasks().getIdByType(type); });
    m_tabs.choose(first == types.end() ? 0 : int(first - types.begin()));
}

static std::vector<PowerTaskPath> pathsOf(const Power_tasksXml::Head& chapter) // each way once
{
    std::vector<PowerTaskPath> paths;
    for (const auto* task : chapter.getDataArr()) {
        const size_t count = std::min(
            {task->SkipType.size(), task->SkipValue.size(), task->SkipName.size(), task->GuideID.size()});
        for (size_t i = 0; i < count; ++i) {
            const PowerTaskPath path{task->SkipName[i], chapter.Type,       task->SubType,
                                     task->SkipType[i], task->SkipValue[i], task->GuideID[i]};
            if (std::ranges::none_of(paths, [&](auto& known) {
                    return known.skipType == path.skipType && known.skipValue == path.skipValue;
                }))
                paths.push_back(path);
        }
    }
    return paths;
}

void PowerTaskUIPage::updateCurTable()
{
    const auto types = LogicPowerTask::getAllTaskType();
    for (int tab = 0; tab < kMostTabs; ++tab) { // each is named after its chapter
        const int type = tab < int(types.size()) ? types[size_t(tab)] : 0;
        const auto* chapter = Power_tasksXml::singleton().getHeadByKey(powerTasks().getIdByType(type));
        ui.show(numbered("m_pButton_%d", tab + 1), chapter);
        ui.show(numbered("m_pImageTip_%d", tab + 1), chapter && powerTasks().isCanReceived(type));
        if (chapter) ui.text(numbered("m_pBtnText_%d", tab + 1), "task_text", tr(chapter->PowerName));
    }
    const auto tab = size_t(m_tabs.current());
    const int id = tab < types.size() ? powerTasks().getIdByType(types[tab]) : 0;
    const auto* chapter = Power_tasksXml::singleton().getHeadByKey(id);
    if (!chapter) return;
    ui.text("m_pTextTaskInfo", "task_text", tr(chapter->PowerText));
    if (std::exchange(m_chapter, id) != id) m_paths.clear(), m_tasks.clear(); // a new one begins at the top
    refill<PowerTaskCellPath>(m_paths, pathsOf(*chapter));
    std::vector<PowerTaskId> rows;
    for (const auto* task : chapter->getDataArr())
        rows.push_back({id, task->TasksID});
    refill<PowerTaskCell>(m_tasks, rows);

    const auto state = powerTasks().getChapterState(id);
    const bool isClaimed = state == LogicPowerTask::kClaimed;
    ui.show("m_pButtonReceive", !isClaimed);
    ui.allow("m_pButtonReceive", state == LogicPowerTask::kCanClaim);
    const Node* glow = ui.find(Name<>("m_pNodeEffect"));
    ui.show("m_pNodeEffect", state == LogicPowerTask::kCanClaim);
    if (glow && glow->isVisible() && glow->getChildren().empty()) ui.effect("m_pNodeEffect", kPowerGlow);
    ui.show("m_pTextCompleted", isClaimed);
    showRewards(ui.find(Name<>("m_pPanelRewards")), toRewards(chapter->RewardItem), {.side = 84});
    ui.gray("m_pPanelRewards", state != LogicPowerTask::kCanClaim);
}
