/*
 * Keeps one race and one ranking for each kind, both filled by messages of the server. A new list
 * of races is compared with the old one, entered in the activity list and then announced kind by
 * kind. Rounds aren't stored: they are worked out from the race's times and its table row when
 * somebody asks.
 */
#include "Logic/Activity/RushRankManager.h"

#include "Config/Client.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"

void RushRankManager::init()
{
    receive(&RushRankManager::onConfig, &RushRankManager::onRanking);
}

static const Rush_eventXml::Cell* rowOfRace(uint32_t race)
{
    return Rush_eventXml::singleton().getCellByKey(int(race));
}

static EventTimes::Round roundOfRace(const CMSG_SYNC_RUSH_ACTION_CONFIG::SActionInfo& race)
{
    const auto* row = rowOfRace(race.rushIndex);
    if (!row) return {};
    return EventTimes{
        .begin = race.beginTime,
        .end = race.endTime,
        .beforeSec = CClientGlobalConfig::singleton().Activity.previewTimeSeond,
        .afterSec = row->ShowTimeEnd}
        .now();
}

int RushRankManager::getKindOf(unsigned event) const
{
    for (const auto& [kind, race] : m_state.races)
        if (const auto* row = rowOfRace(race.rushIndex); row && unsigned(row->ActivityStaticId) == event)
            return kind;
    return -1;
}

EventTimes::Round RushRankManager::getRound(int kind) const
{
    const Race* race = lookUp(m_state.races, kind);
    return race ? roundOfRace(*race) : EventTimes::Round{};
}

const Rush_eventXml::Cell* RushRankManager::getCurRushXmlInfoByType(int kind) const
{
    const Race* race = lookUp(m_state.races, kind);
    return race ? rowOfRace(race->rushIndex) : nullptr;
}

std::set<int32_t> RushRankManager::getRushRankEventTypeByType(int kind) const
{
    const Race* race = lookUp(m_state.races, kind);
    return race ? race->eventTypes : std::set<int32_t>();
}

// The result refers to the stored ranking or to a shared empty one, so don't keep it: onConfig()
// may erase the ranking.
const CMSG_SYNC_RUSH_ACTION& RushRankManager::getRushRankDetailData(int kind) const
{
    static const CMSG_SYNC_RUSH_ACTION s_none;
    const auto* ranking = lookUp(m_state.rankings, kind);
    return ranking ? *ranking : s_none;
}

void RushRankManager::requestRushRankDetailData(int kind) const
{
    if (const Race* race = lookUp(m_state.races, kind))
        send(CMSG_QUERY_RUSH_ACTION{.rushIndex = race->rushIndex});
}

// A race counts until its results are no longer shown: one that ends at 1000 with a ShowTimeEnd of
// 200 is seen until 1200.
static int64_t seenUntil(const CMSG_SYNC_RUSH_ACTION_CONFIG::SActionInfo& race)
{
    const auto* row = rowOfRace(race.rushIndex);
    return race.endTime + (row ? row->ShowTimeEnd : 0);
}

void RushRankManager::onConfig(const CMSG_SYNC_RUSH_ACTION_CONFIG& m)
{
    auto& list = CActivityManager::singleton();
    const auto before = std::exchange(m_state.races, {});
    // The old entries go before the new ones are added, else an event that is in both lists would
    // be lost.
    for (const auto& [kind, race] : before)
        if (const auto* row = rowOfRace(race.rushIndex)) list.deleteAction(unsigned(row->ActivityStaticId));
    for (const Race& race : m.actions) {
        const auto* row = rowOfRace(race.rushIndex);
        if (!row || seenUntil(race) <= SSTimer::getServerTime()) continue;
        const Race* other = lookUp(m_state.races, row->TypeID);
        // Of two races of a kind, the one that is over sooner wins. If they are seen until 500 and
        // 900, the first is kept at 300; a list that comes at 600 skips it and takes the second.
        if (!other || seenUntil(race) < seenUntil(*other)) m_state.races[row->TypeID] = race;
    }
    for (const auto& [kind, race] : before)
        if (getRound(kind).begin != roundOfRace(race).begin) m_state.rankings.erase(kind); // of another race
    // The row can be used without a check, as races without one were skipped above. The round is
    // looked up by kind on each call, so it follows later lists.
    for (const auto& [kind, race] : m_state.races)
        list.insertAction(
            {.activityId = uint32_t(rowOfRace(race.rushIndex)->ActivityStaticId),
             .firstRoundTime = race.beginTime,
             .endTime = race.endTime},
            {.round = [this, kind = kind] { return getRound(kind); }});
    // Listeners are told last, when races, rankings and the activity list agree.
    for (const auto& [kind, race] : before)
        if (!m_state.races.count(kind)) changed(kind); // it is withdrawn
    for (const auto& [kind, race] : m_state.races)
        changed(kind);
}

void RushRankManager::onRanking(const CMSG_SYNC_RUSH_ACTION& m)
{
    constexpr int kUnknown = 2;
    const auto* row = rowOfRace(m.rushIndex);
    const int kind = row ? row->TypeID : kUnknown;
    m_state.rankings[kind] = m;
    changed(kind);
}

MADE_HERE(RushRankManager);
