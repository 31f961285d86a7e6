#pragma once
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/League/LeagueMsg.h"

#include <deque>

// Whether the next page of a list may be asked for: one at a time, and none after the last.
class Pages {
public:
    bool isWaiting() const { return m_answer.isRunning(); }
    bool mayAsk() const { return !m_isLast && !isWaiting(); }
    int ask() // the number of the page
    {
        if (!m_isAsked) ++m_page; // else it is asked for again
        m_isAsked = true;
        m_answer.end();
        m_answer.begin();
        return m_page;
    }
    void came(bool isLast) { m_answer.end(), m_isAsked = false, m_isLast = isLast; }
    bool isOwed() const { return m_isAsked; } // the answer, however long it has taken
    bool isFirst() const { return m_page == 0; }

private:
    int m_page = -1;
    Pending m_answer;
    bool m_isAsked = false, m_isLast = false;
};

// What players look for: a league to join, and players to invite into their own.
class LeagueSearchManager final : public Manager<LeagueSearchManager> {
public:
    Signal<bool> leaguesCame;  // true: of a new search
    Signal<bool> playersCame;  // candidates; true: the server found nobody more
    Signal<bool> fastJoinDone; // false: no league took him

    void init();
    void OnGameReloaded() override { m_state = {}; }

    const std::vector<SLeagueInfo>& getLeagues() const { return m_state.leagues; }
    bool search(const std::string& text); // false: the last one is not answered yet
    bool askMoreLeagues();                // false: there are none, or they are on their way
    void create(const std::string& name, const std::string& declaration) const;

    const std::vector<SLeagueInvitePlayerInfo>& getPlayers() const { return m_state.players; }
    void searchPlayers(const std::string& name); // empty: whom the server proposes
    bool isSearchingPlayers() const { return m_state.playerPages.isWaiting(); }
    void askMorePlayers();
    void removeInvited();
    // Why there is nobody: the server knows none of that name, or none at all, or all have an invitation.
    enum class Nobody { OfThatName, AtAll, Uninvited };
    Nobody whyNobody() const;

private:
    void onSyncLeagueInfo(const CMSG_RESP_LEAGUE_INFO_LIST& m);
    void onRespLeagueInviteList(const CMSG_RESP_LEAGUE_INVITE_LIST& m);
    void onFastJoin(const CMSG_APPLY_ENTER_LEAGUE_FAST_RETURN& m) { fastJoinDone(m.result != 1); }

    struct State {
        std::vector<SLeagueInfo> leagues;
        Pages leaguePages;
        std::string leagueText;
        std::vector<SLeagueInvitePlayerInfo> players;
        Pages playerPages;
        std::string playerText;
        bool hasInvited = false;             // some of those that were found
        uint64_t lastPlayer = 0;             // where the next page begins
        std::deque<Pending> playerQuestions; // in the order of their answers
    } m_state;
    bool askLeagues(); // for the next page, or again for one that never came
    void askPlayers();
};

inline LeagueSearchManager& searches()
{
    return LeagueSearchManager::singleton();
}
