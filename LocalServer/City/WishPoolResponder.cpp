#include "Base/DateTime.h"
#include "Config/City.h"
#include "Config/Global.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/City/WishPoolMsg.h"

namespace {
struct Wishes {
    int32_t free = 0;
    std::map<int32_t, int32_t> made, paid; // today, by resource
    int64_t day = 0;
    int32_t level = 0; // of the well, for which he has got the free ones
};
constexpr int kWell = 24, kLuckyEach = 4, kWishes = 41; // wishes: of tasks
} // namespace

static int freeWishesAt(int level)
{
    const auto* row = CWishingPoolConfig::singleton().getConfigWishingPoolBase(level);
    return row ? row->free_times : 3;
}

static Responder wishPool([](LocalServer& server) {
    auto& own = server.data<Wishes>("WishPool");
    const auto levelNow = [&] { return std::max(1, levelOf(cityOf(server), kWell)); };
    const auto amountOf = [&, levelNow](int resource) {
        return CWishingPoolConfig::singleton().getResourceByWishTimesAndType(
            levelNow(), ++own.made[resource], resource);
    };
    const auto begin = [&, levelNow] {
        const int level = levelNow();
        own = {.free = freeWishesAt(level), .day = server.now() / kDaySec, .level = level};
    };
    const auto tell = [&, levelNow] {
        auto &made = own.made, &paid = own.paid;
        server.push(CMSG_WISHINGPOOL_INFO{
            .info = {
                levelNow(), own.free, made[3], made[4], made[5], made[6], made[22], paid[3], paid[4], paid[5],
                paid[6], paid[22]}});
    };
    server.onNewDay([=] { // he may be in the game
        begin();
        tell();
    });
    server.onEnter([&, begin, tell] {
        if (!own.day) {
            begin();
            if (!server.isNewPlayer)
                own.free = 0; // today's are made: the view begins at the castle, not at the well
        }
        tell();
    });
    server.onChanged([&, levelNow, tell] { // a higher well grants its wishes at once
        const int level = levelNow();
        const int more = own.level ? freeWishesAt(level) - freeWishesAt(own.level) : 0;
        own.level = level;
        if (more > 0) own.free += more, tell();
    });
    server.on<CMSG_WISHING>([&, amountOf](auto& request) {
        if (own.free > 0) {
            --own.free;
        } else {
            int32_t& paid = own.paid[request.resourceType];
            const auto* price = CWishingPoolConfig::singleton().getConfigWishingPoolGold(paid + 1);
            if (!price || !spend(server, {1, price->need_gold})) return server.push(CMSG_WISHING_RETURN{});
            ++paid;
        }
        const int64_t amount = amountOf(request.resourceType);
        const uint8_t times = own.made[request.resourceType] % kLuckyEach ? 1 : 2;
        server.earn(request.resourceType, amount * times);
        server.push(CMSG_WISHING_RETURN{.wishResult = times});
        server.reached(kWishes, 0, 1);
    });
    server.on<CMSG_FREE_WISHES>([&, amountOf](auto& request) {
        const int count = own.free > 0 ? std::min(request.wishCount, own.free) : request.wishCount;
        const int item = CGlobalConfig::singleton().WishPool.itemID;
        if (count < 1 || (own.free < 1 && !spendItems(server, item, count)))
            return server.push(CMSG_FREE_WISHES_RETURN{});
        if (own.free > 0) own.free -= count;
        int64_t amount = 0;
        for (int i = 0; i < count; ++i)
            amount += amountOf(request.resourceType);
        server.earn(request.resourceType, amount);
        server.push(CMSG_FREE_WISHES_RETURN{.wishCount = count, .resourceAmount = amount});
        server.reached(kWishes, 0, count);
    });
});
