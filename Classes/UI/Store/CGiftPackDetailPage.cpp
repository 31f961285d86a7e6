#include "UI/Store/CGiftPackDetailPage.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Shop.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/Shop.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/CRechargeFullManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/NewMark.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Store/CRechargeFullUI.h"
#include "UI/Store/ShopPurchase.h"

static const char* layoutOf(PackLook look)
{
    switch (look) {
    case PackLook::Shop: return "ui/gift_shop_info_v2.csb";
    case PackLook::Window: return "ui/gift_shop_info_pop.csb";
    case PackLook::Castle: return "ui/gift_shop_info_castle.csb";
    case PackLook::Offer: return "ui/gift_shop_info_trigger.csb";
    case PackLook::Today: return "ui/gift_shop_info_limit.csb";
    case PackLook::Card: return "ui/event_page_newmonthcard_pop.csb";
    }
    return nullptr;
}

CGiftPackDetailPage::CGiftPackDetailPage(PackLook look) : IBaseUIComponent(layoutOf(look)), m_look(look) {}

void CGiftPackDetailPage::bindController()
{
    ui.localise("Text_Sale", "Text_Receive", "Text_New", "m_pTextInside");
    ui.click("m_pButtonReceive", [] { packs().receiveDailyReward(); });
    setPageDark(0);
    listen(packs().changed, [this] {
        if (!initData(m_packType, m_smallGift)) gone();
    });
}

const GiftPackConfig* giftOf(int packType)
{
    if (const auto* gift = packs().getFirstGiftPack(packType)) return gift;
    const auto* pack = CPackageShopConfig::singleton().getInfo(packType);
    return pack && !pack->smallGifts.empty() ? &pack->smallGifts[0] : nullptr;
}

bool isRestrictionPackage(int packType, const GiftPackConfig& gift)
{
    constexpr int kLimited = 1; // a bit: as a whole, and this part of it
    const auto* pack = packs().getInfo(packType);
    return (pack ? pack->packState : kLimited) & gift.giftState & kLimited;
}

static const GiftPackConfig* smallGiftOf(int packType, int smallGift)
{
    return smallGift ? packs().getSmallGiftConfig(packType, smallGift) : packs().getFirstGiftPack(packType);
}

static bool isForSale(int packType, int smallGift)
{
    if (packType == CGiftPackManager::getDailyRewardPackage()) return !packs().isDailyReceived();
    const auto& cards = MonthCardManager::singleton();
    if (MonthCardManager::rowOf(packType) && cards.getMonthCardStatus(packType) != MonthCardManager::ForSale)
        return false; // it runs
    const auto* gift = smallGiftOf(packType, smallGift);
    return gift && packs().getRound(packType).isRunning() && !packs().isSmallGiftInBuying(*gift);
}

bool CGiftPackDetailPage::initData(int packType, int smallGift)
{
    m_packType = packType;
    m_smallGift = smallGift;
    if (!isForSale(packType, smallGift) && !m_keepsBought) return false;
    refeshUI();
    return true;
}

// What the banner tells stands in its middle, however much it is.
static void centreLines(Controls& ui)
{
    std::vector<Node*> lines;
    float height = 0;
    for (const char* name : {"m_pTextType", "m_pPanelGold", "m_pPanelItemValue", "m_pPanelTime"})
        if (Node* line = ui.find(Name<>(name)); line && line->isVisible()) {
            lines.push_back(line);
            height += line->getContentSize().h;
        }
    if (lines.empty()) return;
    float top = (lines[0]->getParent()->getContentSize().h + height) / 2;
    for (Node* line : lines) {
        top -= line->getContentSize().h;
        line->setPosition({line->getPosition().x, top + line->getContentSize().h * line->getAnchorPoint().y});
    }
}

void CGiftPackDetailPage::refeshUI()
{
    const auto* gift = m_smallGift ? smallGiftOf(m_packType, m_smallGift) : giftOf(m_packType);
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(m_packType));
    if (!gift || !row) return;
    ui.text("m_pTextTitle", row->Tid);
    ui.image("m_pImageIcon", row->Icon);
    const bool isFree = m_packType == CGiftPackManager::getDailyRewardPackage();
    ui.show("m_pPanelLimit", isRestrictionPackage(m_packType, *gift));
    ui.text("m_pTextLimit", isFree ? "package_free_1" : "package_limit");
    showPackContents(m_rewards, m_packType, *gift);
    Rewards items = rewardsOf(*gift); // the gold stands above them
    std::erase_if(items, [](const auto& reward) { return reward.type != RewardInfo::Item; });
    showInSlots(ui, "m_pPanelItem_%d", 6, items);
    const auto round = packs().getRound(m_packType);
    ui.show("m_pPanelTime", round.changesAt);
    const auto ended = [this] {
        if (!initData(m_packType, m_smallGift)) gone();
    };
    showClock(ui, "m_pTextTime", round, ended, {.over = "activity_list_time_1"}); // bought, its sale goes on
    showPackPrice(ui, m_packType, m_smallGift);
    const std::string before =
        row->OffPercent > 0 ? fullPriceOf(m_packType, row->OffPercent, m_smallGift) : "";
    ui.show("m_pTextBe", !before.empty());
    ui.text("m_pTextBe", "package_info_btn_cost", before);
    updateBadges(*row);
    updateGoldText(*gift);
    showChiefItem();
    updateRequireLv(*row);
    centreLines(ui);
    setBought(!isForSale(m_packType, m_smallGift) && !packs().isInBuying(m_packType));
}

void CGiftPackDetailPage::updateBadges(const GiftPackConfigInfo& row)
{
    // In the shop all packs are praised alike; elsewhere one of a higher level for its price only.
    const bool isInShop = m_look == PackLook::Shop, isSpecial = row.Package_lv > 0;
    const bool isNew = packs().isPackageNew(m_packType);
    showNewMark(ui, "m_pImageNew", isNew && (isInShop || !isSpecial));
    ui.show("m_pImageHot", packs().isPromoted(m_packType) && !isNew && (isInShop || !isSpecial));
    ui.show("m_pPanelDiscount", row.OffPercent > 0 && (isInShop || isSpecial));
    ui.text("m_pTextDiscount", "package_discount", row.OffPercent);
    constexpr int kSparkle = 8190;
    const bool isOffer = CGiftPackManager::isTriggerPackage(m_packType);
    ui.show("m_pPanelMystery", isOffer);
    ui.show("m_pNodeEffectMystery", isOffer);
    Node* sparkle = isOffer ? ui.find(Name<>("m_pNodeEffectMystery")) : nullptr;
    if (sparkle && sparkle->getChildren().empty()) IEffect::adorn(kSparkle, sparkle);
    const auto* kinds = Activity_shopXml::singleton().getHeadByKey(CGiftPackManager::kMallPage);
    const auto* kind = kinds ? kinds->getCellByKey(row.ShowType) : nullptr;
    ui.show("m_pTextType", kind && !kind->TypeName.empty());
    if (kind) ui.text("m_pTextType", kind->TypeName);
    ui.show("m_pImageHead", kind && !kind->ImgHead.empty());
    if (kind && !kind->ImgHead.empty()) ui.image("m_pImageHead", kind->ImgHead);
    const auto* look = CClientGlobalConfig::singleton().getPackagBgData(row.Package_lv);
    ui.show("m_pImgPendant", look && !look->pendant.empty());
    if (look) ui.image("m_pImgPendant", look->pendant);
    static constexpr Name<> kRecharge{"m_pPanelRechargeFull"};
    Node* recharge = ui.find(kRecharge);
    if (!recharge) return;
    recharge->removeAllChildren();
    if (row.Castle_lv <= 1 && CRechargeFullManager::singleton().isRechargeFullValid())
        if (auto icon = makeCell<CRechargeFullIcon>()) recharge->addChild(icon);
}

void CGiftPackDetailPage::updateGoldText(const GiftPackConfig& gift)
{
    const int64_t gold = gift.baseGold, extra = gift.bonusGold;
    ui.show("m_pPanelGold", gold + extra > 0);
    ui.text(
        "m_pTextGoldAll", extra ? "pack_banner_coin_3" : "pack_banner_coin_1", getFormatCount(gold),
        getFormatCount(extra));
    const auto* value = Shop_giftXml::singleton().getCellByKey(gift.smallGiftId);
    ui.show("m_pPanelItemValue", value && value->Gift_Value > 0);
    const bool isMore = gold > 0 && value && value->Gift_Value > 0; // than the gold that is paid for
    ui.show("m_pBMFontOverflow", isMore);
    if (isMore) ui.text("m_pBMFontOverflow", "pack_info_overflow", (gold + value->Gift_Value) * 100 / gold);
    if (value)
        ui.text(
            "m_pTextItemValue", gold + extra ? "pack_banner_coin_2" : "pack_banner_coin_4",
            getFormatCount(value->Gift_Value));
}

// What it is bought for, beside its picture.
void CGiftPackDetailPage::showChiefItem()
{
    int item = 0;
    if (const auto* known = CPackageShopConfig::singleton().getShowItemInfo(unsigned(m_packType))) {
        const auto isSold = [this](auto& shown) {
            return m_smallGift ? shown.first == m_smallGift
                               : bool(packs().getSmallGiftConfig(m_packType, shown.first));
        };
        const auto first = std::ranges::find_if(known->items, isSold);
        if (first != known->items.end()) item = first->second;
    }
    ui.show("m_pPanelValueItem", item);
    if (item) showRewards(ui.find(Name<>("m_pPanelItem")), {{RewardInfo::Item, item}}, {.side = 84});
}

void CGiftPackDetailPage::updateRequireLv(const GiftPackConfigInfo& row)
{
    const bool isUnlocked = packs().isUnlock(m_packType);
    ui.show("m_pTextRequireVip", !isUnlocked);
    if (!isUnlocked) ui.hide("m_pPanelLimit"); // in the same line
    if (row.Castle_lv > 1 && !isUnlocked)
        ui.text("m_pTextRequireVip", "package_castle", row.Castle_lv);
    else
        ui.text("m_pTextRequireVip", "package_vip", row.Vip_lv);
}

void CGiftPackDetailPage::setBought(bool isBought)
{
    const bool isFree = m_packType == CGiftPackManager::getDailyRewardPackage();
    ui.show("m_pPanelBought", isBought);
    ui.text("Text_Bought", isFree ? "package_get_2" : "dragon_shop_page_cell_bought");
    ui.show("m_pButtonCost", !isBought && !isFree);
    ui.show("m_pButtonReceive", !isBought && isFree);
}

void CGiftPackDetailPage::setPageDark(float share)
{
    static constexpr Name<> kDark{"m_pImageDark"};
    Node* dark = ui.find(kDark);
    if (!dark) return;
    dark->setVisible(share > 0);
    dark->setOpacity(uint8_t(255 * std::clamp(share, 0.f, 1.f)));
}

SPackPrice priceOf(const GiftPackConfig* gift)
{
    if (!gift) return {};
    if (const int gold = packs().isUseBindGold() ? CGiftPackManager::getBindGoldPrice(*gift) : 0)
        return {getFormatCount(gold), gold};
    return {CProductManager::singleton().getPriceText(gift->productId)};
}

std::string fullPriceOf(int packType, int discount, int smallGift, int goldStep)
{
    const auto* gift = smallGiftOf(packType, smallGift);
    if (!gift) return {};
    if (const int gold = priceOf(gift).boundGold)
        return getFormatCount(
            (CGiftPackConfig::getOriginPrice(float(gold), discount) + goldStep / 2) / goldStep * goldStep);
    const auto* product = CProductManager::singleton().getItem(gift->productId);
    if (!product) return {};
    const int price = CGiftPackConfig::getOriginPrice(CGiftPackConfig::getPrice(product->price), discount);
    return CGiftPackConfig::getPriceString(product->currency, getFormatCount(price));
}

void showPackPrice(Controls& ui, int packType, int smallGift)
{
    const auto* gift = smallGiftOf(packType, smallGift);
    const bool isInBuying =
        smallGift ? gift && packs().isSmallGiftInBuying(*gift) : packs().isInBuying(packType);
    if (isInBuying) gift = nullptr;
    const auto [price, boundGold] = priceOf(gift);
    const bool isShort = GetMainPlayer()->getValue(kAttrBoundGold) < boundGold;
    ui.text("m_pTextAf", costText("event_cost", price, isShort));
    ui.show("m_pImageDiamond", boundGold);
    ui.text("m_pTextNoprice", isInBuying ? Tid("package_in_buying") : own);
    ui.show("m_pTextNoprice", price.empty());
    ui.allow("m_pButtonCost", !price.empty() && packs().isUnlock(packType));
    if (gift)
        ui.click(
            "m_pButtonCost", [packType, smallGift = gift->smallGiftId] { buyPack(packType, smallGift); });
}
