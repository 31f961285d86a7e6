/*
 * Follows wounded soldiers from the hospital bed back into the army. The requests only send;
 * m_state changes when an answer comes. The answer to a normal cure fills healing and injured and
 * sets the end time, for which setCureEndTime plans a question to the server; the answer to that
 * question sets the new numbers of soldiers, empties healing and tells the player. Both maps are
 * keyed by type, while Counts is keyed by soldier id, so each side is converted on the way.
 */
#include "Config/Client.h"
#include "Logic/ReportEnd.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Tip.h"

#include <numeric>

int LogicNewSoldier::getInjuredNum(int type) const
{
    const auto* injured = lookUp(m_state.injured, type);
    return injured ? int(injured->num) : 0;
}

int LogicNewSoldier::getAllInjureNum() const
{
    int64_t sum = 0;
    for (const auto& [type, injured] : m_state.injured)
        sum += injured.num;
    return int(sum);
}

int64_t LogicNewSoldier::getRemainCureTime() const
{
    return std::max<int64_t>(0, m_state.cureEndTime - SSTimer::getServerTime());
}

int64_t LogicNewSoldier::getAllCureTime() const
{
    Counts all;
    for (const auto& [type, healing] : m_state.healing)
        all[healing.soldierId] = healing.num;
    return secondsToCure(all); // as long as it was when it began, so that the bar begins empty
}

RunningJob LogicNewSoldier::cureJob() const
{
    const int64_t left = getRemainCureTime();
    if (!left) return {};
    // The end is told on the clock of getTimeCountSEC, so the time left is added to that. If
    // effects now make the whole cure 50 seconds but 80 are left, 80 counts as the whole.
    return {SSTimer::getTimeCountSEC() + left, std::max(left, getAllCureTime())};
}

template <class Request>
static Request forTypes(const LogicNewSoldier::Counts& soldiers) // the server counts by type
{
    // Ids of one type add up: 30 of one level and 20 of another are sent as 50.
    Request request;
    for (const auto& [id, count] : soldiers)
        request.soldiers[LogicNewSoldier::getSoldierType(id)] += int(count);
    return request;
}

bool LogicNewSoldier::requestSoldierNormalCure(const Counts& soldiers, Boxes boxes) const
{
    auto request = forTypes<CMSG_SOLDIER_NORMAL_CURE_REQUEST>(soldiers);
    request.useItems = boxes.has_value();
    if (boxes) request.items.assign(boxes->begin(), boxes->end());
    return send(request);
}

bool LogicNewSoldier::requestSoldierGoldCure(const Counts& soldiers) const
{
    return send(forTypes<CMSG_SOLDIER_GOLD_CURE_REQUEST>(soldiers));
}

void LogicNewSoldier::setCureEndTime(int64_t endTime)
{
    // The old report is let go before a new one is planned. An end time of 0 means that no cure
    // runs, and plans none.
    m_state.cureEndTime = endTime;
    m_state.cureEnd = nullptr;
    onNotifyMessageChanged();
    if (!endTime) return;
    const int64_t left = std::max<int64_t>(0, endTime - SSTimer::getServerTime());
    m_state.cureEnd = reportEnd(left, [this] { requestSoldierCureOver(); });
}

template <class Injured>
void LogicNewSoldier::setInjured(const Injured& injured)
{
    m_state.injured.clear();
    for (const auto& [type, count] : injured)
        m_state.injured[type] = {getSoldierId(type), count};
}
template void LogicNewSoldier::setInjured(const decltype(CMSG_SYS_SOLDIER_INFO::injured)&);

void LogicNewSoldier::onSOLDIER_NORMAL_CURE_RETURN(const CMSG_SOLDIER_NORMAL_CURE_RETURN& m)
{
    // Types that the answer doesn't name keep their entry here, while setInjured replaces the
    // whole list.
    for (const auto& [type, count] : m.healing)
        m_state.healing[type] = {getSoldierId(type), count};
    setInjured(m.injured);
    if (m.healEndTime != m_state.cureEndTime) setCureEndTime(m.healEndTime);
    // Told even if the end time stayed: the notification also names how many are healing.
    onNotifyMessageChanged();
    healingChanged();
}

void LogicNewSoldier::onSOLDIER_ITEM_SPEED_CURE_RETURN(const CMSG_SOLDIER_ITEM_SPEED_CURE_RETURN& m)
{
    if (m.healEndTime != m_state.cureEndTime) setCureEndTime(m.healEndTime);
    healingChanged();
}

void LogicNewSoldier::onSOLDIER_CURE_OVER_RETURN(const CMSG_SOLDIER_CURE_OVER_RETURN& m)
{
    setInjured(m.injured);
    Counts healed;
    for (const auto& [type, count] : m.soldiers) {
        const int id = getSoldierId(type);
        // The message carries totals, so this must be read before setSoldierNum overwrites it: 120
        // known and 150 told means 30 healed.
        const int64_t more = count - getSoldierNumById(id);
        if (more > 0) healed[id] = more;
        setSoldierNum(id, count);
    }
    if (!healed.empty()) {
        m_state.healing.clear();
        setCureEndTime(0);
        raise("NEWSOLDIER_CURE_FINISH", healed);
        const auto add = [](int64_t sum, const auto& each) { return sum + each.second; };
        const int64_t total = std::accumulate(healed.begin(), healed.end(), int64_t(0), add);
        if (const auto* box = CClientGlobalConfig::singleton().getMessageConfig(3))
            showTip(
                {.textId = box->content,
                 .values = {std::to_string(total)},
                 .titleId = box->title,
                 .image = box->icon_path});
    }
    healingChanged();
}

INotifyMsgListioner::Notifications LogicNewSoldier::getNotifications() const
{
    int64_t total = 0;
    for (const auto& [type, healing] : m_state.healing)
        total += healing.num;
    if (!total || !getRemainCureTime()) return {};
    return {{.afterSec = getRemainCureTime(), .values = {std::to_string(total)}}};
}
