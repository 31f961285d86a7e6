#include "Config/Shop.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/League/LeagueGiftMsg.h"
#include "Protocol/League/LeagueShopMsg.h"

namespace {
struct Gifts {
    uint32_t boxes = 0b10; // the second one is ready
    std::vector<LEAGUE_GIFT_DATA> gifts = {
        {1, County::kMarrow.name, 2'000'001, 3011, 10001, 2},
        {2, County::kButtons.name, 2'000'001, 3011, 10101, 1},
        {3, County::kNettle.name, 2'000'001, 3021, 10009, 1}};

    static Gifts ofNewPlayer() { return {.boxes = 0, .gifts = {}}; }
};
} // namespace

static Responder leagueGifts([](LocalServer& server) {
    auto& own = server.data<Gifts>("LeagueGift");
    const auto tell = [&] {
        CMSG_SYS_LEAGUE_GIFT_INFO all{.energyBoxMask = own.boxes};
        all.gifts.assign(own.gifts.begin(), own.gifts.end());
        server.push(all);
    };
    server.onEnter(tell);
    onNewLeague(
        server, [&] { own = isSpoon(server) && !server.isNewPlayer ? Gifts() : Gifts::ofNewPlayer(); }, tell);
    server.on<CMSG_RECEIVE_LEAGUE_GIFT_REQUEST>([&](auto& request) {
        const auto gift = std::ranges::find(own.gifts, request.giftId, &LEAGUE_GIFT_DATA::giftId);
        if (gift == own.gifts.end()) return;
        addItems(server, gift->itemId, gift->itemCount);
        own.gifts.erase(gift);
        server.push(CMSG_RECEIVE_LEAGUE_GIFT_RETURN{.giftId = request.giftId});
    });
    server.on<CMSG_RECEIVE_ALL_LEAGUE_GIFT_REQUEST>([&](auto&) {
        for (const auto& gift : std::exchange(own.gifts, {}))
            addItems(server, gift.itemId, gift.itemCount);
        server.push(CMSG_RECEIVE_ALL_LEAGUE_GIFT_RETURN{});
    });
    server.on<CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST>([&](auto& request) {
        const uint32_t bit = 1u << (request.energyBoxId - 1);
        if (!(own.boxes & bit)) return;
        own.boxes &= ~bit;
        addItems(server, 10002, 3);
        CMSG_SYS_LEAGUE_GIFT_BINARY reply{.energyBoxMask = own.boxes};
        reply.rewards.push_back({10002, 3});
        server.push(reply);
    });
    server.on<CMSG_LEAGUE_SHOP_BUY>([&](auto& request) {
        const auto* row = CLeagueShopConfig::singleton().getShop(int(request.shopId));
        if (!row) return;
        server.earn(row->Price.id, -row->Price.value);
        addItems(server, row->Item.id, row->Item.value);
        server.push(CMSG_LEAGUE_SHOP_BUY_RETURN{.shopId = row->ID});
    });
});
