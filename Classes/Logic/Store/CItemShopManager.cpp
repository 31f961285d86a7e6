/*
 * Keeps the goods of the item shop, picks them for its lists, sends purchases and turns the
 * server's answers into signals and tips. The goods come from the config at first, are replaced by
 * the server's list, and go back to the config with the daily VIP message. Queries by type hand
 * out copies, while the one by id points into the list itself. The buffs of the VIP level are
 * worked out here, too.
 */
#include "Logic/Store/CItemShopManager.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/VipLevels.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Lord/ItemMsg.h"

void CItemShopManager::init()
{
    using Self = CItemShopManager;
    receive(
        &Self::onRevServerItemShopInfo, &Self::onRevServerBuyItemSuccess, &Self::onRevMarchSpeedItemBack,
        &Self::onRevEveryDayVipInfo);
    join(CUserManager::singleton(), this);
    CLogicStateManager::singleton().addLogicState(this);
    // Last, and needed at the start too: it fills the goods from the config, so that queries find
    // some before the server has sent its list.
    OnGameReloaded();
}

void CItemShopManager::OnGameReloaded()
{
    // Only the goods get a value; the rest of the state, such as what to do after a purchase,
    // falls back to its defaults.
    m_state = {CItemShopConfig::singleton().getVecItemshopCfgInfo()};
}

const ItemShopInfo* CItemShopManager::getItemShopInfoByShopId(int id) const
{
    // Searched from the back, so the last of several goods with the same id counts. The pointer
    // holds only until the goods are replaced, by a message or a reload.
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

// A price of 0 means not for sale; the castle must have reached the level of the good.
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

// What the player has in his bag is listed even if it can't be bought: a good with price 0 appears
// as long as he has one.
CItemShopManager::Goods CItemShopManager::getItemShopInfoToUse(int type) const
{
    return those(m_state.goods, [=](const auto& good) {
        return good.Type == type &&
            (isForSale(good) || ItemManager::singleton().getItemCount(good.valueType) > 0);
    });
}

CItemShopManager::Goods CItemShopManager::getItemShopInfoByHotItem() const
{
    return those(m_state.goods, [](const auto& good) {
        return good.hot && good.priceType == kAttrGold && isForSale(good);
    });
}

bool CItemShopManager::reqBuyShopItem(int id, int count, Then then)
{
    // Kept here as well as sent, because the answer is handled by what `m_state.then` says.
    m_state.then = then;
    // A count of 0 or less sends nothing and returns false.
    return count > 0 &&
        send(CMSG_ITEM_SHOP_BUY_REQUEST{.shopId = id, .count = count, .callerFlag = uint8_t(then)});
}

void CItemShopManager::onRevServerItemShopInfo(const CMSG_SYN_ITEM_SHOP_INFO& m)
{
    m_state.goods = m.goods;
    // A good that the config doesn't know keeps these three fields as they came.
    for (auto& good : m_state.goods)
        if (const auto* row = CItemShopConfig::singleton().getItemShopCfgInfoByID(good.ID))
            good.Increase = row->Increase, good.VIP = row->VIP, good.BuyTimes = row->BuyTimes; // not sent
    goodsChanged();
}

void CItemShopManager::onRevServerBuyItemSuccess(const CMSG_ITEM_SHOP_BUY_RETURN& m)
{
    // Shown as a reward only if the item is to be kept. `bought` follows in either case, even for
    // an id that isn't among the goods.
    if (const auto* good = getItemShopInfoByShopId(m.shopId); good && m_state.then == Then::Keep)
        ItemManager::singleton().rewardsCame({.rewards = {{SRewards::Item, good->valueType, m.count}}});
    bought(m.shopId, m.count);
}

// The two numberings differ: type 8 is page 13, type 11 is page 8. A type that isn't in the table
// gives 0.
int CItemShopManager::getPackagePageIDByItemShopType(int type)
{
    static constexpr std::pair<int, int> kPages[] = {{5, 5},  {6, 6},  {7, 7},  {8, 13}, {9, 14},
                                                     {11, 8}, {27, 4}, {28, 1}, {30, 3}, {32, 12}};
    const auto found = std::ranges::find(kPages, type, &std::pair<int, int>::first);
    return found == std::end(kPages) ? 0 : found->second;
}

void CItemShopManager::onRevMarchSpeedItemBack(const CMSG_ANSWER_USE_SPECIAL_ITEM& m)
{
    constexpr int kMarchTip = 7;
    enum { kFaster = 11, kBack, kRallyFaster = 32 };
    const auto* box = CClientGlobalConfig::singleton().getMessageConfig(kMarchTip);
    const auto* item = ItemConfig::singleton().getItemInofByID(m.itemId);
    // Any result but 0 ends it here without a tip.
    if (m.result || !box || !item) return;
    // Finds out what the item does by the type of good that sells it, 11, 32, then 12. All goods
    // of the type are asked, not just those for sale, as the item may have come from elsewhere.
    // The first match returns, so there is one tip at most.
    for (const int type : {int(kFaster), int(kRallyFaster), int(kBack)})
        for (const auto& good : getItemShopInfoByType(type)) {
            if (good.valueType != m.itemId) continue;
            const bool isBack = type == kBack;
            // A recall turns the march back and doesn't speed it up, so it gives no signal.
            if (!isBack) marchSpedUp();
            return showTip(
                {.textId = isBack ? "world_march_recall_text" : box->content,
                 .titleId = isBack ? "world_march_recall_title" : box->title,
                 .image = item->IconFile});
        }
}

// VIP

void CItemShopManager::onRevEveryDayVipInfo(const CMSG_VIP_LOGIN_INFO& m)
{
    m_state.vipLogin = {int(m.vipValue1), m.vipValue2, int(m.vipValue3)};
    m_state.goods = CItemShopConfig::singleton().getVecItemshopCfgInfo(); // another day, other goods
    goodsChanged();
    onChange();
    // Comes last, so that listeners already find the new VIP values and goods.
    if (m.showDailyVip) vipPointsCame();
}

void CItemShopManager::onMainPlayerAttrChange(int attribute)
{
    // `kAttrAll` stands for a change of everything, so the level may be among it.
    if (attribute == kAttrVipLevel || attribute == kAttrAll) onChange();
}

void CItemShopManager::calculateState()
{
    // Replaces the whole list, so that no buff of the former level remains.
    getClearVec() = VipLevels::getBuffs(int(GetMainPlayer()->getValue(kAttrVipLevel)));
}

MADE_HERE(CItemShopManager);
