#include "Config/Buff.h"
#include "Config/City.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/ItemUse.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/League/LeagueStatusMsg.h"

namespace {
struct Bonuses {
    std::map<int32_t, int64_t> ends; // seconds, by buff
    std::map<int32_t, int32_t> lengths;
    std::map<int32_t, int64_t> rests; // until when none of them can be used, by buff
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

static void tellRests(LocalServer& server)
{
    CMSG_STATUS_EXTRA_INFO all;
    for (const auto& [buff, end] : server.data<Bonuses>("CityBuff").rests)
        if (end > server.now()) all.coolDowns.push_back({buff, int32_t(end - server.now())});
    server.push(all);
}

static bool rests(LocalServer& server, int32_t itemId)
{
    const auto* item = ItemConfig::singleton().getItemInofByID(itemId);
    return item && lookUp(server.data<Bonuses>("CityBuff").rests, item->Value, int64_t(0)) > server.now();
}

void endShield(LocalServer& server)
{
    constexpr int64_t kRestSec = 600;
    auto& own = server.data<Bonuses>("CityBuff");
    const auto isShield = [](const auto& each) { return typeOf(each.first) == kShield; };
    for (const auto& [buff, end] : own.ends)
        if (typeOf(buff) == kShield) own.rests[buff] = server.endOfWork(kRestSec);
    if (!std::erase_if(own.ends, isShield)) return;
    tellRests(server);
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

enum { kCityBonus = 2, kLeagueBonus = 34 }; // types of items

static std::vector<LeagueStatusInfo> leagueBonuses(LocalServer& server)
{
    const auto& own = server.data<Bonuses>("CityBuff");
    std::vector<LeagueStatusInfo> all;
    for (const auto& [id, item] : ItemConfig::singleton().rows)
        if (const int64_t end = item.Type == kLeagueBonus ? endOfBonus(server, item.Value) : 0)
            all.push_back({item.Value, lookUp(own.lengths, item.Value, 0), end});
    return all;
}

void useBonusItem(LocalServer& server, int32_t itemId, int32_t count)
{
    const auto* item = ItemConfig::singleton().getItemInofByID(itemId);
    if (!item || (item->Type != kCityBonus && item->Type != kLeagueBonus)) return;
    server.push(CMSG_STATUS_TIP{.itemId = itemId});
    beginBonus(server, item->Value, count);
    for (const LeagueStatusInfo& bonus : leagueBonuses(server)) // all members have it now
        if (bonus.buffId == item->Value) server.push(CMSG_LEAGUE_UPDATE_STATUS_RETURN{.buff = bonus});
}

static Responder cityBuff([](LocalServer& server) {
    onNewLeague(server, [&] { // the former one's stay there
        auto& ends = server.data<Bonuses>("CityBuff").ends;
        for (const LeagueStatusInfo& bonus : leagueBonuses(server))
            ends.erase(bonus.buffId);
    });
    server.on<CMSG_LEAGUE_STATUS_REQUEST>(
        [&](auto&) { server.push(CMSG_LEAGUE_STATUS_RETURN{.buffs = leagueBonuses(server)}); });
    server.onEnter([&] {
        tellBonuses(server);
        tellRests(server);
        for (const auto& [id, end] : server.data<Bonuses>("CityBuff").ends)
            tellWhenOver(server, id, end);
    });
    server.on<CMSG_CITY_BUFF_USE>([&](auto& request) {
        if (!rests(server, request.itemId) && spendItems(server, request.itemId, request.count))
            useBonusItem(server, request.itemId, request.count);
    });
    server.on<CMSG_CITY_BUFF_GET_USE>([&](auto& request) {
        const auto* bonus = CCityPlusConfig::singleton().getCityPlusData(request.buffId);
        if (!bonus || rests(server, request.itemId)) return;
        for (const auto& [item, shop] : bonus->items) { // others sell it, too
            const auto* offer = CItemShopConfig::singleton().getItemShopCfgInfoByID(shop);
            if (offer && item == request.itemId && !spend(server, {offer->priceType, offer->priceValue}))
                return server.push(CMSG_CITY_BUFF_GET_USE_RETURN{.result = 2});
        }
        server.push(CMSG_CITY_BUFF_GET_USE_RETURN{.result = 1});
        useBonusItem(server, request.itemId, request.count);
    });
});
