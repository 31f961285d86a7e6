#pragma once
#include "Logic/Manager.h"

struct CMSG_QUERY_RECOMMEND_LEAGUE_RETURN;

// A league that would take the player, or has invited him.
struct SLeagueJoinTip {
    enum Kind { None, Recommended, Invited } kind = None;
    uint64_t leagueId = 0;
    int flag = 0;
    std::string name, shortName;
};

// Reminds a player without a league, at growing intervals, that there are some. The screen is shown when it interrupts
// nothing.
class LeagueJoinTipManager final : public Manager<LeagueJoinTipManager> {
public:
    Signal<> tipDue; // there is one to be shown when the player is free

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void tryTipJoinLeague(); // from the beginning
    bool mayShow() const;
    SLeagueJoinTip takeTip() { return std::exchange(m_state.tip, {}); }

private:
    void updateTipTime();
    void onTimeOut();
    void setTip(const SLeagueJoinTip& tip);
    void onRecommended(const CMSG_QUERY_RECOMMEND_LEAGUE_RETURN& m);
    struct State {
        DelayCallerPtr timer;
        int step = 1, waitedSec = 0;
        SLeagueJoinTip tip;
    } m_state;
};
