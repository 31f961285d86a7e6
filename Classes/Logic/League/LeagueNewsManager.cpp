#include "Logic/League/LeagueNewsManager.h"

#include "Logic/League/LeagueDataManager.h"

void LeagueNewsManager::init()
{
    receive(&LeagueNewsManager::onSynLeagueScroll);
    listen(LeagueDataManager::singleton().left, [this] { m_state = {}; });
}

void LeagueNewsManager::requestNews()
{
    constexpr int kPauseSec = 10;
    const int64_t now = SSTimer::getTimeCountSEC();
    if (m_state.askedSec && now - m_state.askedSec < kPauseSec) return;
    m_state.askedSec = now;
    send(CMSG_LEAGUE_LATEST_REQUEST{});
}

void LeagueNewsManager::onSynLeagueScroll(const CMSG_LEAGUE_LATEST_RETURN& m)
{
    if (!m.news.empty()) m_state.news = m.news;
    newsCame();
}
