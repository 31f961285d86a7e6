#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Wars/BlackKnightMsg.h"

// The black knights: in each round they attack the members of the leagues in waves. A league chooses when they begin; at
// the end of the round there is a while in which the rewards are counted.
class CBlackKnightActivityManager final : public Manager<CBlackKnightActivityManager> {
public:
    enum Stage { Hidden, Waiting, NoStartChosen, StartChosen, Waves, AllDefended, Settlement };
    enum Whose { League, Personal };
    using Ranks = std::vector<SKnightActionRankData>;
    using Detail = CMSG_KNIGHT_ACTION_DETAIL_RETURN;
    Signal<> changed, detailCame, ranksCame;

    void init();
    void OnGameReloaded() override;

    static unsigned getId(); // of the event
    Stage GetStage() const;
    EventTimes::Round getRound() const; // the present one, else the next
    EventTimes::Round getRoundAt(int64_t time) const;
    int64_t getSettlement() const; // when its rewards are counted
    int64_t getNextBegin() const { return getRound().end + m_state.times.pauseSec; }
    int64_t GetBattleStageOpenTime() const { return m_state.start.battleOpenTime; } // as the league chose it
    int64_t getStageEnd() const;                                                    // 0: nobody knows
    bool isJoinedLate() const; // his league takes part without a score

    // When the attack may begin, in seconds from now
    static int getShortestLead();
    int64_t getLongestLead() const { return getSettlement() - SSTimer::getServerTime(); }
    static bool mayChooseStart(); // he, for his league

    const Detail& GetActivityDetailData() const { return m_state.detail; }
    int64_t getScore(Whose whose) const; // between the rounds that of the last one
    int getDefended() const { return m_state.detail.defendCount; }
    std::vector<NumberValue64> getSources(Whose whose) const; // of the score, by kind
    // what it earns, and what it has earned
    std::vector<int64_t> GetTargetMarkDetail(Whose whose, int kindOfScore) const;
    const Ranks& getRanks(Whose whose) const { return m_state.ranks[whose]; }

    void requestBlackKnightQueryOpenTime() const { send(CMSG_KNIGHT_ACTION_REQUEST{}); }
    void requestBlackKnightData() const { send(CMSG_KNIGHT_ACTION_DETAIL_REQUEST{}); }
    void requestBlackKnightSettingOpenTime(int64_t lead) const
    {
        send(CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_REQUEST{.delaySeconds = int32_t(lead)});
    }
    void requestRanks(Whose whose);

private:
    void onConfig(const CMSG_SYNC_KNIGHT_ACTION_CONFIG& m);
    void onStart(const CMSG_KNIGHT_ACTION_RETURN& m);
    void onStartSet(const CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_RETURN& m);
    void onStartChanged(const CMSG_KNIGHT_ACTION_UPDATE_BEGIN_TIME& m);
    void onDetail(const Detail& m);
    void onPlayerRanks(const CMSG_KNIGHT_ACTION_PLAYER_RANK_RETURN& m);
    void onLeagueRanks(const CMSG_KNIGHT_ACTION_LEAGUE_RANK_RETURN& m);
    int64_t getFirstRound() const; // on a young server; 0: it is past
    void awaitStage();
    struct State {
        EventTimes times{.begin = 0, .end = 1}; // long over
        CMSG_KNIGHT_ACTION_RETURN start;
        Detail detail;
        std::array<Ranks, 2> ranks;
        DelayCallerPtr clock; // to the next stage
    } m_state;
};

inline CBlackKnightActivityManager& knights()
{
    return CBlackKnightActivityManager::singleton();
}
