/*
 * Keeps the player's bag and turns what is in it into resources, souls, soldiers or other items.
 * addItems stores each new total in the shared Bag record and sends it to the client, and
 * spendItems checks the bag before it goes there. Requests come in through the Responder at the
 * end, which spends first, then hands out rewards, then sends the result. The helpers for gold and
 * time work out what a shortage or a wait costs, and s_hasPaid is raised when something is spent.
 */
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/Xml/Item.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Soul.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/ItemUse.h"
#include "LocalServer/Paying.h"
#include "Protocol/Lord/ItemMsg.h"

#include <random>

std::map<int32_t, int32_t> Bag::usual()
{
    // These ids have counts of their own. The ranges below include both ends and set 5 for each
    // id, so {10001, 10010} adds ten kinds and {10204, 10204} one. A range that came to cover a
    // listed id would overwrite its count.
    std::map<int32_t, int32_t> items = {{10401, 6}, {10402, 3}, {10403, 3}, {10404, 2},
                                        {10405, 4}, {10406, 4}, {10407, 8}, {10408, 2},
                                        {10409, 4}, {10410, 4}, {10411, 8}};
    for (const auto& [first, last] : std::map<int32_t, int32_t>{
             {10001, 10010}, {10101, 10105}, {10201, 10202}, {10204, 10204}, {10301, 10304},
             {10307, 10307}, {10311, 10312}, {10420, 10420}, {10501, 10502}, {10601, 10604},
             {10611, 10613}, {10621, 10622}, {10651, 10654}, {10661, 10662}, {10671, 10673},
             {10701, 10702}, {10705, 10705}, {10901, 10902}, {10904, 10907}, {10909, 10910}})
        for (int32_t id = first; id <= last; ++id)
            items[id] = 5;
    return items;
}

void addItems(LocalServer& server, int32_t id, int32_t count)
{
    int32_t& has = server.data<Bag>("Item").counts[id];
    s_hasPaid |= count < 0;
    // The total stops at 0: with 3 held, a count of -5 leaves 0. The message carries this new
    // total, not the change.
    has = std::max(0, has + count);
    server.push(CMSG_ITEM_INFO{.items = {{{id, has}}}});
}

// The result points into the config row and is not a copy. It is null for an unknown or empty box,
// so callers have to test it.
const ClientDropItemInfo* drawPrize(int dropBox)
{
    const auto* box = CClientDropConfig::singleton().getDropBoxInfo(dropBox);
    if (!box || box->items.empty()) return nullptr;
    static std::mt19937 s_random{std::random_device{}()};
    std::vector<int> chances;
    // A weight below 1 counts as 1, so each entry can be drawn and the sum is above zero. Weights
    // of 0 and 99 become 1 and 99, which gives the first entry 1 chance in 100.
    for (const auto& item : box->items)
        chances.push_back(std::max(1, item.Probability));
    return &box->items[size_t(std::discrete_distribution(chances.begin(), chances.end())(s_random))];
}

// Takes the whole price or nothing. A price of 0 succeeds without raising s_hasPaid.
bool spend(const LocalServer& server, const NumberValue& price)
{
    if (server.has(price.id) < price.value) return false;
    server.earn(price.id, -price.value);
    s_hasPaid |= price.value > 0;
    return true;
}

bool spendItems(LocalServer& server, int32_t id, int64_t count)
{
    // The comparison is in 64 bits. Once it holds, count is no larger than an int32_t total, so
    // the cast below loses nothing.
    if (count < 0 || server.data<Bag>("Item").counts[id] < count) return false;
    addItems(server, id, -int32_t(count));
    return true;
}

// Charges gold for the shortage and puts nothing in the bag: with 3 held, 10 needed and a Price of
// 20, it charges 140.
void buyMissing(LocalServer& server, int32_t id, int64_t count)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(id);
    const int64_t missing = count - server.data<Bag>("Item").counts[id];
    if (row && missing > 0) server.earn(kAttrGold, -missing * row->Price);
}

void coverCosts(
    LocalServer& server, const std::vector<NumberValue>& costs, const std::vector<NumberValue>& boxes)
{
    // Boxes are opened before the costs are looked at, so that what they hold makes the shortage
    // smaller. A box that the bag cannot supply in full is passed over.
    for (const auto& [id, count] : boxes) {
        if (!spendItems(server, id, count)) continue;
        if (const auto* box = BoxConfig::singleton().getBoxInfoByID(id))
            for (const auto& content : box->Fixed)
                if (content.type == 1) server.earn(content.id, content.count * count);
    }
    // Gold buys just the part that is lacking, which is then credited. The costs themselves are
    // not taken here: afterwards the player has enough for each, and the caller still has to
    // charge them.
    for (const auto& [resource, amount] : costs)
        if (const int64_t lacks = amount - server.has(resource); lacks > 0) {
            server.earn(kAttrGold, -CValueCountConfig::singleton().costImpl(unsigned(resource), lacks));
            server.earn(resource, lacks);
        }
}

void useOnWork(LocalServer& server, int64_t& endSec, int32_t item, int32_t count)
{
    // endSec is the caller's own variable and is moved in place. The tests for running work and a
    // known item come before spendItems, so a refused call costs no item. Three items with a Value
    // of 300 bring the end 900 seconds nearer, which may put it before now.
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    if (endSec > server.now() && row && spendItems(server, item, count))
        endSec -= int64_t(row->Value) * count;
}

void payForTime(const LocalServer& server, int64_t seconds)
{
    constexpr int kTime = 100; // what a cost is in, and for
    server.earn(kAttrGold, -CValueCountConfig::singleton().costImpl(kTime, seconds));
}

int64_t freeSecondsOf(LocalServer& server)
{
    constexpr int kMoreFreeTime = 110;
    return CGlobalConfig::singleton().getBuildingFreeTimeWithoutEffect() + effectOf(server, kMoreFreeTime);
}

void payToFinish(LocalServer& server, int64_t secondsLeft)
{
    // With 1000 seconds left and 300 of them free, 700 are paid for.
    payForTime(server, secondsLeft - freeSecondsOf(server));
}

// What comes of so many.
using Results = decltype(CMSG_ITEM_USE_RESULT::rewards);
enum { kAttribute = 1, kItem, kSoul = 9 };

// Hands out one reward and notes it in results, so that the client is told of what was given.
// Another kind than these three is noted but changes nothing here.
static void give(LocalServer& server, Results& results, int kind, int32_t id, int64_t count)
{
    if (kind == kAttribute) server.earn(id, count);
    if (kind == kItem) addItems(server, id, int32_t(count));
    if (kind == kSoul) gainSouls(server, id, count);
    results.push_back({.rewardId = id, .kind = int8_t(kind), .amount = count});
}

static Results open(LocalServer& server, int32_t id, int32_t count)
{
    Results results;
    if (const auto* box = BoxConfig::singleton().getBoxInfoByID(id)) {
        for (const auto& content : box->Fixed)
            give(server, results, content.type, content.id, content.count * count);
        // Each box draws for itself: 3 boxes with 2 drops make 6 draws, while fixed contents are
        // just multiplied by count.
        for (const auto& [drop, chance] : box->Drop)
            for (int32_t i = 0; i < count; ++i)
                if (const auto* prize = drawPrize(drop))
                    give(server, results, prize->Type, prize->ID, prize->Num);
    }
    if (SoulXml::singleton().getHeadByKey(id)) give(server, results, kSoul, id, count);
    // The division drops the remainder: 25 pieces with a Num of 10 make 2 sets. A Num of 0 is read
    // as 1, which avoids dividing by zero.
    if (const auto* recipe = Item_refiningXml::singleton().getCellByKey(id)) // pieces, in whole sets
        give(
            server, results, SoulXml::singleton().getHeadByKey(recipe->ItemID.id) ? kSoul : kItem,
            recipe->ItemID.id, int64_t(recipe->ItemID.count) * (count / std::max(1, recipe->Num)));
    return results;
}

void useItems(LocalServer& server, int32_t id, int32_t count)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(id);
    const bool isOfUse = row && (row->Use || BoxConfig::singleton().getBoxInfoByID(id));
    if (!isOfUse || count < 1 || !spendItems(server, id, count)) return;
    // open runs before the push, so the new bag totals reach the client ahead of the result that
    // explains them.
    server.push(CMSG_ITEM_USE_RESULT{.itemId = id, .rewards = open(server, id, count)});
    useSkinItem(server, id);
    useBubbleItem(server, id);
    useBonusItem(server, id, count);
    useTravelItem(server, id);
}

// The table names how many of the highest level it is worth: of a lower one there are more.
static int32_t soldiersIn(LocalServer& server, int32_t item, int32_t type)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    const auto* kind = SoldiersXml::singleton().getHeadByKey(type);
    if (!row || !kind) return 0;
    float worth = 1;
    const auto& levels = kind->getDataArr();
    // Multiplies the rates from the player's level up to the last but one, as the last has no next
    // level. With rates of 0.5 and 0.5 and a Value of 100, the lowest level gets 400, the middle
    // one 200 and the highest 100. Writing i + 1 keeps an empty list from wrapping below zero.
    for (size_t i = 0; i + 1 < levels.size(); ++i)
        if (levels[i]->ArmID >= soldierOf(server, type)) worth *= levels[i]->ChangeNextLv;
    return worth > 0 ? int32_t(float(row->Value) / worth) : 0;
}

static Responder item([](LocalServer& server) {
    // The handlers keep a reference to this record and run later, so it must stay where it is
    // while they are registered.
    auto& own = server.data<Bag>("Item");
    server.onEnter([&] {
        CMSG_ITEM_INFO all;
        for (const auto& [id, count] : own.counts)
            all.items.push_back({id, count});
        server.push(all);
    });
    server.on<CMSG_ITEM_USE>(
        [&](auto& request) { useItems(server, int32_t(request.itemId), request.count); });
    server.on<CMSG_ITEM_EQUIP_COMPLEX>([&](auto& request) {
        const auto* recipe = CEquipConfig::singleton().getEquipData(request.itemId);
        if (!recipe || !takeAll(server, recipe->Forging, request.count)) return;
        Results results;
        give(server, results, kItem, request.itemId, request.count);
        server.push(CMSG_ITEM_USE_RESULT{.itemId = request.itemId, .rewards = results});
    });
    server.on<CMSG_ITEM_USE_CHOOSE>([&](auto& request) {
        if (!spendItems(server, request.itemId, request.count)) return;
        Results results;
        if (const auto* box = BoxConfig::singleton().getBoxInfoByID(request.itemId))
            for (const auto& [drop, chance] : box->Drop)
                if (const auto* row = CClientDropConfig::singleton().getDropBoxInfo(drop))
                    for (const auto& choice : row->items)
                        if (choice.ID == request.option)
                            give(server, results, choice.Type, choice.ID, choice.Num * request.count);
        server.push(CMSG_ITEM_USE_RESULT{.itemId = request.itemId, .rewards = results});
    });
    server.on<CMSG_ITEM_ADD_SOLDIER>([&](auto& request) {
        if (!spendItems(server, request.itemId, request.count)) return;
        // Rounding is done for one item before multiplying: at 3.3 soldiers each, 4 items bring
        // 12, not 13.
        const int32_t soldiers = request.count * soldiersIn(server, request.itemId, request.soldierType);
        muster(server, request.soldierType, soldiers);
        server.push(CMSG_ITEM_ADD_SOLDIER_SUC{
            .itemId = request.itemId, .soldierType = request.soldierType, .soldiers = soldiers});
    });
    server.on<CMSG_ITEM_SELL>([&](auto& request) {
        // Each entry stands alone: one that the bag cannot cover in full is skipped, and those
        // after it still go.
        for (const auto& [id, count] : request.items)
            spendItems(server, id, count);
    });
});
