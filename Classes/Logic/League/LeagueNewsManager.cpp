#include "Logic/League/LeagueNewsManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/CGameLogic.h"
#include "Logic/League/LeagueDataManager.h"

void LeagueNewsManager::init()
{
    receive(&LeagueNewsManager::onSynLeagueScroll);
    listen(LeagueDataManager::singleton().left, [this] { m_state = {}; });
    // What was asked for went with the line.
    listen(CGameLogic::singleton().userInfoComplete, [this] { m_state.askedSec = 0; });
}

static constexpr uint64_t kBeforeTheFirst = 1; // asks for older ones

void LeagueNewsManager::requestNews() const
{
    send(CMSG_LEAGUE_LATEST_REQUEST{});
}

void LeagueNewsManager::requestNewer()
{
    constexpr int kPauseSec = 10;
    const int64_t now = SSTimer::getTimeCountSEC();
    if (m_state.askedSec && now - m_state.askedSec < kPauseSec) return;
    m_state.askedSec = now;
    const uint64_t last = m_state.lastKey;
    send(CMSG_LEAGUE_LATEST_REQUEST{.newsKey = last == kBeforeTheFirst ? 0 : last});
}

void LeagueNewsManager::requestOlder()
{
    if (!m_state.news.empty()) send(CMSG_LEAGUE_LATEST_REQUEST{.newsKey = kBeforeTheFirst});
}

void LeagueNewsManager::onSynLeagueScroll(const CMSG_LEAGUE_LATEST_RETURN& m)
{
    constexpr size_t kMost = 1000;
    const auto order = [](const LeagueLatestInfo& one) {
        return std::tie(one.newsTime, one.newsType, one.newsText);
    };
    auto& news = m_state.news;
    m_state.isTold = true;
    if (!m.news.empty()) m_state.lastKey = m.news.size();
    news.insert(news.end(), m.news.begin(), m.news.end());
    std::ranges::sort(news, std::greater(), order);
    const auto twice = std::ranges::unique(news, {}, order);
    news.erase(twice.begin(), twice.end());
    if (news.size() > kMost) news.resize(kMost);
    newsCame();
}

MADE_HERE(LeagueNewsManager);
