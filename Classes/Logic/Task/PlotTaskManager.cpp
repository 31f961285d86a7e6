#include "Logic/Task/PlotTaskManager.h"

#include "Config/Building.h"
#include "Config/Research.h"
#include "Config/Text.h"
#include "Config/Xml/Unlock.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tip.h"
#include "Logic/Tutorial/CTutorialManager.h"

// Clients of the first version know chapters that open with every castle, and the next ones don't mark finished tasks.
static constexpr int kLastOfFirstVersion = 1'079'999, kLastWithoutMarks = 2'000'199;

static int64_t clientVersion()
{
    return GetMainPlayer()->getExtraAttr(kExtraClientVersion);
}

static int64_t castleLevel()
{
    return TaskCounts::singleton().get(kTaskBuildingLevel, kCastle);
}

void PlotTaskManager::init()
{
    using Self = PlotTaskManager;
    receive(&Self::onInfo, &Self::onCompleted, &Self::onAward, &Self::onFlags);
    listen(TaskCounts::singleton().changed, [this] { refresh(); });
}

// What the server tells

void PlotTaskManager::onInfo(const CMSG_SYNC_PLOT_QUEST_INFO_NEW& m)
{
    m_state.isKnown = true;
    m_state.chapter = m.chapterId;
    m_state.flags = m.questFlags;
    m_state.received = m.completedQuests;
    refresh();
}

void PlotTaskManager::onCompleted(const CMSG_PLOT_QUEST_COMPLETED_NEW& m)
{
    const bool isNew = m_state.received.insert(m.questIndex).second;
    const auto* row = getTask(getChapterID(), m.questIndex).row;
    if (isNew && row) flyGains(std::vector{row->RewardItem});
    refresh();
}

void PlotTaskManager::onAward(const CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW&)
{
    std::map<int, int64_t> items, resources;
    for (const Task& task : getTasks()) // the server gives those, too, that the player has not taken himself
        if (task.status != Status::Received) items[task.row->RewardItem.id] += task.row->RewardItem.count;
    if (const auto* chapter = getChapter()) {
        for (const auto& [id, count] : chapter->RewardItem)
            items[int(id)] += count;
        for (const auto& [id, amount] : chapter->RewardNature)
            resources[int(id)] += amount;
    }
    const int finished = m_state.chapter++;
    m_state.received.clear();
    chapterRewarded(finished);
    tellGains(items, resources);
    raise("ChapterEnd");
    refresh();
}

void PlotTaskManager::onFlags(const CMSG_PLOT_QUEST_CHANGE_FLAG_NEW& m)
{
    m_state.flags |= m.questFlags;
    refresh();
}

void PlotTaskManager::refresh()
{
    if (!isInfoValid()) return;
    tasksChanged();
    markTasks();

    const bool isFirst =
        !std::exchange(m_state.isUnlockedKnown, true); // what is open at the login is no news
    for (const auto* row : Unlock_lvXml::singleton().getDataArr())
        if (isMainUIFunctionUnlock(row->ID) && m_state.unlocked.insert(row->ID).second && !isFirst)
            functionUnlocked(row->ID);
}

void PlotTaskManager::markTasks() const // the tutorials know them by the numbers of their chapters
{
    if (clientVersion() <= kLastWithoutMarks || isPlotCompleted()) return;
    std::vector<int> done;
    for (const auto* chapter : Plot_quest_newXml::singleton().getDataArr())
        for (const auto* task : chapter->getDataArr())
            if (chapter->ID >= getUnlockChapterID() &&
                getTask(chapter->ID, task->TasksID).status == Status::Complete)
                done.push_back(task->TasksID + 10 * chapter->ID);
    CTutorialManager::singleton().markPlotTaskDone(done);
}

// Chapters and tasks

const Plot_quest_newXml::Head* PlotTaskManager::getChapter() const
{
    return Plot_quest_newXml::singleton().getHeadByKey(m_state.chapter);
}

bool PlotTaskManager::isChapterLock(int* neededCastle) const
{
    const auto* chapter = getChapter();
    const int needed = !chapter ? 0 : clientVersion() <= kLastOfFirstVersion ? 1 : chapter->BuildLv;
    if (neededCastle) *neededCastle = needed;
    return castleLevel() < needed;
}

int PlotTaskManager::getUnlockChapterID() const
{
    return getChapter() ? m_state.chapter - int(isChapterLock()) : 0;
}

PlotTaskManager::Task PlotTaskManager::getTask(int chapter, int id) const
{
    Task task{Plot_quest_newXml::singleton().getCellByKey(chapter, id), chapter};
    if (!task.row) return task;
    const auto& counts = TaskCounts::singleton();
    const int64_t count = counts.get(task.row->Type, task.row->SubType, task.row->Progress);
    const bool isDone = count >= task.row->Progress;
    const bool isRewarded =
        chapter < m_state.chapter || (chapter == m_state.chapter && m_state.received.contains(uint8_t(id)));
    task.status = isRewarded ? Status::Received : isDone ? Status::Complete : Status::InProgress;
    task.target = counts.isYesOrNo(task.row->Type) ? 1 : task.row->Progress;
    task.progress = isRewarded || isDone ? task.target : task.target == 1 ? 0 : count;
    return task;
}

std::vector<PlotTaskManager::Task> PlotTaskManager::getTasks() const
{
    std::vector<Task> tasks;
    if (const auto* chapter = getChapter())
        for (const auto* row : chapter->getDataArr())
            tasks.push_back(getTask(chapter->ID, row->TasksID));
    std::ranges::stable_sort(
        tasks, {}, [](const Task& task) { return std::pair(task.status, task.row->TasksID); });
    return tasks;
}

std::string PlotTaskManager::getTaskNameText(const Task& task) const
{
    if (!task.row) return {};
    enum { kToBuilding = 2, kToFreePlot = 5 }; // ways
    const auto& row = *task.row;
    const std::string target = getFormatCount(row.Progress);
    switch (row.Type) {
    case kTaskMonsters: return tr(row.TidName, target, row.SubType);
    case kTaskGatherHours: return tr(row.TidName, getFormatCount(row.Progress / 3600), row.SubType);
    case kTaskHeroesOfLevel:
    case kTaskHeroesWithStars:
    case kTaskHeroes: return tr(row.TidName, row.SubType);
    }
    if (row.SkipType != kToBuilding && row.SkipType != kToFreePlot) return tr(row.TidName, target);
    if (row.Type == kTaskResearch) {
        const auto* research = ScienceConfig::singleton().getScienceInfoByScienceId(row.SkipValue);
        return tr(row.TidName, target, research ? tr(research->Tid) : "");
    }
    const auto* building = CClientBuildingConfigManager::singleton().getInfo(row.SkipValue, 1);
    return tr(row.TidName, target, building ? tr(building->name_tid) : "");
}

bool PlotTaskManager::isChapterCanComplete() const
{
    return getChapter() && !isChapterLock() &&
        std::ranges::none_of(getTasks(), [](auto& task) { return task.status == Status::InProgress; });
}

bool PlotTaskManager::isRewardCanReceive() const
{
    return isChapterCanComplete() || (!isChapterLock() && std::ranges::any_of(getTasks(), [](auto& task) {
               return task.status == Status::Complete;
           }));
}

void PlotTaskManager::requestCompleteQuest(int task) const
{
    send(CMSG_PLOT_QUEST_COMPLETED_NEW{.questIndex = uint8_t(task)});
}

void PlotTaskManager::requestReceiveChapterAward() const
{
    send(CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW{.chapterId = uint8_t(m_state.chapter)});
}

// Functions of the main screen

bool PlotTaskManager::isMainUIFunctionUnlock(int function) const
{
    const auto* row = Unlock_lvXml::singleton().getCellByKey(function);
    if (!row) return true;
    if (row->Chapter) return m_state.chapter > row->Chapter;
    return castleLevel() >= row->BuildLv;
}

void PlotTaskManager::tellHowToUnlock(int function) const
{
    const auto* row = Unlock_lvXml::singleton().getCellByKey(function);
    if (!row) return;
    if (!row->Chapter)
        return showTip({.textId = "era_unlock_text1", .values = {std::to_string(row->BuildLv)}});
    showTip(
        {.textId = "ui_show_simple_1",
         .values = {
             tr("era_unlock_text3", row->Chapter) + " " +
             tr("conquer_unlock_4", m_state.chapter - 1, row->Chapter)}});
}

// What the server tells by flags
template <int Flag>
static bool isFlagSet(int, int)
{
    return PlotTaskManager::singleton().isQuestSuccess(Flag);
}

static const TaskCount s_flags[] = {{28, isFlagSet<0x01>},  {103, isFlagSet<0x02>}, {82, isFlagSet<0x04>},
                                    {119, isFlagSet<0x08>}, {120, isFlagSet<0x10>}, {123, isFlagSet<0x20>},
                                    {124, isFlagSet<0x40>}, {11, isFlagSet<0x80>}};

static const ScriptCondition s_chapters[] = {
    {"ChapterOpen",
     [](auto& s) {
         const auto& plot = PlotTaskManager::singleton();
         return plot.getUnlockChapterID() >= s.number("chapterID");
     }},
    {"ChapterEnd",
     [](auto& s) { return PlotTaskManager::singleton().getChapterID() > s.number("chapterID"); }},
    {"ChapterCanComplete",
     [](auto& s) {
         const auto& plot = PlotTaskManager::singleton();
         return plot.getChapterID() == s.number("chapterID") && plot.isChapterCanComplete();
     }},
    {"TaskRewarded",
     [](auto& s) {
         const auto task = PlotTaskManager::singleton().getTask(s.number("chapterID"), s.number("task"));
         return task.status == PlotTaskManager::Status::Received;
     }},
};

MADE_HERE(PlotTaskManager);
