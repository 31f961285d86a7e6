#include "Logic/CKeepLive.h"

#include "Base/Plausible.h"
#include "Engine/App/Director.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/CGameLogic.h"
#include "Protocol/Account/SystemMsg.h"

static constexpr int kTickMs = 15'000, kKeepLiveMs = 60'000;
static constexpr int kLongestTimeIntervalMs = 900'000;
static constexpr int kSlowAnswerMs = 1000, kMostSlowAnswers = 59;

// How long an answer took to a request that bears its time; the server may send back another one.
static int tripSince(uint64_t sentMs)
{
    constexpr int64_t kLongestMs = 60'000;
    return int(std::clamp<int64_t>(SSTimer::getTimeCountMS() - plausible(int64_t(sentMs)), 0, kLongestMs));
}

static bool isInGame()
{
    const auto& game = CGameLogic::singleton();
    return game.isGameState() && !game.isQuickLogin();
}

void CKeepLive::init()
{
    // an echo has its time after a pause, too
    SSTimer::singleton().RegListener(this, kTickMs, SSTimer::FromEachCall);
    join(MessageSubject::singleton(), this);
    receive(&CKeepLive::onEcho, &CKeepLive::onServerTime);
}

int CKeepLive::onTimeUp(uint64_t)
{
    testNet();
    keepLive();
    requestServerTime(When::Due);
    return 0;
}

void CKeepLive::onMsg(uint16_t id)
{
    if (id != CMSG_KEEPLIVE{}.id && id != CMSG_KEEP_LIVE_TEST{}.id)
        m_lastServerSec = SSTimer::getServerTime();
}

int64_t CKeepLive::getLastServerMsgTime() const
{
    return SSTimer::getServerTime() - m_lastServerSec;
}

void CKeepLive::testNet()
{
    const bool isDead = std::exchange(m_awaitsEcho, false);
    if (!isInGame()) return;
    if (isDead) return CGameLogic::singleton().quickLogin();
    m_awaitsEcho = true;
    send(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(SSTimer::getTimeCountMS())});
}

void CKeepLive::onEcho(const CMSG_KEEP_LIVE_TEST& m)
{
    constexpr int kOwnShareMs = 60; // of a round trip: the frames it waits for at both ends
    const int tripMs = tripSince(m.clientTimeMs);
    Director::singleton().setNetworkDelay(std::max(1, tripMs - kOwnShareMs));
    m_awaitsEcho = false;
}

void CKeepLive::keepLive()
{
    const int64_t nowMs = SSTimer::getTimeCountMS();
    if (nowMs - m_keepLiveMs < kKeepLiveMs) return;
    m_keepLiveMs = isInGame() ? nowMs : 0;
    if (isInGame()) send(CMSG_KEEPLIVE{});
}

void CKeepLive::requestServerTime(When when)
{
    if (when == When::Soon) {
        m_timeIntervalMs = kTickMs;
        return;
    }
    const int64_t nowMs = SSTimer::getTimeCountMS();
    if (nowMs - m_timeRequestMs < m_timeIntervalMs) return;
    m_timeRequestMs = isInGame() ? nowMs : 0;
    if (!isInGame()) return;
    m_timeIntervalMs = std::min<int64_t>((m_timeIntervalMs + 60'000) * 2, kLongestTimeIntervalMs);
    send(CMSG_SYN_SERVER_TIME{.clientTimeMs = uint64_t(nowMs)});
}

void CKeepLive::onServerTime(const CMSG_SYN_SERVER_TIME& m)
{
    const int tripMs = tripSince(m.clientTimeMs);
    // Without the way here: a clock that is ahead of the server's asks too early for what ends.
    SSTimer::singleton().initServerTime(m.serverTime);
    if (++m_timeAnswers > kMostSlowAnswers || tripMs <= kSlowAnswerMs) return;
    DelayCaller::callOnce(
        [this] { send(CMSG_SYN_SERVER_TIME{.clientTimeMs = uint64_t(SSTimer::getTimeCountMS())}); }, 10'000);
}

void CKeepLive::onConnectClose()
{
    m_awaitsEcho = false;
    CGameLogic::singleton().quickLogin();
}

MADE_HERE(CKeepLive);
