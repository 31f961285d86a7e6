#pragma once
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Pending.h"
#include "Protocol/Wars/WarKingMsg.h"

// The war of kings: one event in several stages, each with tasks, boxes and prizes of its own, and prizes for the best of
// them all. Stages are counted from 1; 0 means the whole war. It stands in the list of timed events and feeds their
// standing with the stage that was asked for.
class WarKingManager final : public Manager<WarKingManager> {
public:
    Signal<int> standingCame; // of this stage

    void init();
    void OnGameReloaded() override { m_state = {}; }

    unsigned getActivityId() const { return m_state.event.activityId; } // 0: there is none
    int getStageCount() const;
    int getStage() const; // 0: it does not run
    int64_t getSecondsToNextStage() const;
    std::string getStageName(int stage) const; // a text id
    bool isFirst() const;                      // nobody has won yet

    void requestStanding(int stage); // the answer may be known already
    void requestRankRecord() const
    {
        send(CMSG_WAR_KING_ACTION_RANK_RECORD_REQUEST{.activityId = getActivityId()});
    }
    int64_t getTotalScore() const { return m_state.totalScore; }
    int getTotalRank() const { return m_state.totalRank; } // below 1: none
    using TopAwards = std::vector<CActivityManager::Standing::STopAwardInfo>;
    TopAwards getTopAwards(int stage) const;
    std::vector<int64_t> getMarks(unsigned task) const; // what it earns, and what it has earned
    void forgetStandings();                             // its page closes: the next one asks anew

private:
    void onConfig(const CMSG_SYNC_WAR_KING_ACTION_ID& m);
    void onStanding(const CMSG_SYNC_WAR_KING_ACTION& m);
    void onRankRecord(const CMSG_WAR_KING_ACTION_RANK_RECORD_RETURN& m);
    void show(const CMSG_SYNC_WAR_KING_ACTION& standing) const;
    struct State {
        CActivityManager::SActionInfo event;
        int stageSec = 0;
        std::map<int, CMSG_SYNC_WAR_KING_ACTION> standings; // by stage
        std::map<int, Pending> asked;
        int shown = 0; // the stage asked for last: late answers for others only wait for their turn
        int64_t totalScore = 0;
        int totalRank = 0;
    } m_state;
};
