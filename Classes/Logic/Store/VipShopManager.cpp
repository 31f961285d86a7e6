#include "Logic/Store/VipShopManager.h"

#include "Base/DateTime.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Store/CItemShopManager.h"

void VipShopManager::init()
{
    receive(&VipShopManager::onMsgBuyReturn, &VipShopManager::onMsgItemInfoReturn);
}

void VipShopManager::onNewDay()
{
    m_state.isKnown = false; // it may be another week
    m_state.asked.end();
    changed();
}

void VipShopManager::requestVipShopBuyNum()
{
    if (!m_state.isKnown && m_state.asked.begin()) send(CMSG_VIP_SHOP_ITEM_INFO_REQUEST{});
}

int VipShopManager::getLeft(int good) const
{
    const auto* row = CItemShopManager::singleton().getItemShopInfoByShopId(good);
    return row ? std::max(0, row->BuyTimes - lookUp(m_state.bought, uint32_t(good), 0)) : 0;
}

void VipShopManager::requestBuy(int good, int count) const
{
    if (count > 0 && count <= getLeft(good)) send(CMSG_VIP_SHOP_BUY_REQUEST{.shopId = good, .count = count});
}

int64_t VipShopManager::getRemainTimes()
{
    constexpr int64_t kMondayAtFive = 4 * 86400 + 5 * 3600; // 1970 began on a Thursday
    const int64_t since = (SSTimer::getServerTime() - kMondayAtFive) % kWeekSec;
    return (kWeekSec - since) % kWeekSec;
}

void VipShopManager::onMsgItemInfoReturn(const CMSG_VIP_SHOP_ITEM_INFO_RETURN& m)
{
    m_state.asked.end();
    m_state.isKnown = true;
    m_state.bought = m.boughtCounts;
    changed();
}

void VipShopManager::onMsgBuyReturn(const CMSG_VIP_SHOP_BUY_RETURN& m)
{
    m_state.bought[uint32_t(m.shopId)] += m.count;
    changed();
    if (const auto* good = CItemShopManager::singleton().getItemShopInfoByShopId(m.shopId))
        flyGains({{good->valueType, m.count * std::max(1, good->valueAmount)}});
}

MADE_HERE(VipShopManager);
