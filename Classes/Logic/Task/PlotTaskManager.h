#pragma once
#include "Config/Xml/Quest.h"
#include "Logic/Manager.h"
#include "Protocol/Tasks/PlotTaskMsg.h"

// The chapters of the story: the server knows the chapter and what was rewarded, the progress is counted here. Chapters
// also open functions of the main screen.
class PlotTaskManager final : public Manager<PlotTaskManager> {
public:
    enum class Status { Complete = 1, InProgress, Received };
    struct Task {
        const Plot_quest_newXml::Cell* row = nullptr;
        int chapter = 0;
        Status status = Status::InProgress;
        int64_t progress = 0, target = 1;
    };
    Signal<> tasksChanged;
    Signal<int> chapterRewarded; // that one; the next is the current one now
    Signal<int> functionUnlocked;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    bool isInfoValid() const { return m_state.isKnown; } // the server has told it
    int getChapterID() const { return m_state.chapter; }
    const Plot_quest_newXml::Head* getChapter() const; // null: the story is over
    bool isPlotCompleted() const { return isInfoValid() && !getChapter(); }
    bool isChapterLock(int* neededCastle = nullptr) const;
    int getUnlockChapterID() const;     // the one whose tasks can be done; 0: none is left
    bool isChapterCanComplete() const;  // all of its tasks are done
    std::vector<Task> getTasks() const; // of the chapter; complete ones first, rewarded ones last
    Task getTask(int chapter, int task) const;
    std::string getTaskNameText(const Task& task) const;
    bool isRewardCanReceive() const;
    bool isQuestSuccess(int flags) const { return (m_state.flags & flags) > 0; }

    void requestCompleteQuest(int task) const;
    void requestReceiveChapterAward() const;
    void requestLeagueHelp() const { send(CMSG_PLOT_QUEST_LEGUE_HELP{}); }

    // Functions of the main screen, by their row in the table of unlocks
    bool isMainUIFunctionUnlock(int function) const;
    void tellHowToUnlock(int function) const; // a tip

private:
    void onInfo(const CMSG_SYNC_PLOT_QUEST_INFO_NEW& m);
    void onCompleted(const CMSG_PLOT_QUEST_COMPLETED_NEW& m);
    void onAward(const CMSG_PLOT_QUEST_RECEIVE_AWARD_NEW& m);
    void onFlags(const CMSG_PLOT_QUEST_CHANGE_FLAG_NEW& m);
    void refresh();
    void markTasks() const;
    struct State {
        bool isKnown = false;
        int chapter = 0, flags = 0;
        std::set<uint8_t> received;
        std::set<int> unlocked; // functions, to notice new ones
        bool isUnlockedKnown = false;
    } m_state;
};
