#pragma once
#include "Logic/Activity/CActivityManager.h"
#include "Logic/RunningJob.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Wars/MobilizationMsg.h"

// The league's common tasks. In each round the leagues of one grade are matched; their members take tasks from a common
// board and earn points together. After it each member chooses what he gets.
class CMobilizationManager final : public Manager<CMobilizationManager> {
public:
    enum class Stage { None, Waiting, Open, Rewards, Matching };
    using Task = MobilizationTaskSimple;
    using Choices = std::map<uint8_t, std::vector<NumberValue>>; // by reward level
    struct LeagueRank : MobilizationActionRankRecord {
        int previous = 0; // its place in the list before; 0: none
    };
    struct Contribution : MobilizationContributeData {
        int rank = 0, previous = 0;
    };
    Signal<> infoCame; // whether the league takes part, its grade and its tasks
    Signal<> tasksChanged, ownTaskChanged, scoreChanged;
    Signal<> leaguesCame, contributionsCame, choicesCame;
    Signal<> rewardAnswered;

    void init();
    void OnGameReloaded() override;

    // The round
    unsigned getMobilizationActionID() const { return m_state.event.activityId; } // 0: there is none
    EventTimes::Round getRound() const;
    Stage getMobilizationStatus() const; // before and after a round there is more than one
    int64_t getStageEnd() const;         // server time; 0: never
    bool isOpen() const { return getMobilizationStatus() == Stage::Open; }
    void requestMobilizationActionTaskInfo() const; // `infoCame` follows, if the player has a league

    // The league
    bool hasJoined() const { return m_state.info.joined; } // in this round
    int getGrade() const { return m_state.info.leagueLevel; }
    int64_t getLeagueScore() const { return m_state.info.leagueScore; }
    // Asks for its score.
    void requestMobilizationActionStatus() const { send(CMSG_MOBILIZATION_ACTION_STATUS_REQUEST{}); }

    // Tasks: those that can be taken first, then those that the board will show again
    std::vector<Task> getTasks() const;
    bool isOnBoard(int task) const; // it can be taken, or thrown away
    int getOwnTask() const;         // 0: none
    int64_t getOwnProgress() const { return m_state.info.progress; }
    RunningJob getOwnJob() const;
    bool isMineMobilizationTaskComplete() const;
    bool mayAbandon(int task) const; // a finished one would be thrown away with its points
    int getMobilizationTaskLeftTimes() const;
    std::optional<int> getBuyTaskTimesCost() const; // of one more; none: it isn't sold, or couldn't be taken
    void requestBuyMobilizationTaskTimes() const;
    void requestAcceptMobilizationTask(int task) const;
    void requestAbandonMobilizationTask(int task) const;
    void requestDeleteMobilizationTask(int task) const;
    void requestCompleteMobilizationTask(int task) const;

    // The best; between two rounds, those of the last one
    void requestMobilizationActionRankInfo() const;
    void requestMobilizationContributeInfo() const;
    const std::vector<LeagueRank>& getLeagues() const { return m_state.leagues; }
    const std::vector<Contribution>& getContributions() const { return m_state.contributions; }
    bool showsHistory() const { return !hasJoined() || !isOpen(); }
    enum class Zone { Stays, Rises, Falls };
    Zone getZone(int rank) const; // what its place means for a league's grade

    // Rewards
    bool requestMobilizationRewardConfig(); // false: they are known
    const Choices& getChoices() const { return m_state.choices; }
    int getMobilizationRewardLevel() const;  // that the league has reached
    int getRewardsMaxCount(int grade) const; // the highest level for it
    bool isRewardNeedGet() const;
    // one of each level, from the first
    void requestMobilizationGetReward(const std::vector<uint8_t>& chosen);

private:
    void onMsgSyncMobilizationAction(const CMSG_SYNC_MOBILIZATION_ACTION& m);
    void onMsgMobilizationActionStatus(const CMSG_MOBILIZATION_ACTION_STATUS_RETURN& m);
    void onMsgMobilizationActionTaskInfo(const CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN& m);
    void onMsgMobilizationGetTaskReturn(const CMSG_MOBILIZATION_GET_TASK_RETURN& m);
    void onMsgMobilizationGiveUpTaskReturn(const CMSG_MOBILIZATION_GIVE_UP_TASK_RETURN& m);
    void onMsgMobilizationFinishTaskReturn(const CMSG_MOBILIZATION_FINISH_TASK_RETURN& m);
    void onMsgSyncMobilizationTaskDelete(const CMSG_SYNC_MOBILIZATION_TASK_DELETE& m);
    void onMsgSyncMobilizationTaskRefresh(const CMSG_SYNC_MOBILIZATION_TASK_REFRESH& m);
    void onMsgSyncMobilizationMyTask(const CMSG_SYNC_MOBILIZATION_MY_TASK& m);
    void onMsgSyncMobilizationUpdateMyTask(const CMSG_SYNC_MOBILIZATION_UPDATE_MY_TASK& m);
    void onMsgMobilizationActionRankInfo(const CMSG_MOBILIZATION_ACTION_RANK_INFO_RETURN& m);
    void onMsgMobilizationActionContributeInfo(const CMSG_MOBILIZATION_CONTRIBUTE_INFO_RETURN& m);
    void onMsgMobilizationRewardConfig(const CMSG_MOBILIZATION_REWARD_CONFIG_RETURN& m);
    void onMsgMobilizationGetReward(const CMSG_MOBILIZATION_GET_REWARD_RETURN& m);
    void onLeaveLeague();
    void awaitStage();
    bool mayWork() const; // else the player is told
    void setOwnTask(int task, int64_t progress, int64_t endTime);
    void setTask(const Task& task);

    struct State {
        CActivityManager::SActionInfo event;
        CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN info;
        std::vector<LeagueRank> leagues;
        std::vector<Contribution> contributions;
        bool isLeagueHistory = false, isContributionHistory = false;
        Choices choices;
        int64_t choicesUntil = 0; // the next round may bring others
        std::vector<uint8_t> chosen;
        DelayCallerPtr clock, ask; // to the next stage; until the server has matched the leagues
    } m_state;
};

inline CMobilizationManager& mobilization()
{
    return CMobilizationManager::singleton();
}
