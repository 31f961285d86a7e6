#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Logic/Tip.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"

#include <optional>

struct SOverlordActivityStage {
    enum Stage { Closed, SignUp, Matching, Battle } stage = Closed;
    int64_t begin = 0, end = 0;
};
// Scores of the league, or of the player.
struct SOverlordSoreData {
    int64_t score = 0, gap = 0;       // to the next place
    int rank = 0;                     // below 1: none
    std::vector<NumberValue64> items; // by kind of score
};
struct SOverlordGuildRewardRow { // one of its items is chosen
    int64_t score = 0;           // that the league needs
    std::vector<NumberValue> items;
};

// One of the two wars in which leagues of several kingdoms fight over the cities of a battle map. Each has its half of
// the cycle: the leagues sign up, are matched and fight; then, while the next war's sign up, they take their rewards.
class LeagueWar {
public:
    enum Kind { Plain, WithBuff }; // with a buff that is another one each time
    enum Whose { League, Personal };
    enum class Claim { None, Open, Taken };
    using View = CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN;
    using Ranks = CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_RETURN;
    using MapInfo = CMSG_LEAGUE_BATTLEFIELD_MAPINFO_RESPONSE;
    using Points = std::vector<SBattleMapActivityInfo>;

    Signal<> changed;    // the stage, the player's standing or the rewards
    Signal<> stageBegan; // what is known of the standing is old
    Signal<> ranksCame, mapCame, pointsCame;
    Signal<uint32_t> cityTaken; // by somebody

    const Kind kind;
    unsigned GetOvlerlordActivityId() const; // of the event
    SOverlordActivityStage GetOverlordActivityStage() const;
    EventTimes::Round getRound() const; // the battle, as the list of events tells it
    bool IsNowJoinBattlingStage() const
    {
        return m_state.view.matched && isStage(SOverlordActivityStage::Battle);
    }
    bool IsInBattleScene() const; // the player's castle stands on the battle map, in this war
    int getBuffWarType(int64_t time = SSTimer::getServerTime()) const; // 1 to 4; 0: it has none
    int getRewardedType() const;  // of the war that is rewarded now
    std::string getBuffWarName(int64_t time = SSTimer::getServerTime()) const;

    // The player's standing
    const View& GetOverlordActivityInfo() const { return m_state.view; }
    bool isSignUp() const { return m_state.view.signUpFlags >> kind & 1; }
    bool isMatch() const { return isSignUp() || m_state.view.matched; }
    bool mayTakePart() const; // his league: it is large and good enough
    static bool mayDecide();  // he, for his league
    int getJoinsLeft() const; // how often he may still go there
    std::optional<STip> whyNotEnter() const;
    static std::optional<STip> whyNotLeave();
    bool IsFirstJoinBattleField() { return std::exchange(m_state.isFirstVisit, false); }
    SOverlordSoreData GetOverlordSoreData(Whose whose) const;
    // what it earns, and what it has earned
    std::vector<int64_t> GetTargetMarkDetail(Whose whose, int kindOfScore) const;
    const Ranks& GetOverlordRankInfo() const { return m_state.ranks; }

    // Rewards of the last war
    int64_t getClaimEnd() const; // 0: there are none
    bool isInShowRank() const { return getCycle().isRunning() || getClaimEnd(); }
    bool mayLookAtRanks() const;
    bool mayLookAtRewards() const;
    std::vector<SOverlordGuildRewardRow> GetOverlordGuildRewardList() const;
    Claim getClaim() const;
    bool canClaimReward() const;

    // The cities of the battle map: who holds them, and the leagues' points, the best first
    const MapInfo& getMapInfo() const { return m_state.map; }
    const Points& getPoints() const { return m_state.points; }

    // The rewards come after the answer.
    void requestOverlordActivityData() const { send(CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW{}); }
    void requestOverlordRankData();
    void requestSignUp(bool on) const;
    void requestEnterBattleField();
    void requestLeaveBattleField() const;
    // an item for each reward that is reached
    void requestClaimGuildReward(const std::vector<uint8_t>& choices);
    void requestMap() const { send(CMSG_LEAGUE_BATTLEFIELD_MAPINFO_REQUEST{}); }
    void requestPoints() const { send(CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_REQUEST{}); }

protected:
    explicit LeagueWar(Kind k) : kind(k) {}
    ~LeagueWar() = default;
    void forget() { m_state = {}; }
    void askForStanding() const; // in a battle, and when there may be rewards
    void on(const CMSG_SYS_LEAGUE_BATTLEFIELD_INFO& m) { m_state.visits = m.enterTimes, changed(); }
    void on(const CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION& m);
    void on(const View& m);
    void on(const Ranks& m) { m_state.ranks = m, ranksCame(); }
    void on(const CMSG_LEAGUE_BATTLEFIELD_SIGNUP_RETURN& m);
    void on(const CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_RETURN& m);
    void on(const CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN& m);
    void on(const MapInfo& m);
    void on(const CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_RETURN& m);
    void on(const CMSG_LEAGUE_BATTLE_FIELD_DOMINION_OCCUPY& m) { cityTaken(m.dominionId); }

private:
    template <class M>
    void send(const M& message) const
    {
        MessageSubject::singleton().send(message);
    }
    bool isStage(SOverlordActivityStage::Stage stage) const
    {
        return GetOverlordActivityStage().stage == stage;
    }
    int64_t getCycleSec() const;
    EventTimes::Round getCycle(
        int64_t time = SSTimer::getServerTime()) const; // from the matching to the end of the battle
    void awaitStage();
    void nextStage();
    struct State {
        CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION times;
        View view;
        Ranks ranks;
        CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_RETURN rewards; // none for this war: the table's
        std::vector<uint8_t> choices;
        MapInfo map;
        Points points;
        int visits = 0;
        bool isFirstVisit = false;
        DelayCallerPtr clock; // to the next stage
    } m_state;
};

template <class Self>
class LeagueWarManager : public Manager<Self>, public LeagueWar {
public:
    void init();
    void OnGameReloaded() override { forget(); }

protected:
    using LeagueWar::LeagueWar;

private:
    template <class... M>
    void hear()
    {
        this->receive(static_cast<void (Self::*)(const M&)>(&LeagueWarManager::on)...);
    }
};
