#pragma once
#include "Config/Xml/WeekCycle.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/WeekCycleMsg.h"

// The tasks of the week: another theme each week, the same for all players of a level.
class WeekCycleActivityManager final : public Manager<WeekCycleActivityManager> {
public:
    struct Task {
        const Cycle_taskXml::Cell* row = nullptr; // never null
        int64_t progress = 0;
        bool isTaken = false;
        bool isReady() const { return !isTaken && progress >= std::max(1, row->Progress); }
    };
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    unsigned getActivityId() const; // in the list of events; 0: there is none
    EventTimes::Round getRound() const;
    std::vector<Task> getTasks() const;
    int GetTatalCanClaimCount() const;
    void requestWeekCycleAward(int task) const
    {
        send(CMSG_WEEK_CYCLE_AWARD_REQUEST{.taskId = uint32_t(task)});
    }

private:
    void onAction(const CMSG_SYNC_WEEK_CYCLE_ACTION& m);
    void onProgress(const CMSG_SYNC_WEEK_CYCLE_ONE_QUEST_INFO& m);
    void addTaskProgress(int type, int subType, int64_t amount);
    void chooseTheme();
    void onAward(const CMSG_WEEK_CYCLE_AWARD_RETURN& m);
    struct State {
        CMSG_SYNC_WEEK_CYCLE_ACTION action;
    } m_state;
};
