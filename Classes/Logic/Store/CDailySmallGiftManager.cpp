/*
 * Offers the free box of the day and tells its page when that changes. Whether it was taken is
 * kept in an extra attribute of the player, which the page's tip and the request both read. The
 * new morning, the answer to the request and a change of that attribute all end in change(), which
 * tells the listeners and the gift shop.
 */
#include "Logic/Store/CDailySmallGiftManager.h"

#include "Config/Global.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/MonthCardManager.h"

static constexpr int kExtraBoxTaken = 87; // today

void CDailySmallGiftManager::init()
{
    receive(&CDailySmallGiftManager::onMsgOpenBoxResultReturn);
    join(CUserManager::singleton(), this);
    EventOperationsManager::singleton().add(kPage, {.tips = [] { return !isDailyFreeBoxRewarded(); }});
}

void CDailySmallGiftManager::onNewMorning()
{
    // Reset before change(), so that whoever listens already sees the box as free again.
    GetMainPlayer()->setExtraAttr(kExtraBoxTaken, 0);
    change();
}

bool CDailySmallGiftManager::isDailyFreeBoxRewarded()
{
    return GetMainPlayer()->getExtraAttr(kExtraBoxTaken) > 0;
}

const std::vector<NumberValue>& CDailySmallGiftManager::getBoxRewards()
{
    return CGlobalConfig::singleton().SmallChargePackage.rewardfree;
}

int64_t CDailySmallGiftManager::getNextBoxTime()
{
    return MonthCardManager::getNextRefreshTime(); // in the morning, as all of the shop
}

void CDailySmallGiftManager::requestOpenBox()
{
    if (!isDailyFreeBoxRewarded()) send(CMSG_MICROPAYMENT_DAILY_REWARD_REQUEST{});
}

void CDailySmallGiftManager::onMsgOpenBoxResultReturn(const CMSG_MICROPAYMENT_DAILY_REWARD_RETURN& m)
{
    constexpr int kOpened = 1;
    change();
    // The answer brings only a result here; what is shown as gained comes from the configuration.
    if (m.result == kOpened) tellGains(getBoxRewards());
}

void CDailySmallGiftManager::onMainPlayerExtraAttr(int attribute)
{
    if (attribute == kExtraBoxTaken || attribute == kExtraAll) change();
}

void CDailySmallGiftManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

MADE_HERE(CDailySmallGiftManager);
