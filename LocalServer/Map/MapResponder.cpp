/*
 * Answers what a player asks of and does on the map, and keeps his view current while he looks on.
 * The responder at the end registers all handlers around one shared Marches: answerLooking picks
 * the map to show and tells what stands there, answerMarching hands orders for armies to Marches.
 * Lasting state lives in the server's data (Travels, Kingdom, SeenMap); a handler changes it first
 * and then tells the affected part again. Timers start when the player enters, and those for
 * visitors, dominions and cannons set themselves anew each time they fire.
 */
#include "Base/WordFilters.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/EventHub.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/ItemUse.h"
#include "LocalServer/Map/Attackers.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Map/Migration.h"
#include "LocalServer/Store/Goods.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/League/LeagueBossMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBossMsg.h"
#include "Protocol/Map/MarchMsg.h"

// What a player sees and does on the map of the kingdom, and looks at next door.

static int64_t openTime(LocalServer& server) // the fight for the holy places began with the server
{
    // The opening is counted back from the end of the event's period: an end at 10,000 with a
    // war_time of 3,600 gives 6,400. Without a row in the table it is 0.
    constexpr int kHolyPlaces = 638;
    const auto* event = DominiondefendbaseXml::singleton().getCellByIndex(0);
    return event ? periodOf(server, kHolyPlaces).end - event->war_time : 0;
}

void tellServers(LocalServer& server)
{
    const auto& kingdom = server.data<Kingdom>("Kingdom");
    server.push(CMSG_SYNC_SERVER_INFO_LIST{
        .servers = {
            {.serverId = homeServer(server),
             .bannerId = kingdom.banner,
             .serverName = nameToTell(server, kingdom.name),
             .kingName = kingOf(server).name,
             .openTime = openTime(server)},
            {.serverId = serverNextDoor(server),
             .bannerId = kingdom.bannerNextDoor,
             .serverName = nameToTell(server, kingdom.nameNextDoor),
             .kingName = kingNextDoor().name,
             .openTime = openTime(server)}}});
    // These times go out for his own kingdom only, as he can't rename the one next door.
    server.push(CMSG_SYNC_SERVER_NAME_FLAG_SET_TIME{
        .nameSetTime = kingdom.nameSetSec, .flagSetTime = kingdom.bannerSetSec});
}

// Tells the whole kingdom at once, whatever tile the player looks at.
static void tellKingdom(LocalServer& server)
{
    const auto& own = server.data<Travels>("Travels");
    tellCastles(server);
    tellFields(server, own);
    tellMonsters(server, own);
    tellDominions(server);
    tellVisitors(server, own);
    tellNeighbour(server);
    tellAttackers(server);
}

static void tellMap(LocalServer& server, uint32_t map)
{
    // The order matters. His own kingdom comes first, then tellEmperorMap may claim the map by
    // returning true. The battlefield is tried only if his castle stands on that map. Whatever
    // number is left over is shown as the kingdom next door.
    if (map == homeServer(server))
        tellKingdom(server);
    else if (!tellEmperorMap(server, map) && (map != mapOfCastle(server) || !tellBattlefield(server)))
        tellOtherKingdom(server, map);
}

// Of the shop, at once, or out of the bag. 0: there is none; else the item that it is.
static int spendItem(LocalServer& server, int id, bool buys)
{
    // From the bag, the id is the item itself. In the shop it is the number of an offer, and the
    // item is the offer's valueType, so callers have to go on with the result and not with the id
    // they passed.
    if (!buys) return spendItems(server, id, 1) ? id : 0;
    const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(id);
    return payForGoods(server, good, 1) ? good->valueType : 0;
}

static void settle(LocalServer& server, uint16_t x, uint16_t y)
{
    // The new place is stored before anything is told, because the map is built from the stored
    // state. What is told is the map the castle stands on, even if the player was looking at
    // another.
    auto& own = server.data<Travels>("Travels");
    own.castleX = x, own.castleY = y;
    server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = x, .tileY = y});
    tellMap(server, mapOfCastle(server));
}

static void moveCastle(LocalServer& server, const CMSG_MOVE_CASTLE& request)
{
    // Paying comes first: if no item could be spent, the castle stays where it is.
    if (!spendItem(server, int(request.itemId), request.buyFlag)) return;
    settle(server, request.tileX, request.tileY);
}

// The unnumbered ones count on from the one before: kHorn is 10304 and kHorse 10312.
enum { kCastleOnWheels = 10303, kHorn, kBoots = 10311, kHorse }; // items

static void blowHorn(LocalServer& server)
{
    // Relies on the order of the march kinds: those below kMarchHome are still on their way out or
    // at their target, and one such army is enough to call all back.
    const auto goesOut = [](const March& march) { return march.kind < kMarchHome; };
    if (std::ranges::any_of(armiesOut(server.data<Travels>("Travels")), goesOut))
        Marches(server).callAllBack();
    else
        addItems(server, kHorn, 1); // all are coming already: he keeps it
}

void moveElsewhere(LocalServer& server)
{
    // On each map they are dry land, and nothing stands there.
    static constexpr std::pair<uint16_t, uint16_t> kFreePlaces[] = {{655, 641}, {638, 615}, {612, 640}};
    // The remainder of x picks the next place, and the three x are chosen to form a ring: 655
    // leaves 1 and leads to 638, 638 leaves 2 and leads to 612, 612 leaves 0 and leads to 655.
    // Whoever changes a place must keep this, or the castle could be moved to where it already
    // stands.
    const int next = server.data<Travels>("Travels").castleX % 3; // from each of them to another
    settle(server, kFreePlaces[next].first, kFreePlaces[next].second);
}

void useTravelItem(LocalServer& server, int32_t item)
{
    if (item == kHorn) blowHorn(server);
    if (item == kCastleOnWheels) moveElsewhere(server);
}

static void useItem(LocalServer& server, Marches& marches, const CMSG_MARCH_USE_ITEM& request)
{
    // Checked before spending, so that no item is lost on an army that is no longer out.
    if (!marches.isOut(request.marchId)) return; // it has arrived meanwhile
    const int item = spendItem(server, int(request.itemId), request.buyFlag);
    // A result of 0 means success; 1 comes with item 0, which matches no case below.
    server.push(CMSG_ANSWER_USE_SPECIAL_ITEM{.itemId = item, .result = uint8_t(!item)});
    switch (item) {
    case kHorn: return marches.callBack(request.marchId);
    case kBoots: return marches.speedUp(request.marchId, 25);
    case kHorse: return marches.speedUp(request.marchId, 50);
    }
}

static void answerMarching(LocalServer& server, const std::shared_ptr<Marches>& marches)
{
    server.on<CMSG_START_MARCH>([&server, marches](auto& request) {
        constexpr int kMoreAttacks = 129; // an effect of VIP levels
        March march{
            .target = request.targetId,
            .kind = request.marchType,
            .toX = request.tileX,
            .toY = request.tileY};
        march.troops.assign(request.heroes.begin(), request.heroes.end());
        // The second argument is the number of attacks: with marchMode set and an effect of 4 it
        // is 5, otherwise 1.
        marches->leave(march, request.marchMode ? int(effectOf(server, kMoreAttacks)) + 1 : 1);
    });
    server.on<CMSG_DRIVE_CAMEL_REQUEST>([&server, marches](auto& request) {
        auto& own = server.data<Travels>("Travels");
        March march{
            .target = request.objectId - kCamels,
            .kind = kMarchDriveCamel,
            .toX = uint16_t(request.posX),
            .toY = uint16_t(request.posY)};
        march.troops.assign(request.heroes.begin(), request.heroes.end());
        // Tested before the arrow is written, so a second order can't turn a camel that is already
        // being driven. Camels are kept here by their bare index: object 65,003 is camel 3.
        if (isDriven(own, uint32_t(march.target))) return; // one way at a time
        own.arrows[uint32_t(march.target)] = request.direction;
        marches->leave(march);
        tellVisitors(server, own);
    });
    server.on<CMSG_CANCEL_MARCH>([marches](auto& request) { marches->callBack(request.marchId); });
    server.on<CMSG_MARCH_USE_ITEM>([&, marches](auto& request) { useItem(server, *marches, request); });
    server.on<CMSG_START_DEFEND>([marches](auto& request) { marches->defend(request); });
    server.on<CMSG_BACK_DEFEND>([marches](auto& request) {
        for (const uint16_t queue : request.queueIds)
            marches->sendHome(queue);
    });
    server.on<CMSG_START_BUILDUP>([marches](auto& request) { marches->rallies.call(request); });
    server.on<CMSG_JOIN_BUILDUP>([marches](auto& request) { marches->rallies.join(request); });
    server.on<CMSG_EXIT_BUILDUP>(
        [marches](auto& request) { marches->rallies.leave(int64_t(request.buildupId)); });
    server.on<CMSG_QUERY_MARCH_ARMY_INFO>([marches](auto& request) { marches->tellArmy(request.marchId); });
    server.on<CMSG_SELF_MARCH_QUEUE_REQUEST>(
        [marches](auto& request) { marches->tellQueue(request.queueId); });
}

namespace {
// Shared by the handlers that change the view and the timer that fires.
struct Cannons {
    bool areSeen = false;
    int64_t shotSec = 0;
};
} // namespace

// In a war they fire whenever they are loaded, as the player sees.
static void awaitCannons(LocalServer& server, const std::shared_ptr<Cannons>& cannons)
{
    // At least 1, since the remainder below would otherwise divide by zero.
    const int loadingSec = std::max(1, CGlobalConfig::singleton().DominionAction.CannonAttackTime);
    const int64_t passedSec = server.now() - throneWar(server).beginSec;
    // Shots fall on whole multiples of the loading time since the war began: with 10 seconds
    // loading and 23 passed, the wait is 7. On an exact multiple it is the full 10, never 0.
    server.later(double(loadingSec - passedSec % loadingSec), [&server, cannons] {
        const int64_t sec = server.now();
        // Each entering starts another chain of timers, and all are due at the same seconds. The
        // first to fire notes the second; any other finds it noted and ends without setting itself
        // anew, so one chain remains.
        if (std::exchange(cannons->shotSec, sec) == sec) return; // who is there at midnight waits once more
        // The chain goes on even when nothing is shown, so the shots appear as soon as the player
        // looks there in a war.
        if (cannons->areSeen && !throneWar(server).safeUntil(sec)) tellCannons(server);
        awaitCannons(server, cannons);
    });
}

static void answerLooking(LocalServer& server, const std::shared_ptr<Marches>& marches)
{
    auto& view = server.data<SeenMap>("View");
    const auto cannons = std::make_shared<Cannons>();
    server.on<CMSG_ENABLE_VIEW>([&view, cannons](auto&) { view.map = 0, cannons->areSeen = false; });
    server.onEnter([&server, cannons] { awaitCannons(server, cannons); });
    // Serves both plain queries and looks at another server, as both requests carry a tile. His
    // camps are told only on the map where his castle stands.
    const auto tellAll = [&, marches, cannons](const auto& query) {
        constexpr int kThroneLand = 616;
        const uint32_t map = mapInView(server);
        tellMap(server, map);
        if (map == mapOfCastle(server)) marches->camps.tell();
        marches->tellIn(map);
        // Both coordinates have to be below 616, in his own kingdom: from (600, 615) he sees the
        // cannons, from (616, 600) he doesn't.
        cannons->areSeen =
            map == homeServer(server) && query.tileX < kThroneLand && query.tileY < kThroneLand;
        server.push(CMSG_QUERY_MAP_RESULT{});
    };
    server.on<CMSG_QUERY_MAP>(tellAll);
    server.on<CMSG_START_LOOK_OTHER_SERVER>([&view, tellAll](auto& request) {
        // Set before telling, because tellAll asks mapInView which map to tell. CMSG_ENABLE_VIEW
        // puts it back to 0.
        view.map = request.serverId;
        tellAll(request);
    });
    server.on<CMSG_REQUEST_MONSTER_POS>([&](auto& request) { findOnMap(server, request); });
    server.on<CMSG_QUERY_ALL_DOMINION_BATTLE>([&](auto&) { tellTrend(server); });
    server.on<CMSG_QUERY_ALL_DOMINION_OCCUPY>([&](auto&) { tellOccupation(server); });
    server.on<CMSG_QUERY_OTHER_SERVER_ALL_DOMINION_INFO>(
        [&](auto& request) { tellItsOccupation(server, uint32_t(request.serverId)); });
    server.on<CMSG_QUERY_NAME_INFO>([&](auto& request) {
        asResident(server, uint64_t(request.playerId), [&](const County::Resident& one) {
            server.push(CMSG_SYNC_NAME_INFO{
                .playerId = one.id, .playerName = one.name, .leagueShortName = one.league.shortName});
        });
    });
}

static int priceOfFight(int64_t bought) // one more that invaders reward; negative: none is sold
{
    constexpr int kWithInvaders = 2;
    // The first fitting row wins, so the rows have to stand by rising Limit. With limits 2 and 5,
    // the first two purchases cost the first price, the next three the second, and then none is
    // sold.
    for (const auto* row : ConsumptionXml::singleton().getDataArr())
        if (row->type == kWithInvaders && bought < row->Limit) return row->Price;
    return -1;
}

static const AnubisXml::Head* guardianCalledBy(int item) // null: it calls nobody
{
    // A type without any row is passed over, so callers may use its first row without a test.
    for (const auto* type : AnubisXml::singleton().getDataArr())
        if (type->callitem.id == item && type->getCellByIndex(0)) return type;
    return nullptr;
}

static void awaitVisitors(LocalServer& server) // the player may look on
{
    // The end is asked anew each round, so every wait leads to the end of the visit then running.
    server.later(double(endOfVisit(server) - server.now()), [&server] {
        tellVisitors(server, server.data<Travels>("Travels"));
        awaitVisitors(server);
    });
}

// Dominions become safe, or are no longer, while the player looks on.
static void awaitSafety(LocalServer& server)
{
    constexpr int64_t kTurnSec = kHourSec / 2;
    // Wakes at each half hour, or earlier when the war for the throne ends: at second 4,000 the
    // next turn is 1,400 away, but a war ending in 600 shortens the wait to 600. A war already
    // over is ignored.
    const int64_t now = server.now(), turn = kTurnSec - now % kTurnSec, war = throneWar(server).endSec - now;
    server.later(double(war > 0 ? std::min(turn, war) : turn), [&server] {
        tellDominions(server);
        tellTrendCount(server);
        awaitSafety(server);
    });
}

// Only takes the guardian off the player's screen; its entry in Travels stays.
static void awaitEndOfGuardian(LocalServer& server, int64_t id, int64_t endSec)
{
    server.later(double(endSec - server.now()), [&server, id] {
        server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = id, .serverId = homeServer(server)});
    });
}

static Responder map([](LocalServer& server) {
    // The handlers may keep references to this data, as the server owns it. The Marches is local
    // to this function, so each handler that needs it holds its own share.
    auto& own = server.data<Travels>("Travels");
    const auto marches = std::make_shared<Marches>(server);
    server.onNewDay([&] {
        own.rewardedFights = own.boughtFights = 0;
        own.guardianFights.clear();
    });
    server.onEnter([&, marches] {
        tellServers(server);
        tellTrendCount(server);
        server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = own.castleX, .tileY = own.castleY});
        marches->goOn();
        awaitVisitors(server);
        awaitSafety(server);
        // Guardians whose time has run out are still listed, so they are skipped.
        for (const auto& [id, guardian] : own.guardians)
            if (guardian.endSec > server.now()) awaitEndOfGuardian(server, id, guardian.endSec);
    });
    answerLooking(server, marches);
    answerMarching(server, marches);
    // With moveMode set he moves to the kingdom next door, otherwise within the map for an item.
    server.on<CMSG_MOVE_CASTLE>(
        [&](auto& request) { request.moveMode ? migrate(server) : moveCastle(server, request); });
    server.on<CMSG_HOLY_PLACE_TIMES_CD_END>([marches](auto&) { marches->costs.regainAttacks(); });
    auto& kingdom = server.data<Kingdom>("Kingdom");
    server.on<CMSG_CHANGE_SERVER_FLAG_REQUEST>([&](auto& request) {
        const auto* banner = BannerInfoConfig::singleton().getBannerInfoCfg(int(request.bannerId));
        // An unknown banner ends it before any gold is taken.
        if (!banner) return;
        server.earn(kAttrGold, -banner->CostBanner);
        kingdom.banner = uint8_t(request.bannerId);
        kingdom.bannerSetSec = server.now();
        tellServers(server);
    });
    server.on<CMSG_CHANGE_SERVER_NAME_REQUEST>([&](auto& request) {
        // A name that the filter refuses costs nothing.
        if (!CNameFilterWords::singleton().allows(request.serverName)) return;
        server.earn(kAttrGold, -BannerInfoConfig::singleton().getChangeCountryNameCost());
        kingdom.name = request.serverName;
        kingdom.nameSetSec = server.now();
        tellServers(server);
    });
    server.on<CMSG_LEAGUE_BOSS_ITEM_USE_REQUEST>([&](auto& request) {
        const auto* type = guardianCalledBy(int(request.itemId));
        if (!type) return;
        const auto boss = uint32_t(type->getCellByIndex(0)->ID);
        if (!server.data<Bag>("Item").counts[int(request.itemId)]) return;
        addItems(server, int(request.itemId), -1);
        // The number comes from the counter lastMarch, which goes up with it, so two guardians
        // don't share one: at 5 this one becomes 67,006.
        const int64_t id = kGuardians + own.lastMarch++;
        own.guardians[id] = {boss, request.posX, request.posY, 10000, server.now() + type->livetime};
        awaitEndOfGuardian(server, id, own.guardians[id].endSec);
        server.push(
            CMSG_LEAGUE_BOSS_ITEM_USE_RETURN{.posX = request.posX, .posY = request.posY, .bossKey = boss});
        tellVisitors(server, own);
    });
    server.on<CMSG_BUY_ALIEN_REWARD_TIMES_REQUEST>([&](auto&) {
        const int price = priceOfFight(own.boughtFights);
        // Sold out and too little gold get the same answer.
        if (price < 0 || server.has(kAttrGold) < price)
            return server.push(CMSG_BUY_ALIEN_REWARD_TIMES_RETURN{.result = 1});
        server.earn(kAttrGold, -price);
        // A purchase takes one off the fights already rewarded instead of raising a limit: 3
        // becomes 2, and 0 becomes -1. The count of purchases goes up and so leads to the next
        // price.
        server.setExtra(71, --own.rewardedFights);
        server.setExtra(72, ++own.boughtFights);
        server.push(CMSG_BUY_ALIEN_REWARD_TIMES_RETURN{});
    });
    server.onCommand("giant", "somebody has seen him on the map, and says where", [&](std::istream&) {
        // Once the boss has no life left, the place told is (0, 0).
        const auto [x, y] = lifeOfBoss(server, own) ? kBossPlace : std::pair<uint16_t, uint16_t>();
        server.push(CMSG_BOSS_POS_RETURN{.tileX = x, .tileY = y});
    });
    server.on<CMSG_ALL_CAMELS_REQUEST>([&](auto&) {
        CMSG_ALL_CAMELS_RETURN all;
        for (const auto& [index, at] : own.camels)
            all.camels.push_back({.camelId = index, .posX = at.first, .posY = at.second});
        server.push(all);
    });
});
