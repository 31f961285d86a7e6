/*
 * Keeps the gift packs that the server offers, says when each is on sale and carries a purchase
 * from the tap to the thanks. onMessAllConfig fills the packs, and the questions about rounds and
 * gifts are answered from them. buySmallGiftPack takes one of two ways: bound gold through the
 * item shop, after a question, or money through CProductManager, whose result comes to
 * onBuyProduct. Both mark the product in buying(), and onMessBuySuccess takes the mark off when
 * the goods arrive. Thanks wait in m_state while a tutorial runs.
 */
#include "Logic/Store/CGiftPackManager.h"

#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/Version.h"
#include "Config/Xml/MonthCard.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/CGlobalControl.h"
#include "Logic/CLoadingManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Net/Proven.h"

static constexpr auto kBoundGoldKey = "CGiftPackUI::TableNum"; // of each player: it decides what he pays with

void CGiftPackManager::init()
{
    using Self = CGiftPackManager;
    receive(
        &Self::onMessAllConfig, &Self::onMessBuySuccess, &Self::onMsgGiftPackFreeInfo,
        &Self::onMsgSynTriggerGiftInfo, &Self::onMsgAddTriggerGiftInfo, &Self::onMsgSubscriptionInfo,
        &Self::onMsgGiftPackEmoticon);
    auto& store = CProductManager::singleton();
    listen(store.purchaseEnded, [this](int result, int product) { onBuyProduct(result, product); });
    listen(store.pricesChanged, [this] { changed(); });
    listen(m_buying.changed, [this] { changed(); });
    listen(CTutorialManager::singleton().ended, [this] { thankForPurchases(); });
    listen(CActivityManager::singleton().listChanged, [this] { refreshTriggerPackage(); });
    auto& pages = EventOperationsManager::singleton();
    pages.add(kSubscriptionPage, {.round = [this] {
                  const int pack = CGlobalConfig::singleton().getSubcriptionPackInfo()->ID;
                  // Once subscribed, the page stays until the subscription ends, whatever the sale
                  // of the pack says.
                  if (!isPackageSubscribed(pack)) return getRound(pack);
                  return EventTimes::Round{
                      .phase = EventPhase::Running, .changesAt = getSubscriptionEnd(pack)};
              }});
    for (const int page : {kMallPage, kSurprisePage})
        pages.add(page, {.tips = [this, page] { return getMallTipNum(getMallPackageByPageType(page)); }});
}

void CGiftPackManager::onNewMorning()
{
    // Clears the mark and tells the listeners only if it was set.
    if (std::exchange(m_state.isFreePackTaken, false)) change();
}

PendingPurchases& CGiftPackManager::buying()
{
    // Pending purchases belong to an account, so they are loaded for the present one before
    // anybody uses them. Going to m_buying directly would skip that. With an account of 0 nothing
    // is loaded.
    if (const uint64_t account = GetMainPlayer()->getQoxID()) m_buying.load(account);
    return m_buying;
}

static EventTimes::Round roundOf(const GiftPackCategoryConfig& pack)
{
    // Three kinds of sale: a beginner's card runs once from its start, a pack without a start time
    // runs with no end given, and the others alternate between a round and a pause.
    const auto* card = Month_cardXml::singleton().getCellByKey(pack.packTypeId);
    if (card && card->Novice) // for beginners: it comes back no more
        return EventTimes{.begin = pack.startTime, .end = pack.startTime + pack.duration}.now();
    if (!pack.startTime) return {.phase = EventPhase::Running};
    return EventTimes{.begin = pack.startTime, .roundSec = pack.duration, .pauseSec = pack.interval}.now();
}

EventTimes::Round CGiftPackManager::getRound(int packType) const
{
    const auto* pack = getInfo(packType);
    if (!pack) { // bought: the table tells when it comes back
        const auto* row = CPackageShopConfig::singleton().getInfo(packType);
        const auto sale = row ? roundOf(*row) : EventTimes::Round();
        // While the table's round still runs, the pack comes back after its end and the pause: an
        // end at 1000 and an interval of 200 give 1200. In the pause, changesAt is already the
        // next start. A changesAt of 0 stays 0, and then a null row isn't read either.
        return {.changesAt = sale.changesAt + (sale.changesAt && sale.isRunning() ? row->interval : 0)};
    }
    if (packType == getDailyRewardPackage()) // then there is another one
        return {
            .phase = EventPhase::Running,
            .changesAt = SSTimer::getServerTime() + MonthCardManager::getNextRefreshTime()};
    const auto sale = roundOf(*pack);
    if (!sale.isRunning() || !isTriggerPackage(packType)) return sale;
    const auto offer = getOfferRound(packType);
    // While the offer runs, whichever ends first decides: a sale until 500 and an offer until 800
    // give the sale. A sale with changesAt 0 has no end and must not pass for the earlier one.
    if (offer.isRunning() && isOfferLeft(packType))
        return sale.changesAt && sale.changesAt < offer.changesAt ? sale : offer;
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    return row && row->Shop ? sale
                            : EventTimes::Round{.changesAt = offer.changesAt}; // the shop has it at any time
}

const GiftPackConfig* CGiftPackManager::getFirstGiftPack(int packType) const
{
    const auto* pack = getInfo(packType);
    if (!pack) return nullptr;
    // onMessAllConfig has sorted the gifts by baseGold, so this finds the one with the lowest that
    // isn't being bought already. The pointer leads into the pack and must not be kept across a
    // refill.
    const auto it =
        std::ranges::find_if(pack->smallGifts, [this](auto& gift) { return !isSmallGiftInBuying(gift); });
    return it == pack->smallGifts.end() ? nullptr : &*it;
}

const GiftPackConfig* CGiftPackManager::getSmallGiftConfig(int packType, int smallGiftId) const
{
    const auto* pack = getInfo(packType);
    if (!pack) return nullptr;
    const auto gift = std::ranges::find(pack->smallGifts, smallGiftId, &GiftPackConfig::smallGiftId);
    return gift == pack->smallGifts.end() ? nullptr : &*gift;
}

int CGiftPackManager::getPackageTypeIDBySmallID(int smallGiftId) const
{
    for (const int type : getAllInfo())
        if (getSmallGiftConfig(type, smallGiftId)) return type;
    return 0;
}

bool CGiftPackManager::isInBuying(int packType) const
{
    const auto* pack = getInfo(packType);
    // A pack without gifts has no first one either, so it is excluded here; otherwise it would
    // pass for one that is being bought.
    return pack && !pack->smallGifts.empty() && !getFirstGiftPack(packType);
}

bool CGiftPackManager::isOnSale(int packType) const
{
    // A pack whose gifts are all being bought still counts as on sale; one that has no gifts
    // doesn't.
    return getRound(packType).isRunning() && (getFirstGiftPack(packType) || isInBuying(packType));
}

bool CGiftPackManager::isUnlock(int packType) const
{
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    return row && GetMainPlayer()->getValue(kAttrVipLevel) >= row->Vip_lv &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) >= row->Castle_lv;
}

void CGiftPackManager::onMsgGiftPackEmoticon(const CMSG_GIFTPACK_EMOTICON& m)
{
    constexpr int kBox = 2, kEmoji = 8;
    // Goes from each bought gift to its rewards, from those to the box, and takes the emojis among
    // its fixed contents. The reward type is checked besides the box lookup, as the number of
    // another kind of reward could match a box. Emojis are only added, and a repeated one changes
    // nothing.
    for (const uint32_t gift : m.boughtSmallGiftIds)
        if (const auto* rewards = CPackageShopConfig::singleton().getClientItemsBySmallID(gift))
            for (const GiftPackRewardItem& reward : *rewards)
                if (const auto* box = BoxConfig::singleton().getBoxInfoByID(int(reward.rewardId));
                    box && reward.rewardType == kBox)
                    for (const auto& item : box->Fixed)
                        if (item.type == kEmoji) m_state.emojis.insert(int(item.id));
    emojisChanged();
}

bool CGiftPackManager::isAllowUseBindGold()
{
    // Who already has bound gold may use it, whatever the switch and the castle's level say.
    if (CUrlConfig::singleton().getGameInfo()->show3thStor || GetMainPlayer()->getValue(kAttrBoundGold))
        return true;
    return CGlobalControl::singleton().get3thCoinSwitch() &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) >=
        CClientGlobalConfig::singleton()._3thCoinOpenLv.lv;
}

bool CGiftPackManager::isUseBindGold() const
{
    // The player's choice stays stored while bound gold isn't allowed, but has no effect until it
    // is.
    return KeyValueStore::singleton().getInt(GetMainPlayer()->getKey(kBoundGoldKey)) == 1 &&
        isAllowUseBindGold();
}

void CGiftPackManager::setUseBindGold(bool on)
{
    KeyValueStore::singleton().setInt(GetMainPlayer()->getKey(kBoundGoldKey), on);
    changed();
}

int CGiftPackManager::getBindGoldPrice(const GiftPackConfig& gift)
{
    const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(gift.shopId);
    // 0 means that the gift has no price in bound gold; buySmallGiftPack then goes to the store.
    return good && good->priceType == kAttrBoundGold ? good->priceValue : 0;
}

static void awaitGoods()
{
    // The store has its own window; ours must not lock the game behind it.
    CLoadingManager::singleton().setGlobalLoading(CMSG_CHARGE_INFO{}.id, CLoadingManager::kPatienceMs);
}

void CGiftPackManager::buySmallGiftPack(int packType, int smallGiftId, int subscription)
{
    const auto* gift = getSmallGiftConfig(packType, smallGiftId);
    if (!gift || !getRound(packType).isRunning() || !isUnlock(packType)) return;
    if (isSmallGiftInBuying(*gift)) return; // a second tap
    const int product = gift->productId;    // `gift` ends with the signals below
    // A subscription is not paid with bound gold, even if the player has chosen to use it.
    if (const int price = isUseBindGold() && !subscription ? getBindGoldPrice(*gift) : 0) {
        if (Questions::singleton().find(m_goldQuestion)) return; // of the first tap
        // With a price of 300 and 120 in hand, 180 are missing, and the player is told so instead
        // of being asked.
        const int64_t missing = price - GetMainPlayer()->getValue(kAttrBoundGold);
        if (missing > 0) return boundGoldMissing(missing);
        m_goldQuestion = askPlayer(
            {.textId = "package_gold_sure",
             .values = {std::to_string(price)},
             .stands = [packType] { return packs().getRound(packType).isRunning(); },
             .buttonTextId = "item_pop_btn_01",
             .answered =
                 [this, product, good = gift->shopId](int event) {
                     constexpr auto kOpened = CItemShopManager::Then::Use;
                     // The product is marked only after the item shop has accepted the request; a
                     // mark without a request would show the gift as being bought while nothing is
                     // on its way.
                     if (event != Questions::kConfirmed ||
                         !CItemShopManager::singleton().reqBuyShopItem(good, 1, kOpened))
                         return;
                     buying().begin(product, CLoadingManager::kPatienceMs / 1000); // a refusal isn't told
                     whenProven(
                         [this, product] { return !buying().has(product); }, [] {},
                         [this, product] { buying().end(product); }); // nor what a lost line has taken along
                     awaitGoods();
                 }});
        return;
    }
    // Checked before the mark is set, since a product that the store doesn't list will not be
    // ordered.
    if (!CProductManager::singleton().getItem(product)) return;
    // The mark and the waiting come before the call, so that even a result given within it would
    // find both in place.
    buying().begin(product);
    awaitGoods();
    CProductManager::singleton().buyProduct(product, subscription);
}

void CGiftPackManager::onBuyProduct(int result, int productId)
{
    // Paid isn't the end: the mark stays until CMSG_CHARGE_INFO brings the goods. If they came
    // first, the mark is gone and no waiting notice appears.
    if (result == CProductManager::Paid) { // the goods may have been faster
        if (buying().isPaid(productId))
            m_waitingNotice = askPlayer({.textId = "msg_package_waiting", .isNotice = true});
        return;
    }
    // With any other result no goods are awaited, so the waiting ends and the gift can be bought
    // again before the reason is told.
    CLoadingManager::singleton().onMsg(CMSG_CHARGE_INFO{}.id);
    buying().end(productId);
    switch (result) {
    case CProductManager::Cancelled:
    case CProductManager::Offline: return; // the store has said so
    case CProductManager::NoSubscriptions:
        m_state.areSubscriptionsRefused = true;
        changed(); // the pages offer the single purchase
        askPlayer({.textId = "subscribe_ui_text11", .isNotice = true});
        return;
    case 4: askPlayer({.textId = "msg_package_error_4", .values = {"4"}, .isNotice = true}); return;
    case 10:
    case 11:
    case 12: askPlayer({.textId = "msg_package_error_" + std::to_string(result), .isNotice = true}); return;
    case CProductManager::CannotBuy: askPlayer({.textId = "msg_package_unablebuy", .isNotice = true}); return;
    default:
        askPlayer({.textId = "msg_package_error_txt", .values = {std::to_string(result)}, .isNotice = true});
    }
}

void CGiftPackManager::onMessAllConfig(const CMSG_GIFTPACK_INFO& m)
{
    m_state.packs.clear();
    for (const auto& pack : m.categories)
        m_state.packs.insert({pack.packTypeId, pack}); // of two with one number the first stays
    // Added before the sorting, so that its gifts are put in order too.
    addDailyRewardPackage();
    for (auto& [type, pack] : m_state.packs)
        std::ranges::stable_sort(pack.smallGifts, {}, &GiftPackConfig::baseGold);
    // Called only for its effect: it loads the pending purchases of this account.
    buying();
    refreshTriggerPackage();
}

void CGiftPackManager::onMessBuySuccess(const CMSG_CHARGE_INFO& m)
{
    CLoadingManager::singleton().onMsg(m.id);
    Questions::singleton().withdraw(m_waitingNotice);
    buying().end(m.smallGift.productId);
    CMSG_CHARGE_INFO purchase = m; // it comes without its number
    // The table finds the number by the product. If it doesn't know the pack, the purchase stays
    // as it came.
    if (const auto* pack = CPackageShopConfig::singleton().getInfo(m.packTypeId))
        for (const auto& gift : pack->smallGifts)
            if (gift.productId == m.smallGift.productId) purchase.smallGift.smallGiftId = gift.smallGiftId;
    // Each purchase goes through the queue, even without a tutorial, so that there is one way to
    // the thanks.
    m_state.thanks.push_back(purchase);
    thankForPurchases();
}

void CGiftPackManager::thankForPurchases()
{
    if (CGameLogic::singleton().isInTutorial()) return; // afterwards
    // The queue is emptied before the first thanks, so a call that leads back here can't thank
    // twice.
    for (const auto& purchase : std::exchange(m_state.thanks, {}))
        purchaseCame(purchase);
}

MADE_HERE(CGiftPackManager);
