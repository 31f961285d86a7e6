#include "UI/Store/ShopPurchase.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Tip.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Sight.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CBuyResourceUI.h"
#include "UI/Store/CIndependentShopListUI.h"

static void confirmPurchase(const SPurchase& what, int count)
{
    const auto* good = shop().getItemShopInfoByShopId(what.good);
    if (!good || count < 1) return;
    const int64_t cost = int64_t(good->priceValue) * count;
    const bool isForGold = good->priceType == kAttrGold;
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(good->priceType);
    ConfirmParam param{
        .text = "bag_shop_check_are_you_sure",
        .stands =
            [=, item = good->valueType, page = good->Type] {
                const auto most = batchOf(item, 0).most; // a level may be the highest by now
                const bool isOver = page == ChampionshipManager::kShopExperience && !season().isActive();
                return !isOver && (!most || count <= most());
            },
        .buttonText = "item_pop_btn_01",
        .cost = isForGold ? cost : 0,
        .checkGold = isForGold,
        .shopItem = what.good,
        .itemCount = count};
    if (!isForGold && icon)
        param.icon = icon->Icon, param.iconText = {"build_create_ui_btn_once_white", getFormatCount(cost)};
    const NumberValue price{good->priceType, isForGold ? 0 : int(cost)}; // the question has promised the gold
    const auto buy = [what, count, price, item = good->valueType] {
        const auto then = what.isUsedAtOnce ? CItemShopManager::Then::Use : CItemShopManager::Then::Keep;
        if (shop().reqBuyShopItem(what.good, count, then) && price.value) GetMainPlayer()->promise({price});
        if (what.use) what.use(item);
    };
    CMessageBoxMgr::singleton().showConfirm(param, [buy](eMessageBoxEvent event) {
        if (event == kBoxConfirmed) return buy();
        if (auto* screen = CBuyResourceUI::_getDialog()) screen->updateTempAttributeValue(0);
    });
}

void buyShopItem(const SPurchase& what)
{
    constexpr int64_t kMost = 999;
    const auto* good = shop().getItemShopInfoByShopId(what.good);
    if (!good) return;
    const auto affordable = [type = good->priceType, price = std::max(1, good->priceValue)] {
        return GetMainPlayer()->getResValue(type) / price;
    };
    if (affordable() < 1 && good->priceType != kAttrGold)
        return CSystemTip::showTid("honor_value_insufficient_tips");
    UseParams batch = batchOf(good->valueType, what.missing);
    const bool isOfUse = !batch.most || batch.most() > 0, isTooDear = affordable() < 1 && isOfUse;
    if (what.use || isTooDear) return confirmPurchase(what, 1); // the question leads to more gold
    if (const int each = std::max(1, good->valueAmount); !what.isUsedAtOnce && what.missing > 0)
        batch.count = int(std::min(kMost, (what.missing + each - 1) / each));
    batch.use = [what](int, int count) { confirmPurchase(what, count); };
    batch.most = [affordable, useful = batch.most] {
        return int(std::min<int64_t>({kMost, affordable(), useful ? useful() : kMost}));
    };
    batch.isPurchase = true;
    batch.buttonText = "bag_shop_buy";
    batch.gives = {{good->priceType, good->priceValue}};
    ScreenClasses::open("UsedItemInBatches", batch);
}

std::string balanceOf(int attribute)
{
    constexpr int64_t kTooLong = 1'000'000;
    const int64_t own = GetMainPlayer()->getValue(attribute);
    return own < kTooLong ? getFormatCount(own) : getFormatValue(attribute, own);
}

void getMedals()
{
    CIndependentShopListUI::open({.shopType = kShopMedals, .attribute = kAttrPveMedals});
}

SOffer offerOf(const ItemShopInfo& good, int bought)
{
    constexpr int kDiscounts[] = {0, 10, 30, 50, 70, 90}; // by its level
    return {
        .price = {{RewardInfo::Attribute, good.priceType, good.priceValue + int64_t(good.Increase) * bought}},
        .goods = {{RewardInfo::Item, good.valueType, good.valueAmount}},
        .left = bought ? 0 : 1,
        .discount = kDiscounts[std::clamp<int>(good.hot, 0, 5)],
        .flag = good.hot,
        .help = good.priceType == kAttrPveMedals ? getMedals : nullptr,
        .shopItem = good.ID};
}

SOffer offerOf(int id, int bought)
{
    const auto* good = shop().getItemShopInfoByShopId(id);
    if (!good) return {.lock = "goods_closed"}; // a newer server's
    SOffer offer = offerOf(*good, bought);
    offer.isSingle = true;
    return offer;
}

void buyPack(int pack, int smallGift, int subscription)
{
    if (Sight::singleton().isRead())
        CGiftPackManager::singleton().buySmallGiftPack(pack, smallGift, subscription);
}
