/*
 * Works out whether a pack's offer is running, which castle pack is still to be shown, and when a
 * subscription ends. The trigger messages write `m_state.offers` and go on to
 * `refreshTriggerPackage`, which marks limited packs, calls `change` and announces an offer that
 * wasn't there before. The queries combine that state with the table row that `offerOf` finds.
 * Castle packs already offered are kept on disk for each account.
 */
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Version.h"
#include "Config/Xml/GiftPack.h"
#include "Config/XmlFile.h"
#include "Engine/Core/KeyValueStore.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"

// Null when no row names the pack, and for pack 0. If rows 3 and 9 both name pack 7, only the
// offer with id 9 counts for it.
static const Trigger_giftXml::Cell* offerOf(int packType)
{
    const Trigger_giftXml::Cell* found = nullptr;
    for (const auto* row : Trigger_giftXml::singleton().getDataArr())
        if (packType && row->gift_id == packType) found = row; // the last one counts
    return found;
}

// From a day before one of these events until its end. Events that follow each other within that time are one offer.
static EventTimes::Round aroundEvents(const std::vector<int>& events)
{
    // Keyed by begin, so that the loop below meets the events in order of time. Of events with the
    // same begin the longest remains; those that have ended are left out.
    std::map<int64_t, int64_t> times;
    for (const int event : events)
        if (const auto round = CActivityManager::singleton().getRound(unsigned(event));
            round.end > SSTimer::getServerTime())
            times[round.begin - kDaySec] = std::max(times[round.begin - kDaySec], round.end);
    if (times.empty()) return {};
    // Days 10 to 12 and 12 to 14 become 9 to 12 and 11 to 14; 11 is before 12, so the offer is 9
    // to 14. An event from day 13 would begin at 12, which isn't before 12, and stays out until
    // the first has ended.
    EventTimes offer{.begin = times.begin()->first, .end = times.begin()->second};
    for (const auto& [begin, end] : times)
        if (begin < offer.end) offer.end = std::max(offer.end, end);
    return offer.now();
}

// Offers around events follow the calendar and need no message. Any other begins at the trigger
// time that the server sent and lasts `time` of its row: 1000 and 3600 give an end of 4600. Until
// the server has sent it, the round is empty.
EventTimes::Round CGiftPackManager::getOfferRound(int packType) const
{
    constexpr int kAroundEvents = 4;
    const auto* row = offerOf(packType);
    if (!row) return {};
    if (row->cond_type == kAroundEvents) return aroundEvents(row->cond_param);
    const auto* offer = lookUp(m_state.offers, row->id);
    if (!offer) return {};
    const int64_t begin = offer->triggerTime;
    return EventTimes{.begin = begin, .end = begin + row->time}.now();
}

bool CGiftPackManager::isTriggerPackage(int packType)
{
    return offerOf(packType);
}

// A `buy_times` of 0 sets no limit, and an offer without a message counts as not bought yet. With
// a limit of 2, one purchase leaves it open and the second closes it. A pack without a row has no
// offer, so false.
bool CGiftPackManager::isOfferLeft(int packType) const
{
    const auto* row = offerOf(packType);
    const auto* offer = row ? lookUp(m_state.offers, row->id) : nullptr;
    return row && (!row->buy_times || !offer || offer->buyTimes < row->buy_times);
}

bool CGiftPackManager::isTriggerPackageValid(int packType) const
{
    return getRound(packType).isRunning() && getOfferRound(packType).isRunning() && isOfferLeft(packType);
}

void CGiftPackManager::onMsgSynTriggerGiftInfo(const CMSG_SYNC_TRIGGER_GIFT_INFO& m)
{
    // Merged by trigger id: an offer that the message doesn't name keeps its entry.
    for (const auto& offer : m.triggers)
        m_state.offers[offer.triggerId] = offer;
    refreshTriggerPackage();
}

void CGiftPackManager::onMsgAddTriggerGiftInfo(const CMSG_ADD_TRIGGER_GIFT_INFO& m)
{
    m_state.offers[m.trigger.triggerId] = m.trigger;
    refreshTriggerPackage();
}

// Also run by the clock that `change` sets, so an offer that starts by time alone is announced
// like one from a message.
void CGiftPackManager::refreshTriggerPackage()
{
    constexpr int kLimited = 1; // it says so
    for (auto& [type, pack] : m_state.packs)
        if (const auto* row = offerOf(type); row && row->buy_times) {
            // Or-ed in, because the same number holds other bits, such as the one that
            // `isPromoted` reads.
            pack.packState |= kLimited;
            for (auto& gift : pack.smallGifts)
                gift.giftState |= kLimited;
        }
    change();
    const auto types = getTriggerPackage();
    // Exchanged before the return below, so that offers found at login count as known and aren't
    // announced later. One that ends drops out of the set, and is news when it comes back.
    const auto known = std::exchange(m_state.knownOffers, {types.begin(), types.end()});
    if (!CGameLogic::singleton().isGameState()) return; // what is there at login is no news
    const auto isNews = [&](int type) {
        return !known.contains(type) && !CGiftPackConfig::singleton().getInfo(unsigned(type))->Shop;
    };
    // At most one pack is announced in a call, the first in shelf order.
    const auto news = std::ranges::find_if(types, isNews);
    if (news != types.end()) offerCame(int(*news));
}

// Packs of castle levels

static std::string offeredKey()
{
    return "castle-gift-bought-info-" + std::to_string(GetMainPlayer()->getQoxID());
}

// `getPackagesOfPage` has dropped packs without a row, so the row can be read here unchecked.
std::vector<int> CGiftPackManager::getCastlePackageTypeIDVector(bool anyLevel) const
{
    constexpr int kCastlePage = 2;
    auto types = getPackagesOfPage(kCastlePage);
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    std::erase_if(types, [&](int type) {
        return !anyLevel && CGiftPackConfig::singleton().getInfo(unsigned(type))->Castle_lv > castle;
    });
    return types;
}

// Equal levels are decided by the larger type: of type 7 and type 9, both for level 12, it takes
// 9. If 9 was offered already the answer is 0, not 7.
int CGiftPackManager::getNewCastlePackage() const
{
    const auto types = getCastlePackageTypeIDVector(true);
    const auto highest = std::ranges::max_element(types, {}, [](int type) {
        return std::pair(CGiftPackConfig::singleton().getInfo(unsigned(type))->Castle_lv, type);
    });
    if (highest == types.end()) return 0;
    const auto offered = table::numbers(KeyValueStore::singleton().getString(offeredKey()), ',');
    return std::ranges::count(offered, *highest) ? 0 : *highest;
}

// Must be called once the pack was offered, or `getNewCastlePackage` goes on returning it. "5"
// becomes "5,7"; a number that is there twice does no harm, as the reader only asks whether it
// occurs.
void CGiftPackManager::addCastleGiftPackBoughtInfo(int packType)
{
    auto& store = KeyValueStore::singleton();
    const std::string offered = store.getString(offeredKey());
    store.setString(offeredKey(), offered + (offered.empty() ? "" : ",") + std::to_string(packType));
}

// Subscriptions

void CGiftPackManager::onMsgSubscriptionInfo(const CMSG_SYNC_SUBSCRIPTION_INFO& m)
{
    // The message replaces the list: a product that it leaves out has the end 0 from now on.
    m_state.subscriptions.clear();
    for (const auto& [product, end] : m.subscriptions)
        m_state.subscriptions[product] = end;
    changed();
}

static const SubcriptionPackInfo& subscriptionPack()
{
    return *CGlobalConfig::singleton().getSubcriptionPackInfo();
}

// Of a small gift of the pack that can be subscribed.
static int64_t endOf(const CGiftPackManager& packs, const std::map<int, int64_t>& ends, int smallGift)
{
    // The ends are kept by product, so the small gift is first translated to its product id.
    const auto* gift = packs.getSmallGiftConfig(subscriptionPack().ID, smallGift);
    return gift ? lookUp(ends, gift->productId, 0) : 0;
}

// Two small gifts of the pack give the same time, and the later end counts: 500 and 800 give 800.
int64_t CGiftPackManager::getSubscriptionEnd(int packType) const
{
    const auto& pack = subscriptionPack();
    if (packType != pack.ID) return 0;
    return std::max(
        endOf(*this, m_state.subscriptions, pack.SubscriptionID),
        endOf(*this, m_state.subscriptions, pack.ConsumptionID));
}

bool CGiftPackManager::isPackageSubscribed(int packType) const
{
    return getSubscriptionEnd(packType) > SSTimer::getServerTime();
}

// True when the end of the subscription is the later one or both are equal. That includes 0 and 0,
// so ask `isPackageSubscribed` whether anything runs at all.
bool CGiftPackManager::isBySubscription() const
{
    return endOf(*this, m_state.subscriptions, subscriptionPack().SubscriptionID) ==
        getSubscriptionEnd(subscriptionPack().ID);
}

// The store's refusal is part of `m_state`, so a reload forgets it.
bool CGiftPackManager::canSubscribePackage() const
{
    return CProductManager::singleton().isSupportSubscribe() && !m_state.areSubscriptionsRefused &&
        CUrlConfig::singleton().getGameInfo()->huaweiStore <= 0;
}
