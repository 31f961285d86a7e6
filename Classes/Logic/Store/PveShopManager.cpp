#include "Logic/Store/PveShopManager.h"

#include "Config/Xml/Pve.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/DragonShopManager.h"

static const Pve_shopXml::Head* stageRules()
{
    return Pve_shopXml::singleton().getHeadByIndex(0);
}

void PveShopManager::init()
{
    receive(&PveShopManager::onMsgShopInfoReturn, &PveShopManager::onMsgBuyItemReturn);
    listen(PVEManager::singleton().changed, [this] { changed(); }); // stars open places
    listen(CGameLogic::singleton().timeRefreshed, [this](int kind) {
        if (!isShopDay(kind)) return;
        m_state.refreshCount = 0;
        m_state.isOld = true;
        changed();
    });
}

int PveShopManager::getRefreshCost() const
{
    if (!getRemainTimes()) return kNoneLeft;
    const auto& costs = stageRules()->cost;
    return costs.empty() ? 0 : costs[std::min(size_t(m_state.refreshCount), costs.size() - 1)];
}

int PveShopManager::getRemainTimes() const
{
    return stageRules() ? std::max(0, stageRules()->Times - m_state.refreshCount) : 0;
}

int PveShopManager::getTipNum() const
{
    return getGridLock(0).chapter ? 0 : getRemainTimes();
}

PveShopManager::Lock PveShopManager::getGridLock(int place)
{
    const auto* row = stageRules() ? stageRules()->getCellByIndex(unsigned(place)) : nullptr;
    if (!row) return {-1, -1}; // nobody opens it
    const bool hasStar = PVEManager::singleton().getStarNumByChapter(row->ChapterID, row->SectionID) > 0;
    return hasStar ? Lock() : Lock{row->ChapterID, row->SectionID};
}

void PveShopManager::requestInfo()
{
    if (!std::exchange(m_state.isOld, false)) return;
    m_asked.begin(); // the old ones are no longer sold
    send(CMSG_PVE_SHOP_INFO_REQUEST{});
}

void PveShopManager::requestRefreshShop()
{
    m_asked.begin();
    send(CMSG_PVE_SHOP_REFRESH_REQUEST{});
}

bool PveShopManager::isSold(int place, int good) const
{
    if (m_asked.isRunning() || place < 0 || size_t(place) >= m_state.goods.size()) return false;
    const PVEShop& there = m_state.goods[size_t(place)];
    return there.shopId == good && !there.bought;
}

void PveShopManager::requestBuyItemByIndex(int place, int good) const
{
    if (isSold(place, good)) // only the place is sent, and something else may stand there by then
        send(CMSG_PVE_SHOP_BUY_REQUEST{.index = int16_t(place)});
}

void PveShopManager::onMsgShopInfoReturn(const CMSG_SYNC_PVE_SHOP_INFO& m)
{
    m_asked.end();
    m_state.goods = m.goods;
    m_state.refreshCount = std::max(0, m.refreshes);
    changed();
}

void PveShopManager::onMsgBuyItemReturn(const CMSG_PVE_SHOP_BUY_RETURN& m)
{
    if (m.index >= m_state.goods.size()) return;
    PVEShop& bought = m_state.goods[m.index];
    bought.bought = 1;
    changed();
    if (const auto* good = CItemShopManager::singleton().getItemShopInfoByShopId(bought.shopId))
        flyGains({{good->valueType, good->valueAmount}});
}

MADE_HERE(PveShopManager);
