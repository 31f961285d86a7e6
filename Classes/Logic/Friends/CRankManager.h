#pragma once
#include "Logic/Manager.h"
#include "Protocol/Social/RankMsg.h"

#include <optional>

// The lists of the best. Their numbers are those of the rank table.
enum ERankType {
    kRankPower = 1,
    kRankKill,
    kRankCastle,
    kRankLord,
    kRankLeague,
    kRankLeagueKill,
    kRankDonation,
    kRankWorldPower,
    kRankWorldLeague,
    kRankArena,
    kRankHunt,
    kRankScience
};
inline bool isLeagueRank(int type) // its rows are leagues
{
    return type == kRankLeague || type == kRankLeagueKill || type == kRankWorldLeague;
}
inline bool isWorldRank(int type) // its rows come from all kingdoms
{
    return type == kRankWorldPower || type == kRankWorldLeague || type == kRankArena;
}

struct SRankRow : RankInfo {
    int rank = 0;     // 0: not among the best; below: only the server knows how far from them
    int language = 0; // of a league
};
struct SRankList {
    int type = 0, language = 0;
    std::vector<SRankRow> rows;
    SRankRow own; // the player, or his league; id 0: nobody knows how he stands
};

// What a member has done for the league, in fights and with resources.
struct SContribution : MSGC_CONTRIBUTE_DATA {
    enum Kind { All, Warfare, Resource };
    int64_t get(Kind kind, bool thisWeek) const;
};

class CRankManager final : public Manager<CRankManager> {
public:
    Signal<const SRankList&> rankCame;
    void init();
    void OnGameReloaded() override { m_state = {}; }
    void requestRank(int type, int language = 0); // of leagues only those that speak it
    bool chooseLeagues(int language);             // of the own kingdom, which came last; false: none did

    Signal<> contributionsCame;
    void requestContributions() const { send(CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST{}); }
    // Of all members, who did most first.
    std::vector<SContribution> getContributions(SContribution::Kind kind, bool thisWeek) const;

private:
    void onRankInfo(const CMSG_RANK_INFO_RETURN& m);
    void onContributions(const CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN& m);
    SRankRow getOwnRow(int type) const; // by what the player knows of himself
    struct State {
        std::map<int, int> languages; // that were asked for, by type
        std::optional<CMSG_RANK_INFO_RETURN> leagues; // the own kingdom's
        std::map<uint64_t, MSGC_CONTRIBUTE_DATA> contributions;
    } m_state;
};
