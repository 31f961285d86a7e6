#pragma once
#include "Config/Quest.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Tasks/DailyTaskMsg.h"
#include "Protocol/Tasks/QuestMsg.h"

struct ClientQuestInfo : SQuestInfo {
    enum { kInProgress = 1, kComplete, kFinished };
    const QuestCofigInfo* config = nullptr; // neither is null in the lists
    const QuestLvInfo* step = nullptr;
    std::pair<int, int> getShownProgress() const; // and the target; both in hours where a quest counts those
};

// The quests beside the story, and the tasks of the day with the boxes that their points open. The server counts them.
class TaskDataManager final : public Manager<TaskDataManager> {
public:
    Signal<> questsChanged, dailyChanged;
    Signal<int> boxReceived; // of the day
    // A quest of these kinds has come: the player is asked whether he likes the game.
    enum { kRatingQuest = 22, kLikeQuest = 61 };
    Signal<const ClientQuestInfo&> praiseAsked;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    // Quests
    const ClientQuestInfo* getClientQuestInfo(int id) const { return lookUp(m_state.quests, id); }
    const ClientQuestInfo* getNextShowRecommendQuest() const; // null: there is none
    std::vector<const ClientQuestInfo*> getQuests() const; // the next one of each class, complete ones first
    int getRewardQusetCount() const;
    void requestTaskRewardByID(int id) const;
    bool isGoogleStarShow() const { return m_isRatingAsked; }
    void setGoogleStarShow(bool on); // whether the player may be asked again

    // The day
    struct Daily {
        const DailyTaskCfgInfo* config = nullptr;
        int count = 0;
        bool isLocked = false, needsLeague = false; // the latter is one reason for the former
        bool isCompleted() const { return count >= config->Count; }
        int getScore() const { return count * config->Point; }
    };
    std::vector<Daily> getDailyTasks() const; // what can be done first
    int getDailyScore() const { return m_state.daily.activityScore; }
    int64_t getDailyEnd() const { return m_state.daily.refreshTime; }
    // Seconds until the next day, also when the server hasn't told that one yet, or until so many seconds after it.
    int64_t getDailyLeft(int64_t laterSec = 0) const;
    RewardSteps getBoxes() const; // without what events add
    void requestDailyTaskRewardByID(int box) const;

private:
    void onAllQuests(const CMSG_SYN_ALL_QUEST& m);
    void onQuest(const CMSG_UPDATE_QUEST& m);
    void onQuestGone(const CMSG_DELETE_QUEST& m);
    void onQuestRewarded(const CMSG_GAIN_REWARD_RSP& m);
    void onDaily(const CMSG_SYN_DAILY_TASKS& m);
    void onDailyTask(const CMSG_UPDATE_ONE_DAILY_TASKS& m);
    void onBox(const CMSG_DAILY_TASKS_REWARD_RETURN& m);
    void take(const SQuestInfo& quest);
    std::vector<const ClientQuestInfo*> getFirstOpen() const; // of each class, the recommended ones first

    bool m_isRatingAsked = true; // the device's settings keep it
    struct State {
        std::map<int, ClientQuestInfo> quests;
        CMSG_SYN_DAILY_TASKS daily;
    } m_state;
};

inline TaskDataManager& tasks()
{
    return TaskDataManager::singleton();
}
