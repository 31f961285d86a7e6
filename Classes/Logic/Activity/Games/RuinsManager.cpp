#include "Logic/Activity/Games/RuinsManager.h"

#include "Config/Global.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"

#include <numeric>

static constexpr int kStakeGold = 8; // an attribute

static const auto& ruinRules()
{
    return CGlobalConfig::singleton().SecretGambling;
}

void RuinsManager::init()
{
    using Self = RuinsManager;
    receive(&Self::onBoss, &Self::onStoneHit, &Self::onFireHit, &Self::onRewardInfo, &Self::onJackpot);
    join(CUserManager::singleton(), this);
}

void RuinsManager::onNewDay()
{
    for (Ruin& ruin : m_state.ruins)
        ruin.freeTimes = 0;
    changed();
}

void RuinsManager::OnGameReloaded()
{
    m_state = {};
    m_asked.end();
}

int RuinsManager::getEliteLevel()
{
    return ruinRules().Fulleffort_vip;
}

bool RuinsManager::isEliteOpen()
{
    return GetMainPlayer()->getValue(kAttrVipLevel) >= getEliteLevel();
}

int RuinsManager::getTipNum() const
{
    return isFree(kOrdinary) + (isEliteOpen() && isFree(kFullEffort));
}

// The boss

static std::string modeKey()
{
    return std::to_string(GetMainPlayer()->getQoxID()) + "-secret-boss-type";
}

void RuinsManager::enter()
{
    const bool isElite = KeyValueStore::singleton().getInt(modeKey(), kOrdinary) == kFullEffort;
    enter(isElite && isEliteOpen() ? kFullEffort : kOrdinary);
}

void RuinsManager::enter(Mode mode)
{
    m_state.isVisited = true;
    m_state.mode = mode;
    m_state.flight.reset();
    if (!ruin().hp || !getFleeTime()) ruin().bossId = 0; // gone meanwhile
    askForBoss();
    askForWinners();
    if (!getBoss()) return;
    awaitFlight();
    bossCame();
}

void RuinsManager::askForBoss()
{
    m_state.flying.clear();
    m_asked.begin();
    send(CMSG_SECRET_BOSS_REQUEST{.mode = uint8_t(m_state.mode)});
    changed();
}

void RuinsManager::leave()
{
    m_state.isVisited = false;
    m_asked.end();
    m_state.flight.reset();
    m_state.news.reset();
    if (!std::exchange(m_state.flying, {}).empty()) // one never lands, perhaps the free one
        send(CMSG_SECRET_BOSS_REQUEST{.mode = uint8_t(m_state.mode)});
}

bool RuinsManager::canChangeTo(Mode mode) const
{
    return mode != m_state.mode && m_state.flying.empty() && (mode == kOrdinary || isEliteOpen());
}

bool RuinsManager::changeMode(Mode mode)
{
    if (!canChangeTo(mode)) return false;
    KeyValueStore::singleton().setInt(modeKey(), mode);
    enter(mode);
    return true;
}

const Secret_bossXml::Cell* RuinsManager::getBoss() const
{
    return Secret_bossXml::singleton().getCellByKey(ruin().bossId);
}

int64_t RuinsManager::getFleeTime() const
{
    return std::max<int64_t>(0, ruin().fleeTime - SSTimer::getServerTime());
}

void RuinsManager::awaitFlight()
{
    m_state.flight = DelayCaller::create([this] {
        const int boss = std::exchange(ruin().bossId, 0);
        m_asked.begin();
        // Once: told again while the answer is on its way, the next boss would go, too.
        send(CMSG_SECRET_BOSS_LEAVE{.mode = uint8_t(m_state.mode)});
        fled(boss);
    });
    m_state.flight->start(std::max<int64_t>(1, getFleeTime()) * 1000);
}

void RuinsManager::onBoss(const CMSG_SECRET_BOSS_RETURN& m)
{
    const Mode mode = m.mode ? kFullEffort : kOrdinary;
    Ruin& ruin = m_state.ruins[mode];
    const bool isThere = ruin.hp > 0 && m.bossId == ruin.bossId && m.leaveTime == ruin.fleeTime;
    const bool isInView = mode == m_state.mode && m_state.isVisited;
    ruin.freeTimes = m.freeTimes + (isInView ? int(m_state.flying.size()) : 0); // whose answers come behind
    ruin.bossId = m.bossId;
    ruin.hp = m.bossHp;
    ruin.fleeTime = m.leaveTime;
    if (isInView) {
        if (m_state.flying.empty()) m_asked.end();
        awaitFlight();
        if (!isThere) bossCame(); // each login tells of him again
    }
    changed();
}

// Throws

int RuinsManager::getStake(Mode mode)
{
    return mode == kFullEffort ? ruinRules().Fulleffort : ruinRules().ordinary;
}

int64_t RuinsManager::pending() const
{
    return std::accumulate(m_state.flying.begin(), m_state.flying.end(), int64_t(0));
}

int64_t RuinsManager::getStakeGold() const
{
    return GetMainPlayer()->getValue(kStakeGold) - pending();
}

RuinsManager::Throw RuinsManager::getThrow() const
{
    const int64_t expected = ruin().hp - int64_t(m_state.flying.size()) * getStake(m_state.mode);
    if (!getBoss() || expected <= 0) return Throw::None;
    if (isFree(m_state.mode)) return Throw::Free;
    return getStake(m_state.mode) <= getStakeGold() ? Throw::Paid : Throw::TooDear;
}

void RuinsManager::beginThrow()
{
    const int stake = getStake(m_state.mode);
    if (getThrow() == Throw::Free) {
        ++ruin().freeTimes;
        m_state.flying.push_back(0);
    } else if (getThrow() == Throw::Paid) {
        constexpr int kWhole = 10'000;
        m_state.flying.push_back(stake);
        ruin().jackpot += int64_t(stake) * ruinRules().currency / kWhole; // until the server tells
    }
    changed();
}

void RuinsManager::land()
{
    if (!m_state.isVisited) return; // he left meanwhile
    m_asked.begin();
    if (m_state.mode == kFullEffort)
        send(CMSG_ATTACK_SECRET_BOSS_TEN_REQUEST{.mode = kFullEffort});
    else
        send(CMSG_ATTACK_SECRET_BOSS_REQUEST{.mode = kOrdinary});
}

void RuinsManager::onHit(Mode mode, int64_t hp, const std::vector<NumberValue>& rewards)
{
    if (!m_state.flying.empty()) m_state.flying.pop_front();
    m_state.ruins[mode].hp = hp;
    m_asked.end();
    if (m_state.isVisited && (!m_state.flying.empty() || !ruin().hp))
        m_asked.begin(); // for the next hit, or for the next boss
    changed();
    hitBrought(rewards);
    if (!m_state.isVisited) tellGains(rewards); // he has left
}

void RuinsManager::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kStakeGold || attribute == kAttrVipLevel || attribute == kAttrAll) changed();
}

// The jackpot

void RuinsManager::askForWinners()
{
    constexpr int kEveryMs = 10'000;
    send(CMSG_SECRET_REWARD_INFO_REQUEST{.mode = uint8_t(m_state.mode)});
    m_state.news = DelayCaller::create([this] { askForWinners(); });
    m_state.news->start(kEveryMs);
}

int64_t RuinsManager::getJackpot() const
{
    return m_state.mode == kFullEffort ? ruin().jackpot : ruin().jackpot / 10;
}

void RuinsManager::onRewardInfo(const CMSG_SECRET_REWARD_INFO_RETURN& m)
{
    Ruin& ruin = m_state.ruins[m.mode ? kFullEffort : kOrdinary];
    ruin.isJackpotKnown = true;
    ruin.jackpot = m.poolGold;
    ruin.winners = m.ranks;
    changed();
}

void RuinsManager::onJackpot(const CMSG_SECRET_WIN_BIG_REWARD& m)
{
    if (m_state.isVisited) askForWinners();
    jackpotWon(m.gold);
    if (!m_state.isVisited) tellGains(GainList(), std::map<int, int64_t>{{kStakeGold, m.gold}});
}

MADE_HERE(RuinsManager);
