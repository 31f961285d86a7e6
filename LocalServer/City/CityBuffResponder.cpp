#include "Config/Buff.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/City/CityBuffMsg.h"

namespace {
struct Bonuses {
    std::map<int32_t, int64_t> ends; // seconds, by buff
    std::map<int32_t, int32_t> lengths;
};
} // namespace

bool hasShield(LocalServer& server)
{
    constexpr int kShield = 6; // an effect type
    return std::ranges::any_of(server.data<Bonuses>("CityBuff").ends, [&](const auto& each) {
        const auto* buff =
            each.second > server.now() ? CBuffConfig::singleton().getBuff(each.first) : nullptr;
        const auto* effect = buff && !buff->EffectID.empty()
            ? CBuffEffect::singleton().getBuffEffectData(buff->EffectID[0])
            : nullptr;
        return effect && effect->Type == kShield;
    });
}

static Responder cityBuff([](LocalServer& server) {
    auto& own = server.data<Bonuses>("CityBuff");
    const auto tell = [&] {
        CMSG_STATUS_INFO all;
        std::erase_if(own.ends, [&](auto& each) { return each.second <= server.now(); });
        for (const auto& [buff, end] : own.ends)
            all.buffs.push_back(
                {.buffId = buff, .value = own.lengths[buff], .secondsLeft = int32_t(end - server.now())});
        server.push(all);
    };
    const auto begin = [&, tell](int32_t itemId, int32_t count) {
        const auto* item = ItemConfig::singleton().getItemInofByID(itemId);
        const auto* buff = item ? CBuffConfig::singleton().getBuff(item->Value) : nullptr;
        if (!buff) return;
        int64_t& end = own.ends[buff->ID];
        end = std::max(end, server.now()) + int64_t(buff->Time) * count;
        own.lengths[buff->ID] = int32_t(end - server.now());
        server.push(CMSG_STATUS_TIP{.itemId = itemId});
        tell();
        if (hasShield(server)) tellCastles(server);
    };
    server.onEnter(tell);
    server.on<CMSG_CITY_BUFF_USE>([&, begin](auto& request) {
        addItems(server, request.itemId, -request.count);
        begin(request.itemId, request.count);
    });
    server.on<CMSG_CITY_BUFF_GET_USE>([&, begin](auto& request) {
        for (const auto& offer : CItemShopConfig::singleton().rows)
            if (offer.valueType == request.itemId) server.earn(offer.priceType, -offer.priceValue);
        server.push(CMSG_CITY_BUFF_GET_USE_RETURN{.result = 1});
        begin(request.itemId, request.count);
    });
});
