/*
 * Keeps the goods that the server has drawn for the camel shop and sends the player's wish to draw
 * again or to buy. A time refresh marks the goods old; requestCamelShopInfo then asks for others,
 * and the answer replaces the stock and the refresh count together. While m_asked runs, isSold
 * refuses, so nothing is bought from a shelf that is about to change.
 */
#include "Logic/Store/DragonShopManager.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventDeeds.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGameLogic.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Task/TaskDataManager.h"

static const auto& camelRules()
{
    return CGlobalConfig::singleton().CamelShop;
}

// Kind 1 counts whatever the table says; another kind counts only while DeviationTime is under an
// hour.
bool isShopDay(int refreshKind)
{
    constexpr int kLater = 1;
    return refreshKind == kLater || camelRules().DeviationTime < kHourSec;
}

void DragonShopManager::init()
{
    receive(&DragonShopManager::onMsgSysCamelShopInfo, &DragonShopManager::onMsgCamelShopBuyReturn);
    listen(CGameLogic::singleton().timeRefreshed, [this](int kind) {
        if (!isShopDay(kind)) return;
        m_state.info.refreshCount = 0;
        m_state.isOld = true;
        changed();
    });
}

int DragonShopManager::getRefreshCost() const
{
    const auto& rule = camelRules();
    // With 2 free times, a base of 10 and an increment of 5, counts 0 and 1 cost nothing, count 2
    // gives paid 0 and costs 10, count 3 costs 15. A RefreshMaxCost of 12 would cut that to 12; 0
    // sets no limit.
    const int64_t paid = int64_t(m_state.info.refreshCount) - rule.RefreshFreeTimes;
    if (paid < 0) return 0;
    if (!getRemainTimes()) return kNoneLeft;
    const int64_t cost = rule.RefreshBaseCost + paid * rule.RefreshIncrementCost;
    return int(rule.RefreshMaxCost ? std::min<int64_t>(cost, rule.RefreshMaxCost) : cost);
}

int DragonShopManager::getRemainTimes() const
{
    return std::max(0, camelRules().RefreshMaxTimes - m_state.info.refreshCount);
}

int64_t DragonShopManager::getNextRefreshTime()
{
    return TaskDataManager::singleton().getDailyLeft(camelRules().DeviationTime);
}

void DragonShopManager::requestCamelShopInfo()
{
    // The flag is cleared as it is read, so repeated calls send one request until the next refresh
    // sets it.
    if (!std::exchange(m_state.isOld, false)) return;
    m_asked.begin(); // the old ones are no longer sold
    send(CMSG_CAMEL_SHOP_INFO_REQUEST{});
}

void DragonShopManager::requestRefreshShop()
{
    m_asked.begin();
    send(CMSG_CAMEL_SHOP_REFRESH_REQUEST{});
}

bool DragonShopManager::isSold(int shelf, int index, int good) const
{
    const auto* goods = lookUp(m_state.info.shops, uint16_t(shelf));
    // A negative index turns into a huge size_t and fails the bound check.
    if (m_asked.isRunning() || !goods || size_t(index) >= goods->size()) return false;
    const CamelShop& there = (*goods)[size_t(index)];
    return there.shopId == good && !there.bought;
}

void DragonShopManager::requestBuyItemByIndex(int shelf, int index, int good) const
{
    if (isSold(shelf, index, good)) // only the place is sent, and something else may stand there by then
        send(CMSG_CAMEL_SHOP_BUY_REQUEST{.shopType = uint16_t(shelf), .index = uint16_t(index)});
}

void DragonShopManager::onMsgSysCamelShopInfo(const CMSG_SYS_CAMEL_SHOP_INFO& m)
{
    m_asked.end();
    m_state.info = m;
    m_state.info.refreshCount = std::max(0, m.refreshCount);
    changed();
}

void DragonShopManager::onMsgCamelShopBuyReturn(const CMSG_CAMEL_SHOP_BUY_RETURN& m)
{
    auto* shelf = lookUp(m_state.info.shops, m.shopType);
    if (!shelf || m.index >= shelf->size()) return;
    CamelShop& bought = (*shelf)[m.index];
    bought.bought = 1;
    changed();
    if (bought.goodsKind == kPack) return; // its purchase tells what it brings. A good may have its number
    const auto* good = CItemShopManager::singleton().getItemShopInfoByShopId(bought.shopId);
    if (!good) return;
    tellDeed(130, 0, 1);
    flyGains({{good->valueType, good->valueAmount}});
}

MADE_HERE(DragonShopManager);
