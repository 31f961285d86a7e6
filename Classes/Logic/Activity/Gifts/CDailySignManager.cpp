/*
 * Keeps the state of the monthly sign-in and of the timed online boxes as the server reports it,
 * and turns its messages into signals. The calendar and the sign state arrive separately, so
 * either may be there first. For the boxes, each info message sets the next index and due time and
 * starts a clock that fires when the box can be opened.
 */
#include "Logic/Activity/Gifts/CDailySignManager.h"

#include "App/AFAppEvent.h"
#include "App/AudioManager.h"
#include "Base/Plausible.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGameLogic.h"

void CDailySignManager::init()
{
    using Self = CDailySignManager;
    receive(&Self::onSignInfo, &Self::onSignConfig, &Self::onOnlineInfo, &Self::onOnlineReward);
    EventOperationsManager::singleton().add(
        EventOperationsManager::kSign, {.tips = [this] { return int(isCanSign()); }});
}

int CDailySignManager::getCostByIndex() const
{
    // The price depends on how many days were already made up, not on the day itself: after 2 of
    // them it is read from entry 3. Past the calendar's end it is 0.
    const auto* day = getSignInfo(m_state.sign.appendTimes + 1);
    return day ? day->appendCost : 0;
}

void CDailySignManager::requestMissingMonth() const
{
    if (m_state.sign.needRequestConfig) send(CMSG_MONTH_REFRESH_REQUEST{});
}

void CDailySignManager::changeSign()
{
    signChanged();
    EventOperationsManager::singleton().change(EventOperationsManager::kSign);
}

void CDailySignManager::onSignInfo(const CMSG_SYN_SIGN_INFO& m)
{
    // Must run before the new state is stored, as it compares with the old index. The first
    // message only sets the baseline: going from 4 to 5 reports day 5, but a first message with 5
    // reports nothing.
    const bool isNewDay = std::exchange(m_state.isSignKnown, true) && m.signIndex == getCurrentIndex() + 1;
    m_state.sign = m;
    changeSign();
    if (const auto* day = isNewDay ? getSignInfo(m.signIndex) : nullptr) daySigned(*day);
    // An empty calendar means it has not arrived, not that all is signed. isCanSign would be false
    // then, so it can't be used here.
    const bool isFull = !m_state.days.empty() && m.signIndex >= getAllSignNum();
    if (!m.todaySigned && !isFull && !CGameLogic::singleton().getLoginType()) signDue();
}

void CDailySignManager::onSignConfig(const CMSG_SYN_SIGN_CONFIG& m)
{
    // Clearing the flag with the first message lets further ones add to the same month instead of
    // wiping it. A day already present keeps its entry.
    if (std::exchange(m_state.sign.needRequestConfig, uint8_t(0)))
        m_state.days.clear(); // those of another month
    for (const SignConfigInfo& day : m.days)
        m_state.days.try_emplace(day.day, day);
    changeSign();
}

int CDailySignManager::getOnlineRewardTime() const
{
    return int(std::max<int64_t>(0, m_state.onlineDueSec - SSTimer::getTimeCountSEC()));
}

const CDailySignManager::OnlineConfigInfo* CDailySignManager::getCurrentOnlineReward() const
{
    return OnlineXml::singleton().getHeadByKey(m_state.onlineIndex);
}

void CDailySignManager::sendOnlineRewardRequestWithNotice()
{
    // Pending is begun only for a due box and blocks a second tap until onOnlineInfo ends it.
    if (!isOnlineRewardDue() || !m_state.opening.begin()) return;
    AudioManager::singleton().PlayEffect(9);
    const auto ask = [this] {
        send(CMSG_NEW_ONLINE_REWARD_REQUEST{});
        AFAppEvent::singleton().OnlinegiftMins(m_state.onlineIndex);
    };
    DelayCaller::callOnce(ask, 1000);
}

void CDailySignManager::onOnlineInfo(const CMSG_NEW_SYN_ONLINE_INFO& m)
{
    m_state.opening.end();
    m_state.onlineIndex = m.onlineRewardIndex;
    m_state.onlineDueSec = SSTimer::getTimeCountSEC() + m.remainSeconds;
    // Drops the clock of the previous box, which would otherwise fire at the wrong time.
    m_state.onlineClock.reset();
    // A box that is already due needs no clock, since onlineChanged is raised below anyway.
    if (const int left = getOnlineRewardTime(); left && getCurrentOnlineReward()) {
        m_state.onlineClock = DelayCaller::create([this] { onlineChanged(); });
        m_state.onlineClock->start(plausible(left) * 1000);
    }
    onlineChanged();
}

void CDailySignManager::onOnlineReward(const CMSG_NEW_ONLINE_REWARD_SUCCESS& m)
{
    tellGains(m.rewards);
}

MADE_HERE(CDailySignManager);
