#include "Logic/Task/PlotTaskManager.h"

#include "Config/Text.h"
#include "Config/Xml/Unlock.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tip.h"
#include "Logic/Tutorial/CTutorialManager.h"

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
    m_state.received.insert(m.questIndex);
    taskRewarded(m.questIndex);
    refresh();
}

void PlotTaskManager::onAward(const CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW&)
{
    const int finished = m_state.chapter++;
    m_state.received.clear();
    chapterRewarded(finished);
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
    std::vector<int> done;
    for (const auto& task : getTasks())
        if (task.status == Status::Complete) done.push_back(task.row->TasksID + 10 * task.chapter);
    CTutorialManager::singleton().markPlotTaskDone(done);

    const bool isFirst = m_state.unlocked.empty(); // what is open at the login is no news
    for (const auto* row : Unlock_lvXml::singleton().getDataArr())
        if (isMainUIFunctionUnlock(row->ID) && m_state.unlocked.insert(row->ID).second && !isFirst)
            functionUnlocked(row->ID);
}

// Chapters and tasks

const Plot_quest_newXml::Head* PlotTaskManager::getChapter() const
{
    return Plot_quest_newXml::singleton().getHeadByKey(m_state.chapter);
}

bool PlotTaskManager::isChapterLock(int* neededCastle) const
{
    const auto* chapter = getChapter();
    if (neededCastle) *neededCastle = chapter ? chapter->BuildLv : 0;
    return chapter && castleLevel() < chapter->BuildLv;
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
    std::ranges::stable_sort(tasks, {}, &Task::status);
    return tasks;
}

std::string PlotTaskManager::getTaskNameText(const Task& task) const
{
    if (!task.row) return {};
    enum { kBeatMonster = 57, kGatherHours = 39, kHeroesOfLevel = 115 };
    const auto& row = *task.row;
    switch (row.Type) {
    case kBeatMonster: return tr(row.TidName, row.Progress, row.SubType);
    case kGatherHours: return tr(row.TidName, row.Progress / 3600, row.SubType);
    case kHeroesOfLevel: return tr(row.TidName, row.SubType);
    }
    return tr(row.TidName, row.Progress);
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
    row->Chapter ? showTip({.textId = "era_unlock_text3", .values = {std::to_string(row->Chapter)}})
                 : showTip({.textId = "era_unlock_text1", .values = {std::to_string(row->BuildLv)}});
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
         return plot.getChapterID() - int(plot.isChapterLock()) >= s.number("chapterID");
     }},
    {"ChapterEnd",
     [](auto& s) { return PlotTaskManager::singleton().getChapterID() > s.number("chapterID"); }},
    {"ChapterCanComplete",
     [](auto& s) {
         const auto& plot = PlotTaskManager::singleton();
         return plot.getChapterID() == s.number("chapterID") && plot.isChapterCanComplete();
     }},
};
