#pragma once
#include "Logic/Manager.h"
#include "Protocol/League/LeagueLatestMsg.h"

// What has happened in the league, as far as the server has told it: the newest first.
class LeagueNewsManager final : public Manager<LeagueNewsManager> {
public:
    Signal<> newsCame;
    void init();
    void OnGameReloaded() override { m_state = {}; }
    const std::vector<LeagueLatestInfo>& getNews() const { return m_state.news; }
    bool isTold() const { return m_state.isTold; } // else there may be some
    void requestNews() const;
    void requestNewer(); // at most every ten seconds
    void requestOlder();

private:
    void onSynLeagueScroll(const CMSG_LEAGUE_LATEST_RETURN& m);
    struct State {
        std::vector<LeagueLatestInfo> news;
        uint64_t lastKey = 0; // the server numbers what its last answer held
        int64_t askedSec = 0;
        bool isTold = false;
    } m_state;
};
