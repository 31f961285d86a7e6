#include "Logic/Hero/CHideSoldierManager.h"

#include "Config/Global.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/ReportEnd.h"
#include "Logic/Soldier/LogicNewSoldier.h"

void CHideSoldierManager::init()
{
    using Self = CHideSoldierManager;
    receive(&Self::onPatrolInfo, &Self::onPatrolReturn, &Self::onCancelPatrolReturn);
}

int CHideSoldierManager::getLessTime() const
{
    return int(std::max<int64_t>(0, m_state.endTime - SSTimer::getServerTime()));
}

RunningJob CHideSoldierManager::job() const
{
    if (!isBusy()) return {};
    return {SSTimer::getTimeCountSEC() + getLessTime(), std::max<int64_t>(m_state.totalSec, getLessTime())};
}

int64_t CHideSoldierManager::getHideSoldierNumByType(int type) const
{
    int64_t sum = 0;
    for (const auto& [id, count] : m_state.soldiers)
        if (LogicNewSoldier::getSoldierType(id) == type) sum += count;
    return sum;
}

int64_t CHideSoldierManager::getAllHideSoldierNum() const
{
    int64_t sum = 0;
    for (const auto& [id, count] : m_state.soldiers)
        sum += count;
    return sum;
}

std::vector<int64_t> CHideSoldierManager::spread(int64_t room, const std::vector<int64_t>& owned)
{
    std::vector<int64_t> shares(owned.size());
    while (room > 0) {
        int64_t open = 0, least = room;
        for (size_t i = 0; i < owned.size(); ++i)
            if (shares[i] < owned[i]) ++open, least = std::min(least, owned[i] - shares[i]);
        if (!open) break;
        const int64_t more = std::clamp<int64_t>(room / open, 1, least);
        for (size_t i = 0; i < owned.size() && room > 0; ++i)
            if (shares[i] < owned[i]) shares[i] += more, room -= more;
    }
    return shares;
}

bool CHideSoldierManager::requestPatrol(const Soldiers& soldiers) const
{
    CMSG_PATROL_REQUEST request;
    for (const auto& [id, count] : soldiers)
        if (count > 0) request.soldiers[id] = count;
    return !request.soldiers.empty() && send(request);
}

void CHideSoldierManager::setTimeCaller(int64_t endTime)
{
    constexpr int64_t kLongestSec = 7 * 86400;
    m_state.end = nullptr;
    const int64_t left = endTime - SSTimer::getServerTime();
    m_state.totalSec = std::max<int64_t>(left, CGlobalConfig::singleton().PatrolTime.Time);
    if (endTime < 1 || left < 1 || left >= kLongestSec) return; // the server ends a longer one itself
    // the server's clock must be past it
    m_state.end = reportEnd(left + 1, [this] { send(CMSG_PATROL_END{}); });
}

void CHideSoldierManager::setPatrol(const auto& m)
{
    m_state.level = m.level;
    m_state.endTime = m.endTime;
    m_state.soldiers = {m.soldiers.begin(), m.soldiers.end()};
    setTimeCaller(m.endTime);
    patrolChanged();
}

void CHideSoldierManager::onPatrolInfo(const CMSG_SYNC_PATROL_INFO& m)
{
    setPatrol(m);
}

void CHideSoldierManager::onPatrolReturn(const CMSG_PATROL_RETURN& m)
{
    if (m.result == 1) setPatrol(m);
    patrolAnswered(m.result == 1);
}

void CHideSoldierManager::onCancelPatrolReturn(const CMSG_CANCEL_PATROL_RETURN& m)
{
    if (m.result == 1) {
        m_state = {};
        patrolChanged();
    }
    patrolAnswered(m.result == 1);
}

std::map<int, int64_t> ownedSoldiers()
{
    LogicNewSoldier::Counts all;
    LogicNewSoldier::singleton().getSoldierNum(all);
    for (const auto& away :
         {HeroQueueDataManager::singleton().getExpeditionSoldiers(),
          CHideSoldierManager::singleton().getHideSoldiers()})
        for (const auto& [soldier, count] : away)
            all[soldier] += count;
    return all;
}

MADE_HERE(CHideSoldierManager);
