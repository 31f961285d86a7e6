#pragma once
#include "Logic/Manager.h"
#include "Protocol/Tasks/QuestMsg.h"

// Ways to grow stronger: chains of chapters, one chain for each kind of task. The server knows the present chapter of
// each and what was rewarded, how far the player is is counted here.
class LogicPowerTask final : public Manager<LogicPowerTask> {
public:
    enum State { kInProgress, kClaimed, kCanClaim };
    struct PowerTaskInfo {
        State state = kInProgress;
        int64_t progress = 0, target = 0;
        std::string goalText; // what it is about, such as a building's name
    };
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    static constexpr int kFunction = 11; // in the table of unlocks
    static bool isUnlocked();            // before that nothing can be taken
    bool isValid() const { return !m_state.chapters.empty(); }
    static std::vector<int> getAllTaskType(); // of the chains
    int getIdByType(int type) const;          // its present chapter; 0: none
    PowerTaskInfo getPowerTaskState(int chapter, int task) const;
    State getChapterState(int chapter) const; // of its own reward: can be claimed when all tasks can or were
    bool isCanReceived(int type) const;
    bool isCanAllReceived() const; // of any type
    bool isCleared(int type) const;
    bool isAllCleared() const;

    bool requestPowerTaskReward(int type) const; // all that its chapter has to give
    bool requestSubPowerTaskReward(int chapter, int task) const;

private:
    void onTasks(const CMSG_POWER_TASKS_RETURN& m);
    void onReward(const CMSG_POWER_TASK_REWARD_RETURN& m);
    struct Known {
        std::vector<PowerTasksClassData> chapters;
    } m_state;
};
