#include "Config/Shop.h"
#include "LocalServer/Bag.h"
#include "LocalServer/PaidPack.h"
#include "Protocol/GiftPackMsg.h"

namespace {
struct Purchases {
    std::set<int32_t> once; // small gifts that are sold once, and were
};
} // namespace

static Responder giftPack([](LocalServer& server) {
    auto& own = server.data<Purchases>("GiftPack");
    const auto tell = [&] {
        CMSG_GIFTPACK_INFO info{.categories = CPackageShopConfig::singleton().getAllConfig()};
        for (auto& pack : info.categories)
            std::erase_if(pack.smallGifts, [&](auto& gift) { return own.once.count(gift.smallGiftId); });
        server.push(info);
    };
    server.onEnter(tell);
    server.onCommand("paid", [&, tell](std::istream& words) { // the store's server says so
        int product = 0;
        words >> product;
        for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
            for (const auto& gift : pack.smallGifts) {
                if (gift.productId != product) continue;
                server.earn(1, gift.baseGold + gift.bonusGold);
                for (const auto& [kind, id, count] : gift.rewards)
                    kind == 2 ? addItems(server, id, count) : server.earn(id, count);
                if (gift.giftState & 1) own.once.insert(gift.smallGiftId);
                server.push(CMSG_CHARGE_INFO{.packTypeId = pack.packTypeId, .smallGift = gift});
                PaidPack paid{server, pack.packTypeId, gift.smallGiftId};
                OnPaid::addAll(paid);
                return tell();
            }
    });
});
