#include "Config/Shop.h"
#include "LocalServer/Bag.h"
#include "LocalServer/PaidPack.h"
#include "Protocol/GiftPackMsg.h"

namespace {
struct Purchases {
    std::set<int32_t> once; // small gifts that are sold once, and were
};
} // namespace

static void tell(LocalServer& server)
{
    const auto& own = server.data<Purchases>("GiftPack");
    CMSG_GIFTPACK_INFO info{.categories = CPackageShopConfig::singleton().getAllConfig()};
    for (auto& pack : info.categories)
        std::erase_if(pack.smallGifts, [&](auto& gift) { return own.once.count(gift.smallGiftId); });
    server.push(info);
}

bool deliverPack(LocalServer& server, const std::function<bool(const GiftPackConfig&)>& isMeant)
{
    for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
        for (const auto& gift : pack.smallGifts) {
            if (!isMeant(gift)) continue;
            server.earn(1, gift.baseGold + gift.bonusGold);
            for (const auto& [kind, id, count] : gift.rewards)
                kind == 2 ? addItems(server, id, count) : server.earn(id, count);
            if (gift.giftState & 1) server.data<Purchases>("GiftPack").once.insert(gift.smallGiftId);
            server.push(CMSG_CHARGE_INFO{.packTypeId = pack.packTypeId, .smallGift = gift});
            PaidPack paid{server, pack.packTypeId, gift.smallGiftId};
            OnPaid::addAll(paid);
            tell(server);
            return true;
        }
    return false;
}

static Responder giftPack([](LocalServer& server) {
    server.onEnter([&] { tell(server); });
    server.onCommand("paid", [&](std::istream& words) { // the store's server says so
        int product = 0;
        words >> product;
        deliverPack(server, [product](const auto& gift) { return gift.productId == product; });
    });
});
