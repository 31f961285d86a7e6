#include "Config/Global.h"
#include "Config/Shop.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/ItemUse.h"
#include "LocalServer/Store/Goods.h"
#include "LocalServer/Store/PaidPack.h"

bool payForGoods(LocalServer& server, const ItemShopInfo* good, int32_t count)
{
    const int64_t price = good ? int64_t(good->priceValue) * count : 0;
    if (!good || count <= 0 || server.has(good->priceType) < price) return false;
    server.earn(good->priceType, -price);
    return true;
}

static Responder shop([](LocalServer& server) {
    server.on<CMSG_ITEM_SHOP_INFO_REQUEST>([&](auto&) {
        server.push(CMSG_SYN_ITEM_SHOP_INFO{.goods = CItemShopConfig::singleton().getVecItemshopCfgInfo()});
    });
    server.on<CMSG_ITEM_SHOP_BUY_REQUEST>([&](auto& request) {
        const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(request.shopId);
        if (!payForGoods(server, good, request.count)) return;
        const bool isPack =
            deliverPack(server, [&](const auto& gift) { return gift.shopId == request.shopId; });
        const int32_t count = std::max(1, good->valueAmount) * request.count;
        if (!isPack) addItems(server, good->valueType, count);
        constexpr int kAtOnce = 1;
        const bool isTicket =
            request.shopId == CGlobalConfig::singleton().ServerMigrate.ShopId; // he leaves later
        if (!isPack && !isTicket && request.callerFlag == kAtOnce) useItems(server, good->valueType, count);
        server.push(CMSG_ITEM_SHOP_BUY_RETURN{.shopId = request.shopId, .count = count});
    });
});
