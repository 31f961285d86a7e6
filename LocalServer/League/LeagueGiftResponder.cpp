#include "Base/DateTime.h"
#include "Config/Shop.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/League.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/League/LeagueGiftMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueShopMsg.h"

namespace {
struct Gifts {
    uint32_t boxes = 0b10; // the second one is ready
    std::vector<LEAGUE_GIFT_DATA> gifts = {
        {1, County::kMarrow.name, 2'000'001, 3011, 10001, 2},
        {2, County::kButtons.name, 2'000'001, 3011, 10101, 1},
        {3, County::kNettle.name, 2'000'001, 3021, 10009, 1}};

    static Gifts ofNewPlayer() { return {.boxes = 0, .gifts = {}}; }

    bool add(LEAGUE_GIFT_DATA gift) // false: too many wait already
    {
        constexpr size_t kMost = 300; // as the game shows
        if (gifts.size() >= kMost) return false;
        gift.giftId = gifts.empty() ? 1 : gifts.back().giftId + 1;
        gifts.push_back(gift);
        return true;
    }
};
} // namespace

static const OnPaid s_shared([](PaidPack& paid) { // each member gets something, also who has bought it
    constexpr int32_t kShopping = 2'000'001;
    auto& own = paid.server.data<Gifts>("LeagueGift");
    const auto* gift =
        CPackageShopConfig::singleton().getSmallGiftConfig(unsigned(paid.packType), unsigned(paid.smallGift));
    if (!gift || !ownLeague(paid.server).id) return;
    for (const auto& [item, count] : gift->leagueRewards)
        if (own.add({0, playerName(paid.server), kShopping, paid.smallGift, item, count}))
            paid.server.push(CMSG_ADD_LEAGUE_GIFT{.gift = own.gifts.back()});
});

void tellEnergy(LocalServer& server)
{
    using enum ELeagueAttrType;
    const auto& league = ownLeague(server);
    server.push(CMSG_SYNC_LEAGUE_NUMBER_VALUE{.attrType = AttrValue19, .numberValue = league.energy});
    server.push(CMSG_SYNC_LEAGUE_NUMBER_VALUE{.attrType = AttrValue20, .numberValue = league.box});
}

static Responder leagueGifts([](LocalServer& server) {
    auto& own = server.data<Gifts>("LeagueGift");
    const auto tell = [&] {
        CMSG_SYS_LEAGUE_GIFT_INFO all;
        if (ownLeague(server).id) { // else they wait for his next one
            all.energyBoxMask = own.boxes;
            all.gifts.assign(own.gifts.begin(), own.gifts.end());
        }
        server.push(all);
    };
    server.onEnter(tell);
    onNewLeague(
        server, [] {}, tell);
    server.onNewDay([&] { // somebody has bought something, and each member gets his share
        const auto companions = companionsOf(server);
        if (companions.empty()) return;
        const auto usual = Gifts().gifts;
        auto gift = usual[size_t(server.now() / kDaySec) % usual.size()];
        gift.originName = describePlayer(server, companions.back()).playerName;
        if (own.add(gift))
            server.push(CMSG_ADD_LEAGUE_GIFT{.gift = own.gifts.back()}); // he may be in the game
    });
    const auto fillBoxes =
        [&](int energy) { // one after the other; a full one waits until the last of its kind is open
            auto& league = ownLeague(server);
            league.energy += uint32_t(energy);
            const auto* boxes = League_giftXml::singleton().getHeadByIndex(0);
            while (boxes && !(own.boxes >> league.box & 1)) {
                const auto* next = boxes->getCellByKey(league.box + 1);
                if (!next || league.energy < uint32_t(next->PowerNum)) break;
                league.energy -= uint32_t(next->PowerNum);
                own.boxes |= 1u << league.box;
                league.box = boxes->getCellByKey(league.box + 2) ? uint8_t(league.box + 1) : 1;
            }
            tellEnergy(server);
        };
    const auto open = [&, fillBoxes](const LEAGUE_GIFT_DATA& gift) {
        addItems(server, gift.itemId, gift.itemCount);
        const auto* shop = Shop_giftXml::singleton().getCellByKey(gift.giftKind);
        fillBoxes(shop ? shop->Power : 0);
        server.push(CMSG_SYS_LEAGUE_GIFT_BINARY{.energyBoxMask = own.boxes});
    };
    server.on<CMSG_RECEIVE_LEAGUE_GIFT_REQUEST>([&, open](auto& request) {
        const auto gift = std::ranges::find(own.gifts, request.giftId, &LEAGUE_GIFT_DATA::giftId);
        if (gift == own.gifts.end()) return;
        open(*gift);
        own.gifts.erase(gift);
        server.push(CMSG_RECEIVE_LEAGUE_GIFT_RETURN{.giftId = request.giftId});
    });
    server.on<CMSG_RECEIVE_ALL_LEAGUE_GIFT_REQUEST>([&, open](auto&) {
        for (const auto& gift : std::exchange(own.gifts, {}))
            open(gift);
        server.push(CMSG_RECEIVE_ALL_LEAGUE_GIFT_RETURN{});
    });
    server.on<CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST>([&, fillBoxes](auto& request) {
        const uint32_t bit = request.energyBoxId ? 1u << (request.energyBoxId - 1) % 32 : 0;
        const auto* boxes = League_giftXml::singleton().getHeadByIndex(0);
        const auto* box = boxes ? boxes->getCellByKey(int(request.energyBoxId)) : nullptr;
        if (!box || !(own.boxes & bit)) return;
        own.boxes &= ~bit;
        fillBoxes(0);
        CMSG_SYS_LEAGUE_GIFT_BINARY reply{.energyBoxMask = own.boxes};
        reply.rewards.push_back({box->DropID, 3});
        addAll(server, reply.rewards);
        server.push(reply);
    });
    server.on<CMSG_LEAGUE_SHOP_BUY>([&](auto& request) {
        const auto* row = CLeagueShopConfig::singleton().getShop(int(request.shopId));
        if (!row || !spend(server, row->Price)) return;
        addItems(server, row->Item.id, row->Item.value);
        server.push(CMSG_LEAGUE_SHOP_BUY_RETURN{.shopId = row->ID});
    });
});
