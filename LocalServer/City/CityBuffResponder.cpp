#include "Config/Buff.h"
#include "Config/City.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/ItemUse.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/City/CityBuffMsg.h"

namespace {
struct Bonuses {
    std::map<int32_t, int64_t> ends; // seconds, by buff
    std::map<int32_t, int32_t> lengths;
};
} // namespace

enum { kShield = 6, kGathering = 54 }; // effect types
static int typeOf(int32_t id)          // 0: it has none
{
    const auto* buff = CBuffConfig::singleton().getBuff(id);
    const auto* effect = buff && !buff->EffectID.empty()
        ? CBuffEffect::singleton().getBuffEffectData(buff->EffectID[0])
        : nullptr;
    return effect ? effect->Type : 0;
}

bool hasShield(LocalServer& server)
{
    return std::ranges::any_of(server.data<Bonuses>("CityBuff").ends, [&](const auto& each) {
        return each.second > server.now() && typeOf(each.first) == kShield;
    });
}

static void tellBonuses(LocalServer& server)
{
    auto& own = server.data<Bonuses>("CityBuff");
    CMSG_STATUS_INFO all;
    std::erase_if(own.ends, [&](auto& each) { return each.second <= server.now(); });
    for (const auto& [buff, end] : own.ends)
        all.buffs.push_back(
            {.buffId = buff, .value = own.lengths[buff], .secondsLeft = int32_t(end - server.now())});
    server.push(all);
}

void endShield(LocalServer& server)
{
    auto& ends = server.data<Bonuses>("CityBuff").ends;
    if (!std::erase_if(ends, [](const auto& each) { return typeOf(each.first) == kShield; })) return;
    tellBonuses(server);
    tellCastles(server);
}

static void tellWhenOver(LocalServer& server, int32_t id, int64_t end) // or the game would count on it
{
    server.later(double(end - server.now()), [&server, id] {
        tellBonuses(server);
        takeOffLentSkin(server);
        if (typeOf(id) == kShield) tellCastles(server);
        if (typeOf(id) == kGathering) Marches(server).camps.changePace();
    });
}

int64_t endOfBonus(LocalServer& server, int32_t buff)
{
    const int64_t end = lookUp(server.data<Bonuses>("CityBuff").ends, buff, int64_t(0));
    return end > server.now() ? end : 0;
}

static const EffectSource s_bonusEffects([](LocalServer& server) {
    std::vector<int> effects;
    for (const auto& [id, end] : server.data<Bonuses>("CityBuff").ends)
        if (const auto* buff = end > server.now() ? CBuffConfig::singleton().getBuff(id) : nullptr)
            effects.insert(effects.end(), buff->EffectID.begin(), buff->EffectID.end());
    return effects;
});

void beginBonus(LocalServer& server, int32_t id, int32_t count)
{
    const auto* buff = CBuffConfig::singleton().getBuff(id);
    if (!buff) return;
    auto& own = server.data<Bonuses>("CityBuff");
    int64_t& end = own.ends[id];
    end = std::max(end, server.now()) + int64_t(buff->Time) * count;
    own.lengths[id] = int32_t(end - server.now());
    tellWhenOver(server, id, end);
    tellBonuses(server);
    if (typeOf(id) == kGathering) Marches(server).camps.changePace();
    if (typeOf(id) != kShield) return;
    openPrison(server);
    tellCastles(server);
}

void useBonusItem(LocalServer& server, int32_t itemId, int32_t count)
{
    enum { kCityBonus = 2, kLeagueBonus = 34 }; // types
    const auto* item = ItemConfig::singleton().getItemInofByID(itemId);
    if (!item || (item->Type != kCityBonus && item->Type != kLeagueBonus)) return;
    server.push(CMSG_STATUS_TIP{.itemId = itemId});
    beginBonus(server, item->Value, count);
}

static Responder cityBuff([](LocalServer& server) {
    server.onEnter([&] {
        tellBonuses(server);
        for (const auto& [id, end] : server.data<Bonuses>("CityBuff").ends)
            tellWhenOver(server, id, end);
    });
    server.on<CMSG_CITY_BUFF_USE>([&](auto& request) {
        if (spendItems(server, request.itemId, request.count))
            useBonusItem(server, request.itemId, request.count);
    });
    server.on<CMSG_CITY_BUFF_GET_USE>([&](auto& request) {
        const auto* bonus = CCityPlusConfig::singleton().getCityPlusData(request.buffId);
        if (!bonus) return;
        for (const auto& [item, shop] : bonus->items) { // others sell it, too
            const auto* offer = CItemShopConfig::singleton().getItemShopCfgInfoByID(shop);
            if (offer && item == request.itemId && !spend(server, {offer->priceType, offer->priceValue}))
                return server.push(CMSG_CITY_BUFF_GET_USE_RETURN{.result = 2});
        }
        server.push(CMSG_CITY_BUFF_GET_USE_RETURN{.result = 1});
        useBonusItem(server, request.itemId, request.count);
    });
});
