#include "Logic/Activity/CActivityManager.h"

#include "Config/Activity.h"

void CActivityManager::init()
{
    using Self = CActivityManager;
    receive(&Self::onLoginRevActivityInfo, &Self::onRevRequestBack, &Self::onRevRequestRankBack);
}

void CActivityManager::OnGameReloaded()
{
    m_state = {};
    listChanged();
}

void CActivityManager::insertAction(const SActionInfo& info, Owner owner)
{
    m_state.actions[info.activityId] = info;
    m_state.owned[info.activityId] = std::move(owner);
    refreshActivityTipNum();
}

void CActivityManager::deleteAction(unsigned id)
{
    m_state.owned.erase(id);
    if (m_state.actions.erase(id)) refreshActivityTipNum();
}

void CActivityManager::refreshActivityTipNum()
{
    std::vector<EventTimes::Round> rounds;
    for (const auto& [id, info] : m_state.actions)
        rounds.push_back(getRound(id));
    m_state.clock = awaitNextPhase(rounds, [this] { refreshActivityTipNum(); });
    listChanged();
}

EventTimes::Round CActivityManager::getRound(unsigned id) const
{
    const SActionInfo* info = getActionInfoByActionID(id);
    if (!info) return {};
    constexpr int64_t kWeekSec = 7 * 86400;
    return EventTimes{
        .begin = info->firstRoundTime,
        .end = info->endTime,
        .roundSec = info->roundDuration,
        .pauseSec = info->roundInterval,
        .beforeSec = kWeekSec}
        .now();
}

std::vector<unsigned> CActivityManager::getShown() const
{
    std::map<std::tuple<bool, int64_t, int>, unsigned> order;
    for (const auto& [id, info] : m_state.actions) {
        const auto round = getRound(id);
        const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(id);
        if (round.isSeen() && row)
            order[{!round.isRunning(), round.isRunning() ? 0 : round.begin, row->SortID}] = id;
    }
    std::vector<unsigned> ids;
    for (const auto& [place, id] : order)
        ids.push_back(id);
    return ids;
}

int CActivityManager::getActiveNum() const
{
    return int(
        std::ranges::count_if(m_state.actions, [this](auto& a) { return getRound(a.first).isRunning(); }));
}

int CActivityManager::getTipNum(unsigned id) const
{
    const Owner* owner = lookUp(m_state.owned, id);
    return owner && owner->tips ? owner->tips() : 0;
}

void CActivityManager::requestActivityInfoByID(unsigned id)
{
    m_state.standing = {}; // never those of another event
    m_state.history.clear();
    const Owner* owner = lookUp(m_state.owned, id);
    if (owner && owner->askDetail) return owner->askDetail();
    send(CMSG_QUERY_CYCLE_ACTION{.activityId = id});
}

void CActivityManager::requestRankRecord(unsigned id) const
{
    const Owner* owner = lookUp(m_state.owned, id);
    if (owner && owner->askHistory) return owner->askHistory();
    send(CMSG_CYCLE_ACTION_RANK_RECORD_REQUEST{.activityId = id});
}

RewardSteps CActivityManager::getMarkAwardInfo() const
{
    auto awards = m_state.standing.markAwards; // the server begins with the highest
    std::ranges::sort(awards, {}, &Standing::SMarkAwardInfo::markThreshold);
    RewardSteps steps(m_state.standing.score, RewardSteps::kByMail);
    for (const auto& award : awards)
        steps.add(award.markThreshold, award.items);
    return steps;
}

void CActivityManager::onLoginRevActivityInfo(const CMSG_SYNC_CYCLE_ACTION_ID& m)
{
    std::erase_if(m_state.actions, [this](auto& action) { return !m_state.owned.count(action.first); });
    m_state.leagueEvents.clear();
    for (size_t i = 0; i < m.actions.size(); ++i) {
        m_state.actions[m.actions[i].activityId] = m.actions[i];
        if (i < m.leagueActivity.size() && m.leagueActivity[i])
            m_state.leagueEvents.insert(m.actions[i].activityId);
    }
    refreshActivityTipNum();
}

void CActivityManager::showStanding(const Standing& standing)
{
    m_state.standing = standing;
    detailCame(standing.activityId);
}

void CActivityManager::showHistory(
    unsigned id, const std::vector<CycleActionRankRecord>& records, const std::vector<uint32_t>& servers)
{
    m_state.history.clear();
    for (size_t i = 0; i < records.size(); ++i)
        m_state.history.push_back(
            {records[i].entryId, records[i].playerName, records[i].leagueName, i < servers.size() ? servers[i] : 0});
    historyCame(id);
}
