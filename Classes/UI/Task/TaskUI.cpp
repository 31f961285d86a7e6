#include "UI/Task/TaskUI.h"

#include "App/GameFacts.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Rewards/TellReward.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Store/CGiftPackPopUI.h"
#include "UI/Task/TaskRoute.h"
#include "UI/Task/TaskTip.h"

static Rewards rewardsOf(const DailyTaskRewardCfgInfo& box) // with what events for all players add
{
    const auto more = CActivityManager::singleton().getDailyBoxGains(box.ID);
    Rewards rewards = toRewards(box.RewardItem, box.RewardNature);
    for (const RewardInfo& reward : toRewards(more.items, more.natures))
        rewards.push_back(reward);
    return rewards;
}

// A reward may come when no screen is open.
static const Opener s_rewards([](ScreenOpeners& open) {
    open.listen(tasks().boxReceived, [](int id) {
        if (const auto* box = CDailyTaskRewardConfig::singleton().getConfigInfo(id))
            tellReward(rewardsOf(*box));
    });
});

static bool isPowerOpen()
{
    return LogicPowerTask::isUnlocked() && !LogicPowerTask::singleton().isAllCleared();
}

static const HudButton s_power(
    "m_pPowerUp", [] { return isPowerOpen() && !KingdomMapView::singleton().isOpen(); },
    [] { showUniqueDialog<TaskUI>(TaskUI::kPower); });

// Quests

void TaskCell::bindController()
{
    ui.localise("m_pTextAchieved", "m_pTextInfo");
    for (const char* button : {"m_pButtonAchieved", "m_pButtonInfo"})
        ui.click(button, [this] { onClicked(); });
    ui.click("Image_80", [this] { showUniqueDialog<TaskTip>(m_quest); });
}

void TaskCell::show(const ClientQuestInfo* quest)
{
    m_quest = quest->questId;
    const bool isComplete = quest->state == ClientQuestInfo::kComplete;
    const auto [progress, target] = quest->getShownProgress();
    ui.image("m_pImageIcon", quest->config->Icon);
    ui.text("m_pTextLvtext", "task_text", quest->config->getNameText(quest->level));
    ui.text("m_pTextInfotext", "task_info", quest->config->getInfoText(quest->level));
    ui.text("m_pTextBarmun", "task_progress", getFormatCount(progress), getFormatCount(target));
    ui.percent("m_pLoadingBarBar", progress, target);
    ui.show("m_pButtonAchieved", isComplete || !quest->config->SkipType);
    ui.allow("m_pButtonAchieved", isComplete);
    ui.show("m_pButtonInfo", !isComplete && quest->config->SkipType);
    ui.image("m_pImageBg", isComplete ? "theme/cell_selected" : "theme/cell");
    showInSlots(ui, "m_pItem%d", 4, toRewards(quest->step->RewardItem, quest->step->RewardNature), 0);
}

void TaskCell::onClicked()
{
    const auto* quest = tasks().getClientQuestInfo(m_quest);
    if (!quest) return;
    if (quest->state == ClientQuestInfo::kComplete) {
        constexpr int kFlash = 8044, kSlots = 4;
        ui.await<CMSG_GAIN_REWARD_RSP>("m_pButtonAchieved");
        for (int i = 0; i < kSlots; ++i)
            flash(ui.find(Name<>(numbered("m_pItem%d", i))), kFlash);
    }
    goOnWith(*quest);
}

// The day

static constexpr int kBuyPack = 75; // a task

namespace {
// Whom a task of the day has led away finds them again when he comes back for the next one.
struct WayBack final : Single<WayBack> {
    int page = TaskUI::kQuests;
};
} // namespace

void TaskDailyCell::bindController()
{
    ui.localise("Text_Go", "Text_Value");
    ui.click("m_pButtonGo", [this] {
        WayBack::singleton().page = TaskUI::kDaily;
        if (!m_config->NeedAlliance || GameFacts::singleton().leagueId())
            return void(TaskRoute::go(targetOf(*m_config), m_config->GuideID));
        ScreenClasses::openOrTell("League"); // he has left it meanwhile
        if (auto* screen = TaskUI::_getDialog()) screen->closeUI();
    });
    ui.click("m_pBtnInfo", [this] { showUniqueDialog<TaskTipDailyUI>(m_config->ID); });
}

void TaskDailyCell::show(const TaskDataManager::Daily& task)
{
    m_config = task.config;
    const bool isDone = task.isCompleted(), isLocked = task.isLocked && !isDone;
    ui.image("Image_Icon", m_config->Icon);
    ui.text("m_pTextTitle", lockedText(FilledText("task_text", tr(m_config->TidName)).get(), isLocked));
    const std::string info = !isLocked
        ? tr(m_config->TidInfo, getFormatCount(m_config->Progress), m_config->Point)
        : task.needsLeague ? tr("daily_tasks_limit_no_guild")
                           : tr(m_config->TidLimit, m_config->Limit.value);
    ui.text("m_pTextDescription", lockedText(FilledText("task_info", info).get(), isLocked));
    const int done = std::min(task.count, m_config->Count);
    ui.text("m_pTextScore", own, done * m_config->Point, m_config->Count * m_config->Point);
    ui.text("m_pTextProgress", "task_progress", done, m_config->Count);
    ui.show("m_pImageStar", !isLocked);
    ui.show("m_pTextScore", !isLocked);
    ui.show("m_pTextProgress", !isLocked);
    const bool isOpen = !isDone && !isLocked, isPack = m_config->Type == kBuyPack;
    ui.show("m_pButtonGo", isOpen && !isPack && (m_config->SkipType || m_config->GuideID));
    ui.show("m_pButtonCost", isOpen && isPack);
    if (isPack) {
        showPackPrice(ui, m_config->SubType);
        ui.allow("m_pButtonCost", true); // also without a price: it only leads to the pack
        ui.click("m_pButtonCost", [pack = m_config->SubType] { showUniqueDialog<CGiftPackPopUI>({pack}); });
    }
    ui.show("m_pPanelCompleted", isDone);
    ui.show("m_pPanelValue", m_config->Value > 0);
    ui.show("m_pPanelLocked", isLocked);
    ui.gray("Panel_1", isLocked);
}

void TaskUI::bindController()
{
    ui.localise("m_pTextTitle", "Text_62", "m_pTextEmpty");
    join(CUserManager::singleton(), this);
    listen(tasks().questsChanged, [this] { refreshQuests(); });
    listen(tasks().dailyChanged, [this] { refreshDaily(); });
    listen(packs().changed, [this] { refreshDaily(); });
    listen(LogicPowerTask::singleton().changed, [this] { refreshPower(); });
    // Not at the tap: what went with a lost line would seem to have come.
    listen(RewardEffect::singleton().shown, [this](const RewardInfo& reward, Node& from) {
        if (reward.type == RewardInfo::Attribute) flyResource(&from, reward.id);
    });
    ui.click("m_pPanelLock", [] { PlotTaskManager::singleton().tellHowToUnlock(LogicPowerTask::kFunction); });
    refreshQuests();
    refreshDaily();
    refreshPower();
}

void TaskUI::initData(const int& page)
{
    const int before = std::exchange(WayBack::singleton().page, kQuests);
    m_tabs.choose(page ? page : before);
}

void TaskUI::onMainPlayerAttrChange(int attribute, int64_t before, int64_t now, int)
{
    showChange(*this, ui, attribute, before, now);
}

void TaskUI::refreshPower()
{
    const auto& power = LogicPowerTask::singleton();
    ui.show("m_pButton_3", !power.isAllCleared() || m_tabs.current() == kPower);
    ui.show("m_pPanelLock", !LogicPowerTask::isUnlocked());
    ui.show("m_pImageNum_3", power.isCanAllReceived());
}

void TaskUI::showPower()
{
    Node* panel = ui.find(Name<>("Panel_power"));
    if (m_power || !panel) return;
    m_power = makeCell<PowerTaskUIPage>();
    if (!m_power) return;
    m_power->setContentSize(panel->getContentSize());
    panel->addChild(m_power);
}

void TaskUI::refreshQuests()
{
    const auto* first = tasks().getClientQuestInfo(m_first);
    if (!m_first && (first = tasks().getNextShowRecommendQuest())) m_first = first->questId;
    if (first && first->state == ClientQuestInfo::kFinished) first = nullptr;
    // As in the list, a taken one leaves a gap until he rests: the next one would come under his finger.
    if (m_first && !first)
        UIManager::singleton().whenAtRest(*this, [this] {
            m_first = 0;
            refreshQuests();
        });
    auto others = tasks().getQuests();
    std::erase(others, first);
    refillInPlace<TaskCell>(m_quests, others);
    Node* panel = ui.find(Name<>("m_pPanelRecommend"));
    if (!m_recommended && panel && (m_recommended = makeCell<TaskCell>())) panel->addChild(m_recommended);
    ui.show("m_pPanelRecommend", first);
    ui.show("m_pTextEmpty", !first && others.empty());
    if (first && m_recommended) m_recommended->show(first);
    showDot(ui, "m_pTextNum_1", tasks().getRewardQusetCount());
}

void TaskUI::refreshDaily()
{
    refillInPlace<TaskDailyCell>(m_daily, tasks().getDailyTasks());
    const auto boxes = tasks().getBoxes();
    std::vector<BoxLook> looks;
    for (const RewardStep& box : boxes.all()) {
        const auto* row = CDailyTaskRewardConfig::singleton().getConfigInfo(box.id);
        looks.push_back({row->BoxType, row->EffectID, true});
    }
    ui.show("m_pImageNum_2", boxes.countReady());
    m_boxes.show(
        boxes, [this](const RewardStep& box, const BoxLook&) { onBoxClicked(box); }, looks);
    ui.text("m_pTextScorenum", own, tasks().getDailyScore());
    ui.countdown("m_pTextTimenum", own, tasks().getDailyLeft(), [this] { refreshDaily(); });
}

void TaskUI::onBoxClicked(const RewardStep& box)
{
    if (box.state == RewardStep::Ready) return tasks().requestDailyTaskRewardByID(box.id);
    const auto* row = CDailyTaskRewardConfig::singleton().getConfigInfo(box.id);
    RewardEffect::singleton().showRewardCustomise(
        rewardsOf(*row), tr("task_box_title", tr(row->BoxName), row->Point), RewardEffect::Rays::Off,
        [isTaken = box.state == RewardStep::Taken](NewRewardEffect& window) {
            window.ui.text("m_pTextGet", isTaken ? "task_box_was_inside" : "task_box_inside");
        });
}
