#include "Base/DateTime.h"
#include "Config/Shop.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Store/GiftPackMsg.h"

namespace {
struct Purchases {
    std::set<int32_t> once;               // small gifts that are sold once, and were
    std::vector<int32_t> late;            // products that were paid, for the next login
    std::map<int32_t, int64_t> rounds;    // when the sale began in which each of the first was bought
    std::set<int32_t> ever;               // small gifts: their faces for the chat stay
    std::vector<CMSG_CHARGE_INFO> untold; // the line may break before he hears that they came
};
} // namespace

static int castleFor(const GiftPackCategoryConfig& pack) // the level that it celebrates
{
    const auto* shown = CGiftPackConfig::singleton().getInfo(unsigned(pack.packTypeId));
    return shown ? shown->Castle_lv : 0;
}

EventPeriod saleOf(LocalServer& server, int packType)
{
    const auto* pack = CPackageShopConfig::singleton().getInfo(packType);
    if (!pack || !pack->duration) return {0, server.now() + kWeekSec};
    const int64_t passed = (server.now() - pack->startTime) % (pack->duration + pack->interval);
    return {server.now() - passed, server.now() - passed + pack->duration};
}

// What celebrates a castle is sold once in a life, the others once in each round.
static void forgetOldRounds(LocalServer& server)
{
    auto& own = server.data<Purchases>("GiftPack");
    for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
        for (const auto& gift : pack.smallGifts) {
            if (!own.once.contains(gift.smallGiftId) || castleFor(pack) > 1) continue;
            const int64_t round = saleOf(server, pack.packTypeId).begin;
            if (own.rounds.try_emplace(gift.smallGiftId, round).first->second == round) continue;
            own.rounds.erase(gift.smallGiftId);
            own.once.erase(gift.smallGiftId);
        }
}

void sellAgain(LocalServer& server, int packType)
{
    auto& own = server.data<Purchases>("GiftPack");
    if (const auto* pack = CPackageShopConfig::singleton().getInfo(packType))
        for (const auto& gift : pack->smallGifts)
            own.once.erase(gift.smallGiftId), own.rounds.erase(gift.smallGiftId);
}

static bool isSoldTo(int castle, const GiftPackCategoryConfig& pack)
{
    const auto* shown = CGiftPackConfig::singleton().getInfo(unsigned(pack.packTypeId));
    return !shown || castle >= std::max(shown->Castle_lv, shown->ShopCastle_lv);
}

void tellPacks(LocalServer& server)
{
    const auto& own = server.data<Purchases>("GiftPack");
    forgetOldRounds(server);
    server.push(CMSG_GIFTPACK_EMOTICON{.boughtSmallGiftIds = {own.ever.begin(), own.ever.end()}});
    CMSG_GIFTPACK_INFO info{.categories = CPackageShopConfig::singleton().getAllConfig()};
    std::erase_if(info.categories, [&](const auto& pack) { return !isSoldTo(castleOf(server), pack); });
    for (auto& pack : info.categories)
        std::erase_if(pack.smallGifts, [&](auto& gift) { return own.once.count(gift.smallGiftId); });
    server.push(info);
}

static void tellPurchase(LocalServer& server, const CMSG_CHARGE_INFO& purchase)
{
    auto& untold = server.data<Purchases>("GiftPack").untold;
    untold.push_back(purchase);
    server.push(purchase);
    server.later(server.delayMs / 1000., [&untold] { untold.clear(); });
}

bool deliverPack(LocalServer& server, const std::function<bool(const GiftPackConfig&)>& isMeant)
{
    for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
        for (const auto& gift : pack.smallGifts) {
            if (!isMeant(gift)) continue;
            server.earn(kAttrGold, gift.baseGold + gift.bonusGold);
            for (const auto& [kind, id, count] : gift.rewards)
                kind == 2 ? addItems(server, id, count) : server.earn(id, count);
            auto& own = server.data<Purchases>("GiftPack");
            own.ever.insert(gift.smallGiftId);
            if (gift.giftState & 1) own.once.insert(gift.smallGiftId);
            tellPurchase(server, {.packTypeId = pack.packTypeId, .smallGift = gift});
            PaidPack paid{server, pack.packTypeId, gift.smallGiftId};
            OnPaid::addAll(paid);
            tellPacks(server);
            return true;
        }
    return false;
}

static Responder giftPack([](LocalServer& server) {
    const auto deliver = [&](int product) {
        deliverPack(server, [product](const auto& gift) { return gift.productId == product; });
    };
    auto& own = server.data<Purchases>("GiftPack");
    const auto deliverLate = [&, deliver] {
        for (const int product : std::exchange(own.late, {}))
            deliver(product);
    };
    server.onEnter([&, deliverLate] {
        // The usual player has had those of the castle: none is offered while a script plays.
        if (own.once.empty() && !server.isNewPlayer)
            for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
                for (const auto& gift : pack.smallGifts)
                    if (castleFor(pack) > 1) own.once.insert(gift.smallGiftId);
        tellPacks(server);
        for (const auto& purchase : std::exchange(own.untold, {}))
            tellPurchase(server, purchase);
        deliverLate();
    });
    server.onWeb("/paid", [&, deliverLate](const std::string& product) { // he may be away
        own.late.push_back(std::atoi(product.c_str()));
        server.later(0, deliverLate);
        return "";
    });
    server.onCommand("paid PRODUCT", "the store's server says so", [deliver](std::istream& words) {
        int product = 0;
        words >> product;
        deliver(product);
    });
});
