/*
 * Runs two editions of a pack that pays out by days counted from its purchase. The server's
 * message gives the taken days and the time of purchase to set(), which stores them, shows the
 * gains that were asked for and sets a clock for the next day. Days, sale and hub page are worked
 * out from that state whenever they are asked for. The first edition is for sale only while the
 * new one is locked, so news of the new one's times is passed on to both.
 */
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Xml/MonthCard.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"

// Days run from the hour of the purchase, not from midnight: two and a half days after it the
// division gives 2, so this is day 3.
int SevenDayGift::getBuyDay() const
{
    return isBought() ? int((SSTimer::getServerTime() - m_state.buyTime) / kDaySec) + 1 : 0;
}

void SevenDayGift::requestReward(int day)
{
    if (!getDays().isReady(day)) return;
    m_state.asked.ask(day);
    sendRequest(day);
}

void SevenDayGift::set(int32_t takenDays, int64_t buyTime)
{
    m_state.takenDays = takenDays;
    m_state.buyTime = buyTime;
    change();
    // The steps are kept in a local because find() returns a pointer into them. They are built
    // after the new bits are stored.
    const auto days = getDays();
    // The cast to unsigned keeps a set sign bit from spreading into steps 33 to 64 when the value
    // is widened.
    for (const int day : m_state.asked.given(uint32_t(takenDays)))
        if (const RewardStep* given = days.find(day)) tellGains(given->rewards);
}

void SevenDayGift::change() // also when another day begins, at the hour of the purchase
{
    m_state.clock.reset();
    // The clock is set only while a later day is left. With seven rows, on day 3 it waits for the
    // purchase plus 3 days, when day 4 begins; on day 7 none is set.
    if (isBought() && size_t(getBuyDay()) < getDays().all().size())
        m_state.clock =
            awaitNextPhase({{.changesAt = m_state.buyTime + getBuyDay() * kDaySec}}, [this] { change(); });
    changed();
    EventOperationsManager::singleton().change(getPage());
}

// The first edition

void LogicSevenDayGift::init()
{
    receive(&LogicSevenDayGift::onInfo);
    EventOperationsManager::singleton().add(
        kPage,
        {.round = [this] { return EventTimes::Round{isPaying() ? EventPhase::Running : EventPhase::Hidden}; },
         .tips = [this] { return getDays().countReady(); }});
}

int LogicSevenDayGift::getPackageID() const
{
    return CGlobalConfig::singleton().luxury_reward.ID;
}

EventTimes::Round LogicSevenDayGift::getSale() const
{
    const bool isSold = !isPaying() && !LogicSevenDayGiftNew::singleton().isUnlock();
    return {isSold ? EventPhase::Running : EventPhase::Hidden};
}

RewardSteps LogicSevenDayGift::getDays() const
{
    RewardSteps days(getBuyDay(), uint32_t(m_state.takenDays));
    // The row's ID is both the step's number and the day it needs, so row 3 is ready from day 3
    // on.
    for (const auto* row : Luxury_rewardXml::singleton().getDataArr())
        days.add(row->ID, row->ID, row->Rewards);
    return days;
}

void LogicSevenDayGift::onInfo(const CMSG_LUXURY_REWARD_INFO& m)
{
    set(m.takenDays, m.buyTime);
}

// The new one

static const Luxury_reward_newXml::Head* gift()
{
    return Luxury_reward_newXml::singleton().getHeadByIndex(0);
}

void LogicSevenDayGiftNew::init()
{
    receive(&LogicSevenDayGiftNew::onInfo, &LogicSevenDayGiftNew::onConfig);
    EventOperationsManager::singleton().add(
        kPage,
        {.round = [this] { return getPageRound(); }, .tips = [this] { return getDays().countReady(); }});
    listen(EventOperationsManager::singleton().pageChanged, [this](int page) {
        if (page == kPage) forgetOld(); // also when a sale begins
    });
}

int LogicSevenDayGiftNew::getPackageID() const
{
    return gift() ? gift()->Package : 0;
}

EventTimes::Round LogicSevenDayGiftNew::getOffer() const
{
    const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    const int64_t oldEnough = server ? server->openTime + m_times.serverOpenDelay : 0;
    if (!server || m_times.openDuration <= 0) return {}; // it is never sold here
    // A server that is too young gets only the time at which that changes.
    if (SSTimer::getServerTime() < oldEnough) return {.changesAt = oldEnough};
    return EventTimes{
        .begin = m_times.beginTime, .roundSec = m_times.openDuration, .pauseSec = m_times.closedDuration}
        .now();
}

EventTimes::Round LogicSevenDayGiftNew::getSale() const
{
    const auto round = getOffer();
    // It was bought in this round, or still has days to come.
    const bool isOwn = isBought() && (m_state.buyTime >= round.begin || !isAllTaken());
    return isOwn ? EventTimes::Round{.changesAt = round.changesAt} : round;
}

EventTimes::Round LogicSevenDayGiftNew::getPageRound() const
{
    // Paying goes first: a player with days left keeps the page even when the sale is over.
    if (isPaying()) return {EventPhase::Running};
    const auto sale = getSale();
    return sale.isRunning() ? sale : EventTimes::Round{.changesAt = sale.changesAt};
}

RewardSteps LogicSevenDayGiftNew::getDays() const
{
    RewardSteps days(getBuyDay(), uint32_t(m_state.takenDays));
    if (gift())
        for (const auto* row : gift()->getDataArr())
            days.add(row->ID, row->ID, row->Rewards);
    return days;
}

// A gift of an earlier sale that has nothing left to give makes room for the next one.
void LogicSevenDayGiftNew::forgetOld()
{
    // After set(0, 0) isBought() is false, so a further page change raised by it ends here.
    if (isBought() && getSale().isRunning()) set(0, 0);
}

void LogicSevenDayGiftNew::onInfo(const CMSG_LUXURY_NEW_REWARD_INFO& m)
{
    set(m.takenDays, m.buyTime);
}

void LogicSevenDayGiftNew::onConfig(const CMSG_LUXURY_NEW_CONFIG_INFO& m)
{
    m_times = m;
    changed();
    LogicSevenDayGift::singleton().changed(); // it is sold only while this one isn't
    for (const int page : {kPage, LogicSevenDayGift::kPage})
        EventOperationsManager::singleton().change(page);
}

MADE_HERE(LogicSevenDayGift);

MADE_HERE(LogicSevenDayGiftNew);
