#include "UI/Task/TaskTip.h"

#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Task/TaskRoute.h"

void TaskTipCell::show(const RewardInfo& reward)
{
    const SRewardLook look = lookOf(reward);
    ui.image("m_pImageIcon", look.icon);
    ui.text("m_pTextItemname", own, look.name);
    ui.text("m_pTextItemmun", own, getFormatCount(reward.count));
}

// A quest

void TaskTip::bindController()
{
    ui.click("Button_2", [this] { onButtonClicked(); });
    listen(tasks().questsChanged, [this] { onQuestDataChanged(); });
}

void TaskTip::initData(const int&)
{
    onQuestDataChanged();
}

void TaskTip::onQuestDataChanged()
{
    const auto* quest = tasks().getClientQuestInfo(data);
    if (!quest || quest->state == ClientQuestInfo::kFinished) return closeUI();
    const auto& config = *quest->config;
    const bool isComplete = quest->state == ClientQuestInfo::kComplete;
    ui.image("m_pImageIcon", config.Icon);
    ui.text("m_pTextTitle", own, config.getNameText(quest->level));
    ui.text("m_pTextLvtext", own, tr(config.Recommend ? "quest_recommend" : config.ClassTid));
    ui.text("Text_47", own, config.getInfoText(quest->level));
    ui.localise("Text_6");
    const auto [done, target] = quest->getShownProgress();
    ui.percent("m_pLoadingBarBar", done, target);
    ui.text("m_pTextProgress", own, getFormatCount(done), getFormatCount(target));
    ui.text("Text_7", isComplete || !config.SkipType ? "tid_quests_get_reward" : "tid_quests_achieved");
    ui.allow("Button_2", isComplete || config.SkipType);
    m_rewards.fill<TaskTipCell>(toRewards(quest->step->RewardItem, quest->step->RewardNature));
}

void TaskTip::onButtonClicked()
{
    const auto* quest = tasks().getClientQuestInfo(data);
    if (!quest) return;
    const bool isComplete = quest->state == ClientQuestInfo::kComplete;
    closeUI();
    if (!isComplete) {
        TaskRoute::go(targetOf(*quest->config), quest->config->GuideID);
        return;
    }
    tasks().requestTaskRewardByID(quest->questId);
}

// A task of the day

void TaskTipDailyUI::bindController()
{
    ui.localise("Text_7");
    ui.click("Button_2", [this] {
        const auto* task = CDailyTaskConfig::singleton().getConfigInfo(data);
        closeUI();
        if (task) TaskRoute::go(targetOf(*task), task->GuideID);
    });
    listen(tasks().dailyChanged, [this] { onQuestDataChanged(); });
}

void TaskTipDailyUI::initData(const int&)
{
    onQuestDataChanged();
}

void TaskTipDailyUI::onQuestDataChanged()
{
    const auto all = tasks().getDailyTasks();
    const auto task = std::ranges::find(all, data, [](const auto& each) { return each.config->ID; });
    if (task == all.end()) return closeUI();
    const auto& config = *task->config;
    ui.image("m_pImageIcon", config.Icon);
    ui.text("m_pTextLvtext", own, tr(config.TidName));
    ui.text("Text_47", own, tr(config.TidInfo, getFormatCount(config.Progress), config.Point));
    ui.text("m_pTextTimesProgress", own, task->count, config.Count);
    ui.text("m_pTextScoreProgress", own, task->getScore(), config.Count * config.Point);
    const bool isOpen = !task->isCompleted() && !task->isLocked;
    ui.allow("Button_2", isOpen && (config.SkipType || config.GuideID));
}
