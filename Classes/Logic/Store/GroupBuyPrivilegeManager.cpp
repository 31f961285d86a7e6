/*
 * Follows a group purchase: the player's own buys of the day, the server's total and the boxes
 * which that total opens. Messages write into m_state.info, and the round, the boxes and the tip
 * are worked out from it and the first offer of the table when asked for. Handlers end in
 * change(), which tells both the listeners and the event hub, except when a box was refused.
 */
#include "Logic/Store/GroupBuyPrivilegeManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"

#include <bit>

void GroupBuyPrivilegeManager::init()
{
    using Self = GroupBuyPrivilegeManager;
    receive(
        &Self::onMsgGroupBuyInfoReturn, &Self::onMsgBuyGiftReturn, &Self::onMsgServerBuyTimesReturn,
        &Self::onMsgOpenExtraBoxReturn);
    EventOperationsManager::singleton().add(
        kPage,
        {.round = [this] { return getRound(); },
         .tips = [this] { return getTipNum(); },
         .isNew = [this] { return !isBought(); }});
}

void GroupBuyPrivilegeManager::onNewDay()
{
    // Only the day's count starts anew; the server's total, the opened boxes and the fact of
    // having bought stay.
    m_state.info.todayBuyTimes = 0;
    change();
}

static const GrouponXml::Head* offer() // only the first one counts
{
    return GrouponXml::singleton().getHeadByIndex(0);
}

int GroupBuyPrivilegeManager::getGroupBuyGiftPackID()
{
    return offer() ? offer()->GiftID : 0;
}

int GroupBuyPrivilegeManager::getDailyBuyConfigTimes()
{
    return offer() ? offer()->BuyTimes : 0;
}

EventTimes::Round GroupBuyPrivilegeManager::getRound() const
{
    const auto& info = m_state.info;
    if (!offer() || !info.endTime) return {};
    // With a ShowTime of 300 and a begin of 1000 it is seen from 700. With 0 the lead is the begin
    // time itself, which reaches back to 0.
    const int64_t early = offer()->ShowTime > 0 ? offer()->ShowTime : info.beginTime; // 0: it is seen at once
    return EventTimes{.begin = info.beginTime, .end = info.endTime, .beforeSec = early}.now();
}

int GroupBuyPrivilegeManager::getLeftToday() const
{
    return std::max(0, getDailyBuyConfigTimes() - m_state.info.todayBuyTimes);
}

RewardSteps GroupBuyPrivilegeManager::getBoxes() const
{
    RewardSteps boxes(m_state.info.serverBuyTimes, uint32_t(m_state.info.openedBoxMask));
    if (offer())
        for (const auto* box : offer()->getDataArr())
            boxes.add(box->BoxTimes, box->BoxReward);
    return boxes;
}

int GroupBuyPrivilegeManager::getTipNum() const
{
    if (!getRound().isRunning()) return 0;
    // The two conditions are joined by "or", so the tip is 0 or 1 and not a number of boxes.
    return getLeftToday() > 0 || getBoxes().countReady() > 0; // to buy, or to take
}

void GroupBuyPrivilegeManager::requestOpenExtraBoxByID(int box) const
{
    // Boxes count from 1 and mask bits from 0: box 3 is sent as 1 << 2, which is 4.
    if (isBought() && getBoxes().isReady(box))
        send(CMSG_GROUP_GIFT_REWARD_REQUEST{.boxMask = 1 << (box - 1)});
}

void GroupBuyPrivilegeManager::onMsgGroupBuyInfoReturn(const CMSG_SYNC_GROUP_GIFT_ACTION_INFO& m)
{
    m_state.info = m;
    change();
}

void GroupBuyPrivilegeManager::onMsgBuyGiftReturn(const CMSG_SYNC_GROUP_GIFT_BUY_SUC& m)
{
    m_state.info.serverBuyTimes = m.serverBuyTimes;
    m_state.info.todayBuyTimes = std::max(0, m.todayBuyTimes);
    m_state.info.bought = true;
    change();
}

void GroupBuyPrivilegeManager::onMsgServerBuyTimesReturn(const CMSG_GROUP_GIFT_SERVER_BUY_TIMES_RETURN& m)
{
    m_state.info.serverBuyTimes = m.serverBuyTimes;
    change();
}

void GroupBuyPrivilegeManager::onMsgOpenExtraBoxReturn(const CMSG_GROUP_GIFT_REWARD_RETURN& m)
{
    if (m.result) return;
    // The bit is merged first, so listeners of change() already see the box as opened. A return
    // that comes twice alters nothing here.
    m_state.info.openedBoxMask |= m.boxMask;
    change();
    const auto boxes = getBoxes();
    // Turns the mask back into a box number: 4 has a bit width of 3, so box 3. Of a mask with
    // several bits this finds the highest.
    if (const RewardStep* box = boxes.find(std::bit_width(uint32_t(m.boxMask)))) tellGains(box->rewards);
}

void GroupBuyPrivilegeManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

MADE_HERE(GroupBuyPrivilegeManager);
