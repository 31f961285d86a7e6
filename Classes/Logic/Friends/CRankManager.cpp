/*
 * Asks the server for rank lists and turns each answer into rows ready to show, with a row for the
 * player or his league beside them. requestRank notes the language, onRankInfo builds the list and
 * hands it out through rankCame. chooseLeagues sends the kept league answer through onRankInfo
 * once more, so another language costs no request. Contributions go their own way: the answer
 * fills a map, which getContributions joins with the league's members at the moment of the call.
 */
#include "Logic/Friends/CRankManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"

void CRankManager::init()
{
    receive(&CRankManager::onRankInfo, &CRankManager::onContributions);
}

void CRankManager::requestRank(int type, int language)
{
    // The server knows the language of the world's leagues only; the own kingdom's come all, and are chosen from here.
    m_state.languages[type] = language;
    send(CMSG_RANK_INFO_REQUEST{.rankType = type, .language = type == kRankWorldLeague ? language : 0});
}

bool CRankManager::chooseLeagues(int language)
{
    // A copy, because onRankInfo assigns its argument to m_state.leagues and then raises a signal;
    // a reference into the state would be assigned to itself and could vanish under a listener.
    const auto all = m_state.leagues;
    if (!all) return false;
    m_state.languages[kRankLeague] = language;
    onRankInfo(*all);
    return true;
}

static int64_t ownValue(int type)
{
    const auto* player = GetMainPlayer();
    switch (type) {
    case kRankKill: return player->getValue(kAttrKills);
    case kRankCastle: return CBuildingDataManager::singleton().getHighestLvl(kCastle);
    case kRankLord: return player->getValue(kAttrLordLevel);
    case kRankLeague:
    case kRankWorldLeague: return LeagueDataManager::singleton().getOwnerLeagueBattlePower();
    case kRankHunt: return player->getValue(kAttrHuntScore);
    case kRankScience: return CScienceManager::singleton().getScienceTotalLevel();
    default: return player->getValue(kAttrPower);
    }
}

static bool isOwnValueKnown(int type)
{
    // For these three, ownValue has no case and falls back to the player's power, which is not
    // what the list ranks by.
    return type != kRankLeagueKill && type != kRankDonation && type != kRankArena;
}

SRankRow CRankManager::getOwnRow(int type) const
{
    const auto& leagues = LeagueDataManager::singleton();
    const auto* player = GetMainPlayer();
    SRankRow row;
    row.serverId = player->getServerId();
    row.value = ownValue(type);
    if (isLeagueRank(type)) {
        const SLeagueInfo& league = leagues.getLeague();
        // Without a league the row goes back with only the server and the value filled in.
        if (!leagues.isSelfInLeague()) return row;
        row.id = league.leagueId;
        row.iconId = int32_t(league.bannerId);
        row.name = league.leaderName;
        row.leagueText = league.leagueName;
        row.language = int(league.language);
        return row;
    }
    row.id = player->getQoxID();
    row.iconId = int32_t(player->getValue(kAttrPortrait));
    row.name = player->getName();
    if (leagues.isSelfInLeague())
        row.leagueText = getNameWithLeague(leagues.getShortName(), leagues.getLeague().leagueName);
    return row;
}

void CRankManager::onRankInfo(const CMSG_RANK_INFO_RETURN& m)
{
    // Kept whole, before the language filter below, so that chooseLeagues can pick from all rows
    // again.
    if (m.rankType == kRankLeague) m_state.leagues = m;
    SRankList list{.type = m.rankType, .language = lookUp(m_state.languages, m.rankType, 0)};
    list.own = getOwnRow(m.rankType);
    list.own.rank = m.ownRank;
    // For the hunt the server's own figure wins over the local attribute, unless it is 0.
    if (m.rankType == kRankHunt && m.ownValue > 0) list.own.value = m.ownValue;
    std::set<uint64_t> seen;
    for (size_t i = 0; i < m.ranks.size(); ++i) {
        SRankRow row{m.ranks[i]};
        // The languages lie parallel to the ranks. If the lengths differ they can't be matched,
        // and the row keeps language 0.
        if (m.languages.size() == m.ranks.size()) row.language = m.languages[i];
        // A row with language 0 counts as 1: a wish for 1 keeps rows with 0 and 1, a wish for 3
        // only those with 3, and a wish for 0 keeps all.
        if (list.language && m.rankType == kRankLeague && std::max(1, row.language) != list.language)
            continue; // 0: the first one
        // Of rows with the same id the first one stays. Ranks are given afterwards, so they have
        // no gaps.
        if (seen.insert(row.id).second) list.rows.push_back(row);
    }
    // Other lists keep the order in which the server sent them.
    if (m.rankType == kRankDonation) std::ranges::stable_sort(list.rows, std::greater{}, &SRankRow::value);
    for (int rank = 0; SRankRow & row : list.rows) {
        row.rank = ++rank;
        if (row.id != list.own.id) continue;
        // The server's word on the own rank goes before the place counted here: told 57 and found
        // third, it stays 57; told 0, it becomes 3. Donations were sorted anew above, so there the
        // counted place holds.
        const int told = m.rankType == kRankDonation ? 0 : list.own.rank;
        list.own = row;
        if (told) list.own.rank = told;
    }
    const bool isListed = std::ranges::count(list.rows, list.own.id, &SRankRow::id);
    if (!isListed && !isOwnValueKnown(m.rankType)) list.own.id = 0;
    rankCame(list);
}

// The league's own

int64_t SContribution::get(Kind kind, bool thisWeek) const
{
    const int64_t warfare = thisWeek ? warfareWeek : warfareAll;
    const int64_t resource = thisWeek ? resourceWeek : resourceAll;
    return kind == Warfare ? warfare : kind == Resource ? resource : warfare + resource;
}

void CRankManager::onContributions(const CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN& m)
{
    m_state.contributions.clear();
    for (const MSGC_CONTRIBUTE_DATA& member : m.members)
        m_state.contributions[member.playerId] = member;
    contributionsCame();
}

std::vector<SContribution> CRankManager::getContributions(SContribution::Kind kind, bool thisWeek) const
{
    std::vector<SContribution> all;
    // Starts from the members, not from the answer: who has left drops out, applicants are passed
    // over, and a member without an entry gets one with just his id.
    for (const auto& [id, member] : LeagueDataManager::singleton().getMembers())
        if (member.memberRank > LeagueDataManager::kApplicant)
            all.push_back({lookUp(m_state.contributions, id, {.playerId = id})});
    std::ranges::stable_sort(
        all, std::greater{}, [=](const SContribution& one) { return one.get(kind, thisWeek); });
    return all;
}

MADE_HERE(CRankManager);
