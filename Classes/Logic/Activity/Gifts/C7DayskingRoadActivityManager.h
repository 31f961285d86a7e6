#pragma once
#include "Config/Xml/KingRoad.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/KingRoadMsg.h"

// The king's road: each day opens more tasks, in themes, and enough of them bring a last reward.
class C7DayskingRoadActivityManager final : public Manager<C7DayskingRoadActivityManager> {
public:
    struct Task {
        const Imperial_taskXml::Cell* row = nullptr; // never null
        int64_t progress = 0;
        bool isTaken = false;
        bool isDone() const { return progress >= std::max(1, row->Progress); }
        bool isReady() const { return isDone() && !isTaken; }
    };
    struct Theme {
        int id = 0;
        std::string nameTid;
    };
    static constexpr int kAllThemes = -1;
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override { changed(); } // more tasks are open

    static const Imperial_baseXml::Cell* getBase() { return Imperial_baseXml::singleton().getCellByIndex(0); }
    static unsigned GetKingRoadActivityID() { return getBase() ? unsigned(getBase()->ID) : 0; }
    EventTimes::Round getRound() const;
    int GetActivityDay() const; // 0: it has not begun; after its end the last one
    std::vector<Theme> GetDayThemeVector(int day) const;
    std::vector<Task> getTasks(int day, int theme = kAllThemes) const;
    int GetCanClaimCount(int day, int theme = kAllThemes) const; // none of a day that is locked

    // The last reward
    int GetCompletedTaskCount() const; // of the days so far
    bool isCanClaimTotal() const;
    bool GetKingRoadBoolScoreAward() const { return m_state.info.scoreRewardClaimed; } // it is taken

    int GetTatalCanClaimCount() const;
    void request_KING_ROAD_REWARD(int task) const
    {
        send(CMSG_KING_ROAD_REWARD_REQUEST{.taskId = uint32_t(task)});
    }
    void request_KING_ROAD_SCORE_REWARD_REQUEST() const;

private:
    void onInfo(const CMSG_SYNC_KING_ROAD_QUEST_INFO& m);
    void onOne(const CMSG_SYNC_KING_ROAD_ONE_QUEST_INFO& m)
    {
        addTaskProgress(int(m.taskType), int(m.taskSubType), m.progress);
    }
    void onReward(const CMSG_KING_ROAD_REWARD_RETURN& m);
    void onScoreReward(const CMSG_KING_ROAD_SCORE_REWARD_RETURN& m);
    void addTaskProgress(int type, int subType, int64_t amount); // of all tasks like that; subType 0: of any
    std::vector<Task> getOpenTasks() const;
    void change();
    struct State {
        CMSG_SYNC_KING_ROAD_QUEST_INFO info;
        std::map<int, int64_t> progress; // by task, as the server counts it
    } m_state;
};
