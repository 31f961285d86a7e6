#pragma once
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Pending.h"
#include "Protocol/Wars/KingdomActionMsg.h"

// The kingdom expedition: two kingdoms are matched and outdo each other, stage by stage. In the last stage their players
// may attack each other. Stages are counted from 1. It stands in the list of timed events and feeds the page of the
// event with the stage that was asked for.
class KingdomExpeditionManager final : public Manager<KingdomExpeditionManager> {
public:
    using Scores = CMSG_KINGDOM_SERVER_ACTION_VALUE_RETURN;
    struct Match {
        bool isMatched = false;
        int64_t secondsLeft = 0; // until that changes
    };
    Signal<> matchChanged, scoresCame;
    Signal<int> standingCame; // of this stage

    void init();
    void OnGameReloaded() override { m_state = {}; }

    static unsigned getActivityId();    // 0: there is none
    bool isOpen() const;                // to the player's kingdom: old enough, and not the odd one out
    EventTimes::Round getRound() const; // hidden from kingdoms that take no part
    int64_t getFirstMatchTime(int64_t serverOpened) const;
    Match getMatch() const;
    int getMatchServerID() const; // 0: nobody

    int getStageCount() const;
    int getStage() const;                  // 0: it does not run
    int64_t getSecondsToNextStage() const; // 0: there is none
    int64_t getSecondsLeft() const;        // of the whole expedition
    bool canAttackOtherKingdom() const;

    void requestStanding(int stage); // the answer may be known already
    void requestRankRecord(int stage) const
    {
        send(CMSG_KINGDOM_ACTION_RANK_RECORD_REQUEST{.recordKey = uint32_t(stage)});
    }
    void requestScores() const { send(CMSG_KINGDOM_SERVER_ACTION_VALUE_REQUEST{}); }
    const Scores& getScores() const { return m_state.scores; } // of the two kingdoms
    bool hasScores() const { return m_state.hasScores; }
    int64_t getTaskMark(unsigned task) const;           // how far the player is with that kind of task
    std::vector<int64_t> getMarks(unsigned task) const; // what it earns, and what it has earned
    static std::vector<uint32_t> getTasks(int stage);
    void forgetStandings(); // its page closes: the next one asks anew

private:
    void onConfig(const CMSG_SYNC_KINGDOM_ACTION_CONFIG& m);
    void onMatch(const CMSG_MATCH_SERVER_INFO_RETURN& m);
    void onStanding(const CMSG_SYNC_KINGDOM_ACTION& m);
    void onRankRecord(const CMSG_KINGDOM_ACTION_RANK_RECORD_RETURN& m);
    void onScores(const Scores& m);
    void requestMatch();
    void show(const CMSG_SYNC_KINGDOM_ACTION& standing) const;
    struct State {
        CActivityManager::SActionInfo event;
        std::map<int, CMSG_SYNC_KINGDOM_ACTION> standings; // by stage
        std::map<int, Pending> asked;
        int shown = 0; // the stage asked for last: late answers for others only wait for their turn
        int matchedServer = 0;
        Scores scores;
        bool hasScores = false;
        DelayCallerPtr clock; // to the next change of the match
    } m_state;
};

inline KingdomExpeditionManager& expedition()
{
    return KingdomExpeditionManager::singleton();
}
