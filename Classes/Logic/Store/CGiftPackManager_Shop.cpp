/*
 * Chooses and orders the packs for the shop, the main screen and the greeting, remembers which
 * ones the player has seen, and hands out the free daily pack. The lists start from `getAllInfo`,
 * which sorts by priority; most are then narrowed by `isListed`, and the shelves are regrouped by
 * `sortForShelf`. `change` ends an update of packs or offers: it tidies the seen marks, sets the
 * clock for the next change by time and tells the listeners. Seen marks are on disk for each
 * account, the rest is in `m_state`.
 */
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Xml/Shop.h"
#include "Config/XmlFile.h"
#include "Engine/Core/KeyValueStore.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Logic/Store/MonthCardManager.h"

// Packs that the player has seen, of this account.
static std::string seenKey()
{
    return "read-package-" + std::to_string(GetMainPlayer()->getQoxID());
}
static std::set<int> seenPacks()
{
    const auto types = table::numbers(KeyValueStore::singleton().getString(seenKey()), ',');
    return {types.begin(), types.end()};
}
// Writes the whole set anew, so {8, 3} is kept as "3,8".
static void keepSeen(const std::set<int>& types)
{
    std::string text;
    for (const int type : types)
        text += (text.empty() ? "" : ",") + std::to_string(type);
    KeyValueStore::singleton().setString(seenKey(), text);
}

// A pack that comes back is new again. Offers come later than the packs, and their end is not the end of the sale.
static void forgetUnsold(const CGiftPackManager& packs, const std::map<int, GiftPackCategoryConfig>& all)
{
    if (all.empty() || !SSTimer::getServerTime()) return; // what is sold isn't known yet
    auto seen = seenPacks();
    // A pack with an offer keeps its mark for as long as it is in the list, even while its round
    // isn't running; any other loses it as soon as its sale isn't running.
    const auto isUnsold = [&](int type) {
        return !all.contains(type) ||
            (!CGiftPackManager::isTriggerPackage(type) && !packs.getRound(type).isRunning());
    };
    // `change` comes here each time, so the store is written only when a mark was really dropped.
    if (std::erase_if(seen, isUnsold)) keepSeen(seen);
}

// Goes round with `refreshTriggerPackage`: the clock calls that, and it calls `change`, which sets
// the clock anew from the rounds as they are then.
void CGiftPackManager::change()
{
    // Before `changed`, so that listeners who count tips already find the tidied marks.
    forgetUnsold(*this, m_state.packs);
    std::vector<EventTimes::Round> rounds;
    for (const auto& [type, pack] : m_state.packs) {
        rounds.push_back(getRound(type));
        // The offer has times of its own within the sale, and its begin or end changes the lists
        // as well.
        if (isTriggerPackage(type)) rounds.push_back(getOfferRound(type));
    }
    m_state.clock = awaitNextPhase(rounds, [this] { refreshTriggerPackage(); });
    changed();
    EventOperationsManager::singleton().change(kMallPage);
}

static bool isCastleHigh(int level)
{
    return CBuildingDataManager::singleton().getHighestLvl(kCastle) >= level;
}

// A promoted pack moves up by 10000, unless its row has `Month`: priority 300 becomes -9700 and
// comes before a plain 5. The free pack, at -20000, still comes before that.
std::vector<int> CGiftPackManager::getAllInfo() const
{
    std::vector<std::pair<int, int>> found;
    for (const auto& [type, pack] : m_state.packs) {
        constexpr int kFirst = 10000;
        const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(type));
        const bool isFirst = row && !row->Month && isPromoted(type);
        if (isOnSale(type)) found.push_back({pack.priority - (isFirst ? kFirst : 0), type});
    }
    // Stable, so packs of equal priority stay in the order of the map, by type.
    std::ranges::stable_sort(found, {}, &std::pair<int, int>::first);
    std::vector<int> types;
    for (const auto& [priority, type] : found)
        types.push_back(type);
    return types;
}

std::vector<int> CGiftPackManager::getPackagesOfPage(int page) const
{
    auto types = page > 0 ? getAllInfo() : std::vector<int>(); // a pack of page 0 has none
    std::erase_if(types, [page](int type) {
        const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(type));
        // A row names several pages, so one pack can be on more than one.
        return !row || !row->Android || !std::ranges::count(row->Page, page);
    });
    return types;
}

// What every shelf asks of a pack.
bool CGiftPackManager::isListed(int packType) const
{
    // True only for a pack with a row. Callers rely on this and read the row unchecked after
    // asking here, so keep this test first in their conditions.
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    if (!row || !row->Android || !isCastleHigh(row->ShopCastle_lv)) return false;
    if (packType == CGlobalConfig::singleton().CastleFund.castle) return false; // it has a page of its own
    if (packType == getDailyRewardPackage() && m_state.isFreePackTaken) return false;
    // A pack that is no month card passes; a month card is listed only while its status is
    // `ForSale`.
    return !MonthCardManager::rowOf(packType) ||
        MonthCardManager::singleton().getMonthCardStatus(packType) == MonthCardManager::ForSale;
}

static void sortForShelf(const CGiftPackManager& packs, std::vector<int>& types)
{
    // False sorts before true, hence the negations: the free pack, then new ones, then promoted
    // ones. A new pack without promotion (1, 0, 1) comes before an old promoted one (1, 1, 0).
    // Within a group the order by priority remains, as the sort is stable.
    const auto rank = [&packs](int type) {
        return std::tuple(
            type != CGiftPackManager::getDailyRewardPackage(), !packs.isPackageNew(type),
            !packs.isPromoted(type));
    };
    std::ranges::stable_sort(types, {}, rank);
}

std::vector<int> CGiftPackManager::getTriggerPackage() const
{
    auto types = getAllInfo();
    std::erase_if(types, [this](int type) { return !isTriggerPackageValid(type) || !isListed(type); });
    sortForShelf(*this, types);
    return types;
}

std::vector<int> CGiftPackManager::getMallPackage(int showType) const
{
    auto types = getAllInfo();
    std::erase_if(types, [&](int type) {
        const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(type));
        // `isListed` has to come first: it rules out a null `row`.
        return !isListed(type) || !row->Shop || (showType && row->ShowType != showType);
    });
    sortForShelf(*this, types);
    return types;
}

// Shelf after shelf in the order of the table; packs are sorted within their shelf, not across the
// page. A page that the table doesn't have gives an empty list.
std::vector<int> CGiftPackManager::getMallPackageByPageType(int page) const
{
    std::vector<int> types;
    if (const auto* shelves = Activity_shopXml::singleton().getHeadByKey(page))
        for (const auto* shelf : shelves->getDataArr())
            for (const int type : getMallPackage(shelf->ShowType))
                types.push_back(type);
    return types;
}

int CGiftPackManager::getMainRecommendGiftPack() const
{
    int best = 0, bestRank = 0;
    for (const int type : getAllInfo()) {
        if (!isListed(type) || isInBuying(type)) continue; // it leads to a list
        const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(type));
        if (!row->MainuiRecommend || !(row->Shop || isTriggerPackageValid(type))) continue;
        // The smallest rank above 0 wins, and of equal ranks the pack that `getAllInfo` has first:
        // with 3, 1, 1 it is the second.
        if (!best || row->MainuiRecommend < bestRank) best = type, bestRank = row->MainuiRecommend;
    }
    return best;
}

// The free pack needs no price. Any other needs a small gift that can be had now, and either its
// product from the store or bound gold switched on and a price in it.
static bool canBePaid(const CGiftPackManager& packs, int packType)
{
    const auto* gift = packs.getFirstGiftPack(packType);
    return packType == CGiftPackManager::getDailyRewardPackage() ||
        (gift &&
         (CProductManager::singleton().getItem(gift->productId) ||
          (packs.isUseBindGold() && CGiftPackManager::getBindGoldPrice(*gift))));
}

int CGiftPackManager::getFirstPopPackage() const
{
    const int configured = CGameLogic::singleton().getServerSwitch("giftpackId");
    const auto types = getAllInfo();
    // A configured pack that is on sale decides alone: if it can't be paid, nothing pops up, and
    // no other takes its place. It isn't put through `isListed`, so the castle level of the shop
    // isn't asked here.
    if (std::ranges::count(types, configured)) {
        const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(configured));
        return row && row->Android && canBePaid(*this, configured) ? configured : 0;
    }
    const auto other = std::ranges::find_if(types, [this](int type) {
        const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(type));
        return isListed(type) && (row->Shop || isTriggerPackageValid(type)) && canBePaid(*this, type);
    });
    return other == types.end() ? 0 : *other;
}

// Counts from the begin of the round, whether the player has seen it or not. With 3600 seconds and
// a begin at 1000 it is new up to and including 4600. A pack without a start time, like the free
// one, is never new.
bool CGiftPackManager::isPackageNew(int packType) const
{
    const auto* pack = getInfo(packType);
    if (!pack || !pack->startTime) return false;
    const auto round = getRound(packType);
    const int newSec = CClientGlobalConfig::singleton().PackageTip.time;
    return round.isRunning() && SSTimer::getServerTime() - round.begin <= newSec;
}

bool CGiftPackManager::isPromoted(int packType) const
{
    constexpr int kPromoted = 2; // a bit of its state
    const auto* pack = getInfo(packType);
    return pack && pack->packState & kPromoted;
}

void CGiftPackManager::readPackage(int packType)
{
    auto seen = seenPacks();
    // Stops when the mark is there already, so a listener of `changed` may call this again without
    // starting a loop.
    if (!seen.insert(packType).second) return;
    keepSeen(seen);
    changed();
}

int CGiftPackManager::getMallTipNum(const std::vector<int>& packs) const
{
    const auto seen = seenPacks();
    int tips = 0;
    // The free pack counts until it is taken, even if it was seen. Free and not taken, one seen,
    // one unseen: 2.
    for (const int type : packs)
        tips += type == getDailyRewardPackage() ? !m_state.isFreePackTaken : !seen.contains(type);
    return tips;
}

// The free pack

static const Daily_shop_rewardXml::Cell* freePack()
{
    const auto rows = Daily_shop_rewardXml::singleton().getDataArr();
    return rows.empty() ? nullptr : *rows.begin();
}

int CGiftPackManager::getDailyRewardPackage()
{
    const auto* row = freePack();
    return row ? row->Type : 0;
}

// Built from the table and put among the packs of the server, so that the lists treat it like the
// others. `insert` leaves an entry of that type as it is.
void CGiftPackManager::addDailyRewardPackage()
{
    const auto* row = freePack();
    if (!row) return;
    constexpr int kBeforeAll = -20000, kItem = 2;
    GiftPackConfig gift{.smallGiftId = row->GiftID, .giftState = 1};
    for (const auto& [item, count] : row->RewardItem)
        gift.rewards.push_back({kItem, item, int32_t(count)});
    m_state.packs.insert(
        {row->Type,
         {.packTypeId = row->Type, .priority = kBeforeAll, .packState = 1, .flag = 1, .smallGifts = {gift}}});
}

void CGiftPackManager::receiveDailyReward()
{
    // Remembers whether the request went out, so that the answer can be told from the news at
    // login.
    if (!m_state.isFreePackTaken) m_state.isFreePackAsked = send(CMSG_GIFTPACK_RECEIVE_FREE_REQUEST{});
}

void CGiftPackManager::onMsgGiftPackFreeInfo(const CMSG_GIFTPACK_FREE_INFO& m)
{
    m_state.isFreePackTaken = m.received;
    // The flag is cleared only when the pack was received; an answer that says otherwise leaves
    // the request open.
    const bool isMine = m.received && std::exchange(m_state.isFreePackAsked, false); // a login tells it, too
    const auto* gift = getFirstGiftPack(getDailyRewardPackage());
    // Hands over a copy, so what the listeners get doesn't hang on `m_state.packs`, which they
    // might cause to change.
    if (isMine && gift) freePackCame(GiftPackConfig(*gift));
    change();
}
