#include "UI/Store/CGiftBuySuccess.h"

#include "Config/Global.h"
#include "Config/Shop.h"
#include "Logic/Activity/Games/LogicLuckyStore.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/LogicWeeklyPass.h"
#include "Logic/Store/MonthCardManager.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/HeldRewards.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/PackContents.h"

void CGiftBuySuccess::bindController()
{
    ui.localise("m_pTextTitle", "Text_confirm");
    for (const char* way : {"m_pButtonCost", "touchclose"})
        ui.click(way, [this] { onKeyBackImplement(); });
}

void CGiftBuySuccess::onKeyBackImplement()
{
    m_waiting.empty() ? closeUI() : showNext();
}

void CGiftBuySuccess::initData(const CMSG_CHARGE_INFO& purchase)
{
    m_waiting.push_back(purchase);
    if (m_rewards.size() == 0) showNext();
}

void CGiftBuySuccess::showNext()
{
    const CMSG_CHARGE_INFO purchase = m_waiting.front();
    m_waiting.erase(m_waiting.begin());
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(purchase.packTypeId));
    if (row) ui.text("m_pTextName", row->Tid);
    showPackContents(m_rewards, purchase.packTypeId, purchase.smallGift, PackIs::Bought);
}

static bool hasOwnPage(int packType) // which shows what it brings, day by day
{
    return packType == CGlobalConfig::singleton().CastleFund.castle ||
        packType == LogicSevenDayGift::singleton().getPackageID() ||
        packType == LogicSevenDayGiftNew::singleton().getPackageID() ||
        LogicWeeklyPass::isWeeklyPassPackage(packType);
}

static void addLuckyGoods(CMSG_CHARGE_INFO& purchase) // those under the player's scratch card
{
    constexpr int kItem = 2;
    const auto* goods = LogicLuckyStore::singleton().getLuckyShopRewardItems();
    if (!goods || purchase.packTypeId != CGlobalConfig::singleton().LuckyShop.ID) return;
    for (const auto& [id, count] : goods->goodluck_reward)
        purchase.smallGift.rewards.push_back({kItem, id, count});
}

static IUniqueDialog* tellPurchase(const CMSG_CHARGE_INFO& purchase)
{
    constexpr int kOnlyGold = 11; // a page of packs; some hold more
    const int type = purchase.packTypeId;
    const auto& gift = purchase.smallGift;
    const bool isInBank = CGiftPackConfig::singleton().isInPackagePage(unsigned(type), kOnlyGold);
    if ((!isInBank && !MonthCardManager::rowOf(type)) || !gift.rewards.empty())
        return showUniqueDialog<CGiftBuySuccess>(purchase);
    const int64_t gold = int64_t(gift.baseGold) + gift.bonusGold;
    RewardEffect::singleton().showRewardCustomise(
        {{RewardInfo::Attribute, kAttrGold, gold}}, tr("warfare_buy_success"), RewardEffect::Rays::On);
    return nullptr; // news wait for it in any case
}

static const Opener s_purchases([](ScreenOpeners& open) {
    open.listen(CGiftPackManager::singleton().purchaseCame, [](CMSG_CHARGE_INFO purchase) {
        if (hasOwnPage(purchase.packTypeId)) { // but not what comes at once
            CSystemTip::showTid("warfare_buy_success");
            return RewardEffect::singleton().showReward(rewardsOf(purchase.smallGift));
        }
        addLuckyGoods(purchase);
        needNoTip(rewardsOf(purchase.smallGift));
        isNewsWelcome() // the store takes its time
            ? void(tellPurchase(purchase))
            : tellNews(News::Purchase, [purchase] { return tellPurchase(purchase); });
    });
});
