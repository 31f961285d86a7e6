#include "Logic/Store/CItemShopManager.h"

#include "Config/Shop.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"

void CItemShopManager::init()
{
    receive(&CItemShopManager::onRevServerItemShopInfo, &CItemShopManager::onRevServerBuyItemSuccess);
    OnGameReloaded();
}

void CItemShopManager::OnGameReloaded()
{
    m_state = {CItemShopConfig::singleton().getVecItemshopCfgInfo()};
}

const ItemShopInfo* CItemShopManager::getItemShopInfoByShopId(int id) const
{
    const auto last = std::find_if(
        m_state.goods.rbegin(), m_state.goods.rend(), [id](const auto& good) { return good.ID == id; });
    return last == m_state.goods.rend() ? nullptr : &*last;
}

template <class Condition>
static CItemShopManager::Goods those(const CItemShopManager::Goods& goods, Condition isMeant)
{
    CItemShopManager::Goods chosen;
    std::ranges::copy_if(goods, std::back_inserter(chosen), isMeant);
    return chosen;
}

static bool isForSale(const ItemShopInfo& good)
{
    return good.priceValue && good.Castle <= CBuildingDataManager::singleton().getHighestLvl(kCastle);
}

CItemShopManager::Goods CItemShopManager::getItemShopInfoByType(int type) const
{
    return those(m_state.goods, [=](const auto& good) { return good.Type == type; });
}

CItemShopManager::Goods CItemShopManager::getItemShopInfoShowItem(int type) const
{
    return those(m_state.goods, [=](const auto& good) { return good.Type == type && isForSale(good); });
}

CItemShopManager::Goods CItemShopManager::getItemShopInfoToUse(int type) const
{
    return those(m_state.goods, [=](const auto& good) {
        return good.Type == type && (isForSale(good) || ItemManager::singleton().getItemCount(good.valueType) > 0);
    });
}

CItemShopManager::Goods CItemShopManager::getItemShopInfoByHotItem() const
{
    return those(m_state.goods, [](const auto& good) {
        return good.hot && good.priceType == kAttrGold && isForSale(good);
    });
}

bool CItemShopManager::reqBuyShopItem(int id, int count) const
{
    return count > 0 && send(CMSG_ITEM_SHOP_BUY_REQUEST{.shopId = id, .count = count});
}

void CItemShopManager::onRevServerItemShopInfo(const CMSG_SYN_ITEM_SHOP_INFO& m)
{
    m_state.goods = m.goods;
    goodsChanged();
}

void CItemShopManager::onRevServerBuyItemSuccess(const CMSG_ITEM_SHOP_BUY_RETURN& m)
{
    if (const auto* good = getItemShopInfoByShopId(m.shopId))
        ItemManager::singleton().rewardsCame({.rewards = {{SRewards::Item, good->valueType, m.count}}});
    bought(m.shopId, m.count);
}
