#include "Logic/League/LeagueSearchManager.h"

#include "App/CSystemEnvironment.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/League/LeagueDataManager.h"

void LeagueSearchManager::init()
{
    using Self = LeagueSearchManager;
    receive(&Self::onSyncLeagueInfo, &Self::onRespLeagueInviteList, &Self::onFastJoin);
    listen(CGameLogic::singleton().userInfoComplete, [this] { // the last connection owes no answer
        m_state.playerQuestions.clear();
        if (m_state.leaguePages.isOwed()) askLeagues();
        if (m_state.playerPages.isOwed()) askPlayers();
    });
}

// Leagues

bool LeagueSearchManager::search(const std::string& text)
{
    if (m_state.leaguePages.isWaiting()) return false;
    m_state.leaguePages = {};
    m_state.leagueText = text;
    return askLeagues();
}

bool LeagueSearchManager::askMoreLeagues()
{
    return m_state.leagues.size() >= 2 && m_state.leaguePages.mayAsk() && askLeagues();
}

bool LeagueSearchManager::askLeagues()
{
    const int page = m_state.leaguePages.ask(), language = CSystemEnvironment::singleton().getCurLanguage();
    if (page > 0) return send(CMSG_QUERY_LEAGUE_PAGE{.pageIndex = uint16_t(page)});
    return send(CMSG_QUERY_LEAGUE{.searchText = m_state.leagueText, .language = uint8_t(language)});
}

void LeagueSearchManager::onSyncLeagueInfo(const CMSG_RESP_LEAGUE_INFO_LIST& m)
{
    auto& all = m_state.leagues;
    const bool isNew = m_state.leaguePages.isFirst();
    if (isNew) all.clear();
    for (const SLeagueInfo& league : m.leagues)
        if (std::ranges::find(all, league.leagueId, &SLeagueInfo::leagueId) == all.end())
            all.push_back(league);
    // Those who speak his language first, then the strongest. 0 is the game's first language.
    const int current = std::max(1, CSystemEnvironment::singleton().getCurLanguage());
    const auto rank = [&](const SLeagueInfo& league) {
        return std::pair(std::max(1, int(league.language)) == current, league.power);
    };
    std::ranges::stable_sort(all, std::greater(), rank);
    m_state.leaguePages.came(m.lastPage || m.leagues.empty());
    leaguesCame(isNew);
}

void LeagueSearchManager::create(const std::string& name, const std::string& declaration) const
{
    send(CMSG_CREATE_LEAGUE{.leagueName = name, .declaration = declaration});
}

// Players

void LeagueSearchManager::searchPlayers(const std::string& name)
{
    if (isSearchingPlayers() && m_state.playerPages.isFirst() && name == m_state.playerText)
        return playersCame(false); // it is on its way
    m_state.players.clear();
    m_state.playerText = name;
    m_state.hasInvited = false;
    m_state.lastPlayer = 0;
    m_state.playerPages = {};
    askPlayers();
    playersCame(false);
}

void LeagueSearchManager::askMorePlayers()
{
    if (m_state.playerPages.mayAsk()) askPlayers();
}

void LeagueSearchManager::askPlayers()
{
    auto& open = m_state.playerQuestions;
    std::erase_if(open, [](const Pending& question) { return !question.isRunning(); });
    open.emplace_back().begin();
    const std::string& name = m_state.playerText;
    const auto language = uint8_t(LeagueDataManager::singleton().getLeague().language);
    if (m_state.playerPages.ask() == 0)
        send(CMSG_QUERY_LEAGUE_INVITE{.searchText = name, .language = language});
    else
        send(CMSG_QUERY_LEAGUE_INVITE_PAGE{
            .searchText = name, .language = language, .playerId = m_state.lastPlayer});
}

void LeagueSearchManager::onRespLeagueInviteList(const CMSG_RESP_LEAGUE_INVITE_LIST& m)
{
    auto& open = m_state.playerQuestions; // answers name none: they come in its order
    if (!open.empty()) open.pop_front();
    if (!open.empty()) return; // another name is looked for by now
    m_state.playerPages.came(m.players.empty());
    if (!m.players.empty()) m_state.lastPlayer = m.players.back().playerId;
    auto& all = m_state.players;
    const size_t before = all.size();
    for (const SLeagueInvitePlayerInfo& player : m.players)
        if (LeagueDataManager::singleton().isInvited(player.playerId))
            m_state.hasInvited = true;
        else if (std::ranges::find(all, player.playerId, &SLeagueInvitePlayerInfo::playerId) == all.end())
            all.push_back(player);
    if (all.size() == before) askMorePlayers(); // all of that page are invited, but not those of the next
    playersCame(m.players.empty());
}

void LeagueSearchManager::removeInvited()
{
    const auto isInvited = [](const SLeagueInvitePlayerInfo& player) {
        return LeagueDataManager::singleton().isInvited(player.playerId);
    };
    if (std::erase_if(m_state.players, isInvited)) m_state.hasInvited = true;
    playersCame(false);
}

LeagueSearchManager::Nobody LeagueSearchManager::whyNobody() const
{
    return m_state.hasInvited        ? Nobody::Uninvited
        : m_state.playerText.empty() ? Nobody::AtAll
                                     : Nobody::OfThatName;
}

MADE_HERE(LeagueSearchManager);
