/*
 * Builds the boxes of a recharge event from the table's first event and the server's info on
 * reached days, today's gifts and the final reward. getDays is the centre: the hub's tips, its
 * mark for new things and the check before a request all read the states it gives. Server messages
 * and the new day alter m_state.info and then call change(), which signals listeners and the event
 * hub.
 */
#include "Logic/Store/CRechargeSignManager.h"

#include "Config/Xml/GiftPack.h"
#include "Config/Xml/Recharge.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"

static const Recharge_accumulation_rewardXml::Head* event()
{
    // The table's first head is the event in use; it can be null, which the callers test.
    return Recharge_accumulation_rewardXml::singleton().getHeadByIndex(0);
}

template <class Items>
static std::vector<NumberValue> toValues(const Items& items)
{
    std::vector<NumberValue> values;
    for (const auto& [id, count] : items)
        values.push_back({id, count});
    return values;
}

void CRechargeSignManager::init()
{
    using Self = CRechargeSignManager;
    receive(
        &Self::onRechargeDailyInfo, &Self::onRechargeDailySignReturn, &Self::onRechargeDailyRewardReturn,
        &Self::onRechargeAddChargeDailyGift);
    EventOperationsManager::singleton().add(
        kPage,
        {.round = [this] { return getRound(); },
         .tips = [this] { return countReady(getDays()); },
         .isNew =
             [this] {
                 // True while one box, the final one included, is not taken; without an event the
                 // list is empty and this is false.
                 return std::ranges::any_of(
                     getDays(), [](const RechargeDay& day) { return day.state != RechargeDay::Taken; });
             }});
}

void CRechargeSignManager::onNewDay()
{
    // Today's purchases end with the day, while the reached days stay as the server last told
    // them.
    m_state.info.todayGiftIds.clear();
    change();
}

EventTimes::Round CRechargeSignManager::getRound() const
{
    const auto& info = m_state.info;
    // The server's activity must be the table's own; otherwise its dates would be joined with
    // another event's rewards.
    if (!event() || info.activityId != event()->ActivityID || info.endTime <= info.beginTime) return {};
    return EventTimes{.begin = info.beginTime, .end = info.endTime, .beforeSec = event()->ShowTime}.now();
}

std::vector<NumberValue> CRechargeSignManager::getEachDayRewards()
{
    return event() ? toValues(event()->RechargeReward) : std::vector<NumberValue>();
}

int CRechargeSignManager::getHeroID()
{
    return event() ? event()->HeroID : 0;
}

int64_t CRechargeSignManager::getDailyTarget()
{
    return event() ? int64_t(event()->ServerRechargeNum) : 0;
}

int64_t CRechargeSignManager::getTodayRecharge() const
{
    int64_t worth = 0;
    // A gift bought twice stands twice in the list and counts twice; an id without a row adds
    // nothing.
    for (const int gift : m_state.info.todayGiftIds)
        if (const auto* row = Shop_giftXml::singleton().getCellByKey(gift)) worth += row->Power;
    return worth;
}

RechargeDays CRechargeSignManager::getDays() const
{
    RechargeDays days;
    if (!event()) return days;
    const auto& reached = m_state.info.days;
    const bool isRunning = getRound().isRunning(), hasToday = getTodayRecharge() >= getDailyTarget();
    const bool isAnnounced = getRound().phase == EventPhase::Announced; // again
    const int64_t target = getDailyTarget();
    // The position, not the number, is compared with the reached days. With two reached, the first
    // two boxes are Taken, Ready, Later or Missed, the third is Open while today's target is
    // unmet, and the rest keep the default state.
    for (size_t i = 0; const auto& [number, row] : event()->getDataMap()) {
        RechargeDay day{.needed = target, .rewards = toValues(row->RechargeDayReward)};
        if (i < reached.size()) {
            day.needed = 0; // what he buys today is for the next one
            day.state = reached[i].received ? RechargeDay::Taken
                : isRunning                 ? RechargeDay::Ready
                : isAnnounced               ? RechargeDay::Later
                                            : RechargeDay::Missed;
        } else if (i == reached.size() && isRunning && !hasToday) {
            day.points = getTodayRecharge();
            day.state = RechargeDay::Open;
        }
        days.push_back(day);
        ++i;
    }
    // Taken before the final box is appended, as that would raise the size by one. It asks for
    // reached days, not received ones, so the final box can be Ready while a day's box still
    // waits.
    const bool hasAll = !days.empty() && reached.size() >= days.size();
    days.push_back(
        {.state = m_state.info.finalReceived ? RechargeDay::Taken
             : hasAll && isRunning           ? RechargeDay::Ready
                                             : RechargeDay::Later,
         .rewards = toValues(event()->RechargeRewardFinal),
         .isFinal = true});
    return days;
}

void CRechargeSignManager::requestReceiveRewardByID(int box) const
{
    const auto days = getDays();
    if (box < 1 || size_t(box) > days.size() || days[size_t(box) - 1].state != RechargeDay::Ready) return;
    // The final box stands last and has its own request: with seven days in the table getDays
    // gives eight boxes, and box 8 goes this way.
    if (size_t(box) == days.size())
        send(CMSG_CHARGE_DAILY_REWARD_REQUEST{});
    else
        send(CMSG_CHARGE_DAILY_SING_REQUEST{.day = uint8_t(box)});
}

void CRechargeSignManager::onRechargeDailyInfo(const CMSG_CHARGE_DAILY_INFO& m)
{
    m_state.info = m;
    change();
}

void CRechargeSignManager::onRechargeDailySignReturn(const CMSG_CHARGE_DAILY_SING_RETURN& m)
{
    if (!m.day) return; // nothing was taken
    auto& reached = m_state.info.days;
    // A day beyond the reached ones, such as 8 after 7, is handled like the final reward's own
    // answer. That handler doesn't read its message, so an empty one will do. This also keeps the
    // index below in range.
    if (m.day > reached.size()) return onRechargeDailyRewardReturn({}); // the final one
    reached[size_t(m.day) - 1].received = 1;
    change();
    // The state was changed above whether or not the table has this day; only the display of gains
    // needs the row.
    const auto* row = event() ? event()->getCellByKey(int(m.day)) : nullptr;
    if (row) flyGains(toValues(row->RechargeDayReward));
}

void CRechargeSignManager::onRechargeDailyRewardReturn(const CMSG_CHARGE_DAILY_REWARD_RETURN&)
{
    m_state.info.finalReceived = 1;
    change();
    if (event()) flyGains(toValues(event()->RechargeRewardFinal));
}

void CRechargeSignManager::onRechargeAddChargeDailyGift(const CMSG_ADD_CHARGE_DAILY_GIFT& m)
{
    // Raises today's worth alone; the list of reached days grows with the next info from the
    // server.
    m_state.info.todayGiftIds.push_back(m.giftId);
    change();
}

void CRechargeSignManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

MADE_HERE(CRechargeSignManager);
