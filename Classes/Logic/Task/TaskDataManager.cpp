#include "Logic/Task/TaskDataManager.h"

#include "App/AFAppEvent.h"
#include "App/CSystemEnvironment.h"
#include "App/GameFacts.h"
#include "Base/DateTime.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGlobalControl.h"
#include "Logic/Task/TaskCount.h"

void TaskDataManager::init()
{
    using Self = TaskDataManager;
    receive(
        &Self::onAllQuests, &Self::onQuest, &Self::onQuestGone, &Self::onQuestRewarded, &Self::onDaily,
        &Self::onDailyTask, &Self::onBox);
    auto& environment = CSystemEnvironment::singleton();
    m_isRatingAsked = environment.getGameSettings().googleStarShow.value_or(true);
    listen(environment.saving, [this](SStoredGameSettings& s) { s.googleStarShow = m_isRatingAsked; });
}

void TaskDataManager::setGoogleStarShow(bool on)
{
    if (std::exchange(m_isRatingAsked, on) != on) CSystemEnvironment::singleton().saveLacolFile();
}

// Quests

std::pair<int, int> ClientQuestInfo::getShownProgress() const
{
    const int unit = config->Type == kTaskGatherHours ? kHourSec : 1;
    return {
        (state == kComplete ? step->Progress : std::min(progress, step->Progress)) / unit,
        step->Progress / unit};
}

// Those that want praise for the game. The server's switches say whether they are shown, and whether they may pay.
struct Praise {
    explicit Praise(const ClientQuestInfo& quest)
    {
        const auto& control = CGlobalControl::singleton();
        isLike = quest.config->Type == TaskDataManager::kLikeQuest;
        isPraise = isLike || quest.config->Type == TaskDataManager::kRatingQuest;
        isShown = isLike ? control.getFbLikeShowFlag() : control.getShowGooglePraise();
        mayPay = isLike ? control.getFbGiftFlag() : control.getTaskGiftFlag();
        pays = !quest.step->RewardNature.empty();
    }
    bool isListed() const { return !isPraise || (isShown && mayPay && pays); }
    bool isAsked(bool isRatingAsked) const
    {
        return isPraise && isShown && mayPay == pays && (isLike || (isRatingAsked && !pays));
    }
    bool isPraise, isLike, isShown, mayPay, pays;
};

void TaskDataManager::take(const SQuestInfo& quest)
{
    const auto& table = QuestConfig::singleton();
    const ClientQuestInfo info{
        quest, table.getQuestConfigInfo(quest.questId), table.getQuestLvInfo(quest.questId, quest.level)};
    if (info.config && info.step)
        m_state.quests[quest.questId] = info;
    else
        m_state.quests.erase(quest.questId); // of a later version
}

void TaskDataManager::onAllQuests(const CMSG_SYN_ALL_QUEST& m)
{
    m_state.quests.clear();
    for (const auto& quest : m.quests)
        take(quest);
    std::erase_if(m_state.quests, [](const auto& quest) { return !Praise(quest.second).isListed(); });
    questsChanged();
}

void TaskDataManager::onQuest(const CMSG_UPDATE_QUEST& m)
{
    const bool isNew = !getClientQuestInfo(m.quest.questId);
    take(m.quest);
    if (const auto* quest = getClientQuestInfo(m.quest.questId)) {
        const Praise praise(*quest);
        if (isNew && quest->state == ClientQuestInfo::kInProgress && praise.isAsked(m_isRatingAsked))
            praiseAsked(*quest);
        if (!praise.isListed()) m_state.quests.erase(m.quest.questId);
    }
    questsChanged();
}

void TaskDataManager::onQuestGone(const CMSG_DELETE_QUEST& m)
{
    m_state.quests.erase(m.questId);
    questsChanged();
}

void TaskDataManager::onQuestRewarded(const CMSG_GAIN_REWARD_RSP& m)
{
    if (const auto* step = QuestConfig::singleton().getQuestLvInfo(m.questId, m.level); step && m.success)
        flyGains(step->RewardItem, step->RewardNature);
}

std::vector<const ClientQuestInfo*> TaskDataManager::getFirstOpen() const
{
    std::map<std::pair<bool, int>, std::vector<const ClientQuestInfo*>> classes; // the recommended first
    for (const auto& [id, quest] : m_state.quests)
        if (const auto* row = quest.config; quest.state != ClientQuestInfo::kFinished)
            classes[{!row->Recommend, row->Recommend ? 0 : row->Class}].push_back(&quest);
    std::vector<const ClientQuestInfo*> firsts;
    for (auto& [id, quests] : classes) {
        const auto isOnTop = [](auto* q) {
            return q->config->ShowFinish && q->state == ClientQuestInfo::kComplete;
        };
        std::ranges::stable_partition(quests, isOnTop);
        firsts.push_back(quests.front());
    }
    return firsts;
}

const ClientQuestInfo* TaskDataManager::getNextShowRecommendQuest() const
{
    const auto firsts = getFirstOpen();
    return firsts.empty() ? nullptr : firsts.front();
}

std::vector<const ClientQuestInfo*> TaskDataManager::getQuests() const
{
    auto quests = getFirstOpen();
    std::erase_if(quests, [](auto* quest) { return !quest->config->Visible; });
    const auto open =
        std::ranges::stable_partition(quests, [](auto* q) { return q->state == ClientQuestInfo::kComplete; });
    std::reverse(quests.begin(), open.begin()); // the latest that was finished comes first
    return quests;
}

int TaskDataManager::getRewardQusetCount() const
{
    return int(std::ranges::count_if(
        getFirstOpen(), [](auto* quest) { return quest->state == ClientQuestInfo::kComplete; }));
}

void TaskDataManager::requestTaskRewardByID(int id) const
{
    send(CMSG_GAIN_REWARD_REQUEST{.questId = id});
    if (id == 1) AFAppEvent::singleton().Quest_1();
}

// The day

void TaskDataManager::onDaily(const CMSG_SYN_DAILY_TASKS& m)
{
    m_state.daily = m;
    dailyChanged();
}

void TaskDataManager::onDailyTask(const CMSG_UPDATE_ONE_DAILY_TASKS& m)
{
    auto& tasks = m_state.daily.tasks;
    const auto task = std::ranges::find(tasks, m.taskId, &DailyTasksData::taskId);
    if (task != tasks.end()) task->progress = m.progress;
    m_state.daily.activityScore = int32_t(m.activityScore);
    dailyChanged();
}

void TaskDataManager::onBox(const CMSG_DAILY_TASKS_REWARD_RETURN& m)
{
    if (m.result || m.boxMask <= 0) return;
    m_state.daily.receivedBoxMask |= m.boxMask;
    boxReceived(int(std::bit_width(unsigned(m.boxMask))));
    dailyChanged();
}

std::vector<TaskDataManager::Daily> TaskDataManager::getDailyTasks() const
{
    std::vector<Daily> tasks;
    for (const auto& data : m_state.daily.tasks) {
        const auto* config = CDailyTaskConfig::singleton().getConfigInfo(int(data.taskId));
        const auto& month = CDailySignManager::singleton();
        const bool isMonthFull =
            month.getAllSignNum() > 0 && month.getCurrentIndex() >= month.getAllSignNum();
        if (!config || config->Hide || (config->Type == kTaskSign && isMonthFull)) continue;
        const bool isTooSmall = config->Limit.id > 0 &&
            TaskCounts::singleton().get(kTaskBuildingLevel, config->Limit.id) < config->Limit.value;
        const bool needsLeague = config->NeedAlliance > 0 && !GameFacts::singleton().leagueId();
        tasks.push_back({config, data.progress, isTooSmall || needsLeague, needsLeague});
    }
    std::ranges::sort(tasks, {}, [](const Daily& task) {
        return std::tuple(
            task.isLocked, task.isCompleted(), -task.getScore(), task.config->SortID, task.config->ID);
    });
    return tasks;
}

int64_t TaskDataManager::getDailyLeft(int64_t laterSec) const
{
    const int64_t left = (getDailyEnd() + laterSec - SSTimer::getServerTime()) % kDaySec;
    return left > 0 ? left : left + kDaySec;
}

RewardSteps TaskDataManager::getBoxes() const
{
    RewardSteps boxes(getDailyScore(), uint32_t(m_state.daily.receivedBoxMask));
    for (const auto& [id, box] : CDailyTaskRewardConfig::singleton().getConfigInfo())
        boxes.add(id, box.Point, box.RewardItem);
    return boxes;
}

void TaskDataManager::requestDailyTaskRewardByID(int box) const
{
    send(CMSG_DAILY_TASKS_REWARD_REQUEST{.boxMask = 1 << (box - 1)});
    AFAppEvent::singleton().TaskReward2(box);
}

MADE_HERE(TaskDataManager);
