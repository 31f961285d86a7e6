#include "Config/City.h"
#include "LocalServer/LocalServer.h"
#include "Protocol/WishPoolMsg.h"

namespace {
struct Wishes {
    int32_t free = 3;
    std::map<int32_t, int32_t> made, paid; // by resource
};
} // namespace

static Responder wishPool([](LocalServer& server) {
    auto& own = server.data<Wishes>("WishPool");
    const auto amountOf = [&](int resource) {
        return CWishingPoolConfig::singleton().getResourceByWishTimesAndType(
            3, ++own.made[resource], resource);
    };
    server.onEnter([&] {
        auto &made = own.made, &paid = own.paid;
        server.push(CMSG_WISHINGPOOL_INFO{
            .info = {3, own.free, made[3], made[4], made[5], made[6], made[22], paid[3], paid[4], paid[5],
                     paid[6], paid[22]}});
    });
    server.on<CMSG_WISHING>([&, amountOf](auto& request) {
        if (own.free > 0) {
            --own.free;
        } else {
            const auto* price =
                CWishingPoolConfig::singleton().getConfigWishingPoolGold(++own.paid[request.resourceType]);
            if (price) server.earn(1, -price->need_gold);
        }
        server.earn(request.resourceType, amountOf(request.resourceType));
        server.push(CMSG_WISHING_RETURN{.wishResult = 1});
    });
    server.on<CMSG_FREE_WISHES>([&, amountOf](auto& request) {
        const int count = std::min(request.wishCount, own.free);
        int64_t amount = 0;
        for (int i = 0; i < count; ++i)
            amount += amountOf(request.resourceType);
        own.free -= count;
        server.earn(request.resourceType, amount);
        server.push(CMSG_FREE_WISHES_RETURN{.wishCount = count, .resourceAmount = amount});
    });
});
