#include "Config/Xml/League.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Map/Raids.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchSpeed.h"

// What the league has put on the map: it grows until it stands, then members defend it, gather there or store.

namespace {

constexpr int kGrowth = 10; // a second
constexpr uint64_t kValueRate = kGrowth * 10'000'000ull;
constexpr uint64_t kFirstId = 64001;
constexpr int kStorehouse = 4, kMine = 2;

struct FortSieges {
    std::map<uint64_t, int64_t> taken; // since when the Sour Grapes are there, by fort
    std::set<uint64_t> damaged;        // by them; they are repaired
};

const auto* rowOf(const LeagueFort& fort)
{
    return Alliance_territoryXml::singleton().getCellByKey(fort.territoryId);
}

uint32_t valueOf(
    LocalServer& server, const LeagueFort& fort,
    int64_t now) // it grows until it stands, and burns while others have it
{
    constexpr int kLeast = 100, kBurns = 1; // a second
    const auto* row = rowOf(fort);
    const int64_t most = row ? row->building_value_max : 10'000;
    if (const auto* since = lookUp(server.data<FortSieges>("FortSieges").taken, fort.id))
        return uint32_t(std::max<int64_t>(kLeast, fort.value - (now - *since) * kBurns));
    return uint32_t(std::min(most, fort.value + (fort.sinceSec ? now - fort.sinceSec : 0) * kGrowth));
}

int64_t endOfBuilding(const LeagueFort& fort)
{
    const auto* row = rowOf(fort);
    return row ? fort.sinceSec + (int64_t(row->building_value_max) - fort.value) / kGrowth : 0;
}

struct Goods { // of a cart, by resource: what it carries, and what it is to bring
    std::map<int32_t, int64_t> load, wanted;
};

struct StoreCarts {
    std::map<int64_t, Goods> goods; // by march
};

struct Digging { // the player's troops in the league's mine
    int64_t beginSec = 0, endSec = 0, load = 0;
    int resource = 0;
    int64_t seconds() const { return std::max<int64_t>(1, endSec - beginSec); }
};

int64_t secondsToDig(LocalServer& server) // as long as troops find something
{
    constexpr int64_t kUsualSec = 600, kUsualPace = 100;
    return kUsualSec * kUsualPace / std::max(1u, gatheredASecond(server));
}

Digging diggingOf(LocalServer& server, const Stay& stay) // its load is 0 if it is none
{
    const auto* fort = stay.march.kind == kMarchDefendFort ? fortOf(server, stay.march.target) : nullptr;
    const auto* row = fort ? rowOf(*fort) : nullptr;
    if (!row || row->building_type != kMine) return {};
    const int64_t stock = row->resource - lookUp(server.data<LeagueForts>("LeagueForts").dug, row->ID, 0);
    const int64_t begin = stay.endSec ? stay.startSec : std::max(stay.startSec, endOfBuilding(*fort));
    return {
        begin, stay.endSec ? stay.endSec : begin + secondsToDig(server),
        std::min(stock, loadOf(server, stay.march, row->resource_type)), row->resource_type};
}
Digging diggingAt(LocalServer& server, const LeagueFort& fort)
{
    for (const auto& [queue, stay] : server.data<Travels>("Travels").camping)
        if (stay.march.target == int64_t(fort.id)) return diggingOf(server, stay);
    return {};
}

int64_t dugBy(LocalServer& server, const Digging& digging)
{
    const int64_t seconds = digging.seconds();
    return digging.load * std::clamp<int64_t>(server.now() - digging.beginSec, 0, seconds) / seconds;
}

void sendTroopsHome(LocalServer& server, const LeagueFort& fort) // the player's
{
    Marches(server).callBackFrom(kMarchDefendFort, int64_t(fort.id));
}

int64_t strengthIn(LocalServer& server, const LeagueFort& fort) // of the troops that are there
{
    double sum = 0;
    for (const auto& one : defendersOf(server, kMarchDefendFort, int64_t(fort.id)))
        for (const auto& army : one.armies)
            sum += one.arriveTime ? 0 : strengthOf(army);
    return int64_t(sum);
}

SLeagueBuildSynInfoBase describe(LocalServer& server, const LeagueForts& all, const LeagueFort& fort)
{
    const auto* row = rowOf(fort);
    const auto most = uint32_t(row ? row->building_value_max : 10'000),
               value = valueOf(server, fort, server.now());
    enum { kGrows = 1, kIsRepaired, kStands }; // states
    const bool isTaken = holderOfFort(server, int64_t(fort.id)) == FortHolder::Grapes,
               isDamaged = server.data<FortSieges>("FortSieges").damaged.contains(fort.id);
    SLeagueBuildSynInfoBase building{
        .buildingId = fort.id,
        .ownerLeagueId = ownLeague(server).id,
        .occupierLeagueId = isTaken ? uint64_t(County::kGrapes.id) : ownLeague(server).id,
        .territoryId = fort.territoryId,
        .posX = fort.x,
        .posY = fort.y,
        .strengthValue = strengthIn(server, fort),
        .buildingValue = value,
        .valueRate = isTaken ? kValueRate / kGrowth
            : value < most   ? kValueRate
                             : 0,
        .buildState = uint8_t(
            isTaken || value >= most ? kStands
                : isDamaged          ? kIsRepaired
                                     : kGrows),
        .stateTime = uint64_t(server.now()),
        .leagueShortName = ownLeague(server).shortName};
    for (const auto& [resource, amount] : all.stored)
        if (row && row->building_type == kStorehouse) building.storedAmount += uint64_t(amount);
    if (row && row->building_type == kMine) {
        const Digging digging = diggingAt(server, fort);
        const int64_t left = row->resource - lookUp(all.dug, row->ID, 0) - dugBy(server, digging);
        building.storedAmount = uint64_t(std::max<int64_t>(0, left)) * 100;
        if (digging.beginSec <= server.now() && server.now() < digging.endSec)
            building.collectSpeed = uint64_t(digging.load * 100 / digging.seconds());
    }
    return building;
}

} // namespace

static const EffectSource s_landEffects( // of the land where the castle stands
    [](LocalServer& server) {
        std::vector<int> effects;
        const auto& home = server.data<Travels>("Travels");
        for (const LeagueFort& fort : server.data<LeagueForts>("LeagueForts").forts) {
            const auto* row = rowOf(fort);
            const bool stands = fort.sinceSec && endOfBuilding(fort) <= server.now();
            if (!row || !stands || holderOfFort(server, int64_t(fort.id)) == FortHolder::Grapes) continue;
            const int x = fort.x - row->range / 2 + 1, y = fort.y - row->range / 2 + 1; // as the map shows it
            if (home.castleX < x || home.castleX >= x + row->range || home.castleY < y ||
                home.castleY >= y + row->range)
                continue;
            for (const auto* buff : Alliance_buffXml::singleton().getDataArr())
                if (buff->BuildID == fort.territoryId / 100) effects.push_back(buff->buffeffect);
        }
        return effects;
    },
    false);

const LeagueFort* fortOf(LocalServer& server, int64_t id)
{
    for (const LeagueFort& fort : server.data<LeagueForts>("LeagueForts").forts)
        if (int64_t(fort.id) == id) return &fort;
    return nullptr;
}

const LeagueFort* fortAt(LocalServer& server, int x, int y)
{
    for (const LeagueFort& fort : server.data<LeagueForts>("LeagueForts").forts)
        if (fort.x == x && fort.y == y) return &fort;
    return nullptr;
}

bool paceDigging(LocalServer& server, Stay& stay)
{
    const Digging digging = diggingOf(server, stay);
    if (!digging.beginSec) return false;
    const int64_t now = server.now(), seconds = secondsToDig(server);
    stay.startSec = digging.beginSec, stay.endSec = digging.endSec;
    if (stay.endSec <= now || seconds == digging.seconds()) return true;
    if (stay.startSec < now) stay.startSec = now - (now - stay.startSec) * seconds / digging.seconds();
    stay.endSec = stay.startSec + seconds;
    return true;
}

void bringFromMine(LocalServer& server, const Stay& stay)
{
    constexpr int kGatherReport = 41, kOfLeague = 1;
    const Digging digging = diggingOf(server, stay);
    const int64_t dug = dugBy(server, digging);
    if (!dug) return;
    server.earn(digging.resource, dug);
    if (digging.resource == kAttrFood) countFood(server, dug);
    countHarvest(server, digging.resource, dug);
    const LeagueFort& mine = *fortOf(server, stay.march.target);
    server.data<LeagueForts>("LeagueForts").dug[mine.territoryId] += dug;
    Json::Value letter;
    letter["ucResourceType"] = kOfLeague, letter["nResourceID"] = mine.territoryId;
    letter["nValue"] = Json::Int64(dug), letter["serverid"] = homeServer(server);
    letter["nResourcePosX"] = mine.x, letter["nResourcePosY"] = mine.y;
    report(server, kGatherReport, writeJson(letter), {}, std::min(server.now(), digging.endSec));
}

static void tellStore(LocalServer& server)
{
    const auto& all = server.data<LeagueForts>("LeagueForts");
    CMSG_STOREHOUSE_INFO_RETURN store{.storehouseValue = uint64_t(all.storedToday)};
    CMSG_UPDATE_lEAGUE_BUILD_STORENUM sum;
    for (const auto& [resource, amount] : all.stored) {
        store.contents.push_back({resource, amount});
        sum.storedAmount += uint64_t(amount);
    }
    server.push(store);
    server.push(sum);
}

static int64_t roomInStore(LocalServer& server) // today
{
    const auto& all = server.data<LeagueForts>("LeagueForts");
    const auto* row = Alliance_warehouseXml::singleton().getCellByKey(castleOf(server));
    if (!row) return 0;
    int64_t sum = 0;
    for (const auto& [resource, amount] : all.stored)
        sum += amount;
    return std::min(row->resource_num - all.storedToday, row->resource_max - sum);
}

void exchangeGoods(LocalServer& server, const March& cart)
{
    auto& all = server.data<LeagueForts>("LeagueForts");
    Goods& goods = server.data<StoreCarts>("StoreCarts").goods[cart.id];
    const auto* fort = fortOf(server, cart.target);
    const auto* row = fort ? rowOf(*fort) : nullptr;
    if (!row || row->building_type != kStorehouse)
        return goods.wanted.clear(); // gone meanwhile: all comes back
    for (const auto& [resource, amount] : std::exchange(goods.load, {}))
        all.stored[resource] += amount, all.storedToday += amount;
    for (const auto& [resource, amount] : std::exchange(goods.wanted, {})) {
        const int64_t taken = std::min(amount, all.stored[resource]);
        all.stored[resource] -= taken;
        goods.load[resource] = taken;
    }
    tellStore(server);
}

void unloadGoods(LocalServer& server, int64_t cart)
{
    const auto goods = server.data<StoreCarts>("StoreCarts").goods.extract(cart);
    if (!goods) return;
    for (const auto& [resource, amount] : goods.mapped().load)
        server.earn(resource, amount);
}

void tellForts(LocalServer& server)
{
    const auto& all = server.data<LeagueForts>("LeagueForts");
    CMSG_LEAGUEBUILD_SYNC map{.serverId = homeServer(server)};
    for (const LeagueFort& fort : all.forts)
        map.buildings.push_back(describe(server, all, fort));
    server.push(map);
}

FortHolder holderOfFort(LocalServer& server, int64_t id)
{
    return server.data<FortSieges>("FortSieges").taken.contains(uint64_t(id)) ? FortHolder::Grapes
                                                                              : FortHolder::League;
}

static void tellFort(LocalServer& server, int64_t id)
{
    if (const LeagueFort* fort = fortOf(server, id))
        server.push(CMSG_UPDATE_LEAGUEBUILD{
            .building = describe(server, server.data<LeagueForts>("LeagueForts"), *fort)});
    tellForts(server);
}

static void awaitEndOfBuilding(LocalServer& server, const LeagueFort& fort)
{
    const int64_t left = endOfBuilding(fort) - server.now();
    if (left < 0) return;
    server.later(double(left + 1), [&server, id = int64_t(fort.id)] { // it stands
        tellFort(server, id);
    });
}

void passFort(LocalServer& server, int64_t id, FortHolder to, int64_t sec)
{
    auto& sieges = server.data<FortSieges>("FortSieges");
    for (LeagueFort& fort : server.data<LeagueForts>("LeagueForts").forts) {
        if (int64_t(fort.id) != id || holderOfFort(server, id) == to) continue;
        fort.value = valueOf(server, fort, sec);
        if (to == FortHolder::Grapes) {
            sendTroopsHome(server, fort);
            sieges.taken[fort.id] = sec;
        } else {
            sieges.taken.erase(fort.id), sieges.damaged.insert(fort.id);
            fort.sinceSec = sec;
            awaitEndOfBuilding(server, fort);
        }
    }
    tellFort(server, id);
}

static Responder leagueBuildings([](LocalServer& server) {
    auto& all = server.data<LeagueForts>("LeagueForts");
    server.onNewDay([&] { all.storedToday = 0; });
    const auto strength = [&] {
        int64_t sum = 0;
        for (const LeagueFort& fort : all.forts)
            sum += strengthIn(server, fort);
        return sum;
    };
    const auto told = std::make_shared<int64_t>(-1); // -1: he has never been in the game
    const auto tell = [&, told, strength] {
        CMSG_SELF_LEAGUEBUILD_SYNC own;
        for (const LeagueFort& fort : all.forts)
            own.buildings.push_back(describe(server, all, fort));
        server.push(own);
        for (const LeagueFort& fort : all.forts) // the whole list has no room for who is there
            if (holderOfFort(server, int64_t(fort.id)) == FortHolder::Grapes)
                tellFort(server, int64_t(fort.id));
        *told = strength();
    };
    server.onChanged([&server, told, strength, tell] { // troops come and go
        if (*told >= 0 && *told != strength()) tell(), tellForts(server);
    });
    server.onEnter([&, tell] {
        for (LeagueFort& fort : all.forts) {
            if (!fort.sinceSec) fort.sinceSec = server.now(); // half built when the game begins
            awaitEndOfBuilding(server, fort);
        }
        tell();
    });
    onNewLeague(
        server,
        [&] {
            for (const LeagueFort& fort : all.forts)
                sendTroopsHome(server, fort);
            for (const auto& [resource, amount] : all.stored) // what he has put there stays his
                server.earn(resource, amount);
            const int64_t storedToday = all.storedToday;
            server.data<FortSieges>("FortSieges") = {};
            all = isSpoon(server) && !server.isNewPlayer ? LeagueForts() : LeagueForts::ofNewPlayer();
            all.stored.clear();
            all.storedToday = storedToday; // he puts no more into the next one
        },
        tell);
    server.on<CMSG_LEAGUE_BUILDING_OPERAT_REQUEST>([&](auto& request) {
        constexpr int kBuild = 1;
        CMSG_LEAGUE_BUILDING_OPERAT_RETURN reply{.operation = request.operation, .result = 1};
        reply.building.territoryId = request.territoryId;
        if (request.operation == kBuild) {
            if (std::ranges::count(all.forts, request.territoryId, &LeagueFort::territoryId))
                return server.push(CMSG_LEAGUE_BUILDING_OPERAT_RETURN{.operation = kBuild}); // it is there
            const uint64_t id = all.forts.empty() ? kFirstId : all.forts.back().id + 1;
            all.forts.push_back({id, request.territoryId, request.posX, request.posY, 100, server.now()});
            reply.building = describe(server, all, all.forts.back());
            awaitEndOfBuilding(server, all.forts.back());
            server.push(reply);
            server.push(CMSG_ADD_LEAGUEBUILD{.building = reply.building}); // with its growth
            addNews(
                server, LeagueNews::Build, {{"name", playerName(server)}, {"index_id", request.territoryId}});
            return tellForts(server);
        }
        for (const LeagueFort& fort : all.forts) {
            if (fort.territoryId != request.territoryId) continue;
            sendTroopsHome(server, fort);
            auto& sieges = server.data<FortSieges>("FortSieges");
            sieges.taken.erase(fort.id), sieges.damaged.erase(fort.id);
            server.push(CMSG_DELETE_LEAGUEBUILD{.buildingIds = {fort.id}});
            server.push(
                CMSG_OBJECT_LEAVE_SCENE{.objectId = int64_t(fort.id), .serverId = homeServer(server)});
        }
        std::erase_if(all.forts, [&](const auto& fort) { return fort.territoryId == request.territoryId; });
        all.dug.erase(request.territoryId);
        server.push(reply);
        addNews(
            server, LeagueNews::Remove, {{"name", playerName(server)}, {"index_id", request.territoryId}});
    });
    server.on<CMSG_LEAGUE_BUILDING_DETAIL_REQUEST>([&](auto& request) {
        for (const LeagueFort& fort : all.forts) {
            if (fort.territoryId != request.territoryId) continue;
            const auto building = describe(server, all, fort);
            const auto* row = rowOf(fort);
            const bool isMine = row && row->building_type == kMine;
            CMSG_LEAGUE_BUILDING_DETAIL_RETURN reply{
                .territoryId = fort.territoryId,
                .buildingValue = building.buildingValue,
                .strengthValue = building.strengthValue,
                .valueRate = building.valueRate,
                .stateTime = building.stateTime,
                .occupierLeagueId = building.occupierLeagueId,
                .buildState = building.buildState,
                .storedAmount = building.storedAmount,
                .secondAmount = isMine ? building.collectSpeed : uint64_t(all.storedToday)};
            for (const auto& one : defendersOf(server, kMarchDefendFort, int64_t(fort.id))) {
                reply.queueList.push_back(
                    {.playerId = uint64_t(one.playerId),
                     .marchQueueId = one.exValue,
                     .headId = one.headId,
                     .playerName = one.playerName,
                     .leagueShortName = describeLeagueOf(server, uint64_t(one.playerId)).shortName,
                     .armies = one.armies});
                for (const auto& army : one.armies)
                    reply.defendingSoldiers += army.soldierCount;
            }
            server.push(reply);
        }
    });
    server.on<CMSG_STOREHOUSE_INFO_REQUEST>([&](auto&) { tellStore(server); });
    auto& carts = server.data<StoreCarts>("StoreCarts").goods;
    // Null: one is on its way there, or nothing is there.
    const auto sendCart = [&](uint8_t kind, uint16_t x, uint16_t y) -> Goods* {
        auto& travels = server.data<Travels>("Travels");
        const auto* store = fortAt(server, x, y);
        const auto goesThere = [](const March& march) {
            return isOneOf(march.kind, {kMarchStore, kMarchFetch});
        };
        if (!store || std::ranges::any_of(travels.marches, goesThere)) return nullptr;
        const int64_t id = ++travels.lastMarch;
        Marches(server).leave({.id = id, .target = int64_t(store->id), .kind = kind, .toX = x, .toY = y});
        return &carts[id];
    };
    constexpr uint8_t kNotNow = 3;
    server.on<CMSG_STORE_RESOURCE_REQUEST>([&, sendCart](auto& request) {
        constexpr uint8_t kDone = 1, kFull = 2;
        int64_t sum = 0;
        bool hasAll = true;
        for (const auto& [resource, amount] : request.resources)
            sum += amount, hasAll = hasAll && amount > 0 && amount <= server.has(int(resource));
        if (hasAll && sum > roomInStore(server))
            return server.push(CMSG_STORE_RESOURCE_RETURN{.result = kFull});
        Goods* goods = hasAll ? sendCart(kMarchStore, request.posX, request.posY) : nullptr;
        server.push(CMSG_STORE_RESOURCE_RETURN{.result = goods ? kDone : kNotNow});
        if (!goods) return;
        for (const auto& [resource, amount] : request.resources) {
            server.earn(int(resource), -amount);
            goods->load[int32_t(resource)] = amount;
        }
    });
    server.on<CMSG_GET_LEAGUEBUILD_RESOURCE_REQUEST>([&, sendCart](auto& request) {
        Goods* goods = sendCart(kMarchFetch, request.posX, request.posY);
        if (!goods) return server.push(CMSG_STORE_RESOURCE_RETURN{.result = kNotNow});
        for (const auto& [resource, amount] : request.resources)
            goods->wanted[int32_t(resource)] = amount;
    });
    server.on<CMSG_LEAGUE_BUILD_COLLECT_TIME_REQUEST>([&](auto& request) {
        const auto* fort = fortAt(server, request.posX, request.posY);
        const Digging digging = fort ? diggingAt(server, *fort) : Digging();
        server.push(CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN{
            .endTime = uint64_t(digging.endSec), .duration = int32_t(digging.seconds())});
    });
    server.on<CMSG_QUERY_lEAGUE_BUILD_DESTORY_INFO>([&](auto& request) { // when nothing would be left
        const auto* fort = fortAt(server, request.posX, request.posY);
        const auto* row = fort ? rowOf(*fort) : nullptr;
        if (!row) return;
        const uint32_t left = valueOf(server, *fort, server.now());
        const bool burns = holderOfFort(server, int64_t(fort->id)) == FortHolder::Grapes;
        server.push(CMSG_SYNC_lEAGUE_BUILD_DESTORY_INFO{
            .posX = request.posX,
            .posY = request.posY,
            .endTime = burns ? uint64_t(server.now() + left) : 0,
            .valueLeft = left,
            .fullValue = uint32_t(row->building_value_max)});
    });
});
