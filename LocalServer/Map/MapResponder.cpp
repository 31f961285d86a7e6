#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Monster.h"
#include "Config/Shop.h"
#include "Config/Xml/Dominion.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/League/LeagueBossMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchMsg.h"

#include <cmath>

// What stands around the player's castle, and his marches. It says yes to each of them; all walk at the same pace.

namespace {

constexpr uint32_t kServer = 1;
constexpr int kGatherSec = 60, kFightSec = 3, kBeatenSec = 60, kHome = 100;
enum {
    kScout,
    kGather,
    kMonster,
    kAttack,
    kReinforce = 5,
    kRally,
    kDefendDominion = 8,
    kDominionRally,
    kCamp = 11,
    kAlienRally = 17,
    kPutUp = 30,
    kTakeDown,
    kDriveCamel = 33,
    kBuild = 36,
    kFortRally,
    kGuardianRally = 41
};

constexpr int64_t kFields = 30'000, kMonsters = 20'000, kTents = 70'000, kDominions = 40'000;

uint32_t kingdomOf(int marchKind) // those against players from afar are seen next door
{
    constexpr uint32_t kNeighbour = 2;
    return marchKind % kHome == 27 || marchKind % kHome == 24 ? kNeighbour : kServer;
}

class Map {
public:
    uint32_t viewed = kServer; // the kingdom that the player looks at

    Map(LocalServer& server, Travels& own) : m_server(server), m_own(own) {}

    void tellPlace() const
    {
        CMSG_CASTLE_SYNC castles{.serverId = kServer};
        castles.castles.push_back(
            {.objectId = m_server.playerId,
             .castleLevel = uint8_t(castleOf(m_server)),
             .headId = 1,
             .tileX = m_own.castleX,
             .tileY = m_own.castleY,
             .stateFlags = 1,
             .playerName = playerName(m_server),
             .leagueId = uint32_t(ownLeague(m_server).id),
             .leagueShortName = ownLeague(m_server).shortName});
        m_server.push(castles);
        tellFields();
        CMSG_MONSTER_SYNC monsters{.serverId = kServer};
        for (int level = 1; level <= 12; ++level)
            if (m_own.beaten[kMonsters + level] <= m_server.now())
                monsters.monsters.push_back(
                    {.objectId = kMonsters + level,
                     .monsterId = uint32_t(1000 + level),
                     .tileX = uint16_t(604 + 4 * level),
                     .tileY = 620});
        m_server.push(monsters);
        tellResidents(m_server);
        tellDominions(m_server);
    }
    void tellFields() const
    {
        CMSG_RESOURCE_SYNC fields{.serverId = kServer};
        for (int kind = 3; kind <= 6; ++kind)
            for (int level = 1; level <= 3; ++level) {
                const auto x = uint16_t(580 + 10 * kind + 3 * level);
                const Stay* worker = nullptr;
                for (const auto& [queue, stay] : m_own.gathering)
                    if (stay.march.toX == x) worker = &stay;
                const auto left =
                    uint32_t(worker ? std::max<int64_t>(0, worker->endSec - m_server.now()) : 0);
                fields.resources.push_back(
                    {.objectId = kFields + kind * 100 + level,
                     .resourceId = uint32_t(kind * 100 + level),
                     .tileX = x,
                     .tileY = 648,
                     .resourceAmount = worker ? 20000 - (kGatherSec - left) * 100 : 20000,
                     .collectAmount = left * 100,
                     .occupierId = worker ? m_server.playerId : 0,
                     .castleLevel = uint8_t(castleOf(m_server)),
                     .collectSpeed = 1'000'000});
            }
        m_server.push(fields);
    }
    void tellCamps() const
    {
        CMSG_SYNC_DEFEND_INFO all;
        CMSG_STATION_SYNC tents{.serverId = kServer};
        for (const auto& [queue, stay] : m_own.camping) {
            const March& m = stay.march;
            if (m.kind == kReinforce) {
                all.castles.push_back(
                    {.queueId = queue, .ownerId = uint64_t(m.target), .targetX = m.toX, .targetY = m.toY});
                continue;
            }
            if (m.kind == kDefendDominion) {
                all.dominions.push_back({.queueId = queue, .dominionId = uint32_t(m.target)});
                continue;
            }
            if (m.kind == kBuild) {
                all.leagueBuilds.push_back({.queueId = queue, .targetX = m.toX, .targetY = m.toY});
                continue;
            }
            all.stations.push_back({.queueId = queue, .targetX = m.toX, .targetY = m.toY});
            tents.stations.push_back(
                {.objectId = kTents + queue,
                 .ownerId = m_server.playerId,
                 .headId = 1,
                 .castleLevel = uint8_t(castleOf(m_server)),
                 .playerName = playerName(m_server),
                 .leagueShortName = ownLeague(m_server).shortName,
                 .tileX = m.toX,
                 .tileY = m.toY,
                 .direction =
                     uint16_t(std::fmod(std::atan2(m.toY - m.fromY, m.toX - m.fromX) * 57.3 + 360, 360))});
            for (const auto& army : armiesOf(m))
                tents.stations.back().soldiers[army.soldierId] += army.soldierCount;
        }
        m_server.push(all);
        if (!tents.stations.empty()) m_server.push(tents);
    }
    static uint8_t battleOf(int rally) // as the list of rallies calls it
    {
        return rally == kDominionRally ? 1
            : rally == kAlienRally     ? 5
            : rally == kFortRally      ? 13
            : rally == kGuardianRally  ? 14
                                       : 0;
    }
    void tellRallies() const
    {
        CMSG_SYNC_OWNER_BUILDUP all;
        for (const auto& [queue, stay] : m_own.rallies) {
            const bool isForDominion = stay.march.kind == kDominionRally; // then its id stands for the place
            const auto dominion = uint32_t(stay.march.target - kDominions);
            all.buildups.push_back(
                {.buildupId = uint64_t(stay.march.id),
                 .battleType = battleOf(stay.march.kind),
                 .buildupFlag = 1,
                 .buildupWord = queue,
                 .buildupEndTime = uint32_t(stay.endSec),
                 .targetX = isForDominion ? uint16_t(dominion) : stay.march.toX,
                 .targetY = isForDominion ? uint16_t(dominion >> 16) : stay.march.toY});
            all.buildupTexts.push_back(std::to_string(kServer));
        }
        m_server.push(all);
    }
    void tellWhoIsOut() const
    {
        CMSG_HERO_QUEUE_EXPEDITION_INFO out;
        const auto add = [&](const March& m) {
            if (m.troops.empty()) return;
            ExpeditionQueue queue{.expeditionId = m.queue};
            queue.heroes.assign(m.troops.begin(), m.troops.end());
            out.expeditions.push_back(queue);
        };
        for (const March& march : m_own.marches)
            add(march);
        for (const auto* stays : {&m_own.gathering, &m_own.camping, &m_own.rallies})
            for (const auto& [queue, stay] : *stays)
                add(stay.march);
        for (const March& march : m_own.fighting)
            add(march);
        m_server.push(out);
    }
    void tellMarch(const March& m) const
    {
        const auto travelled = uint32_t(double(m_server.now() * 1000 - m.startMs) * m.speed / 1000);
        SMarchSyncInfo info;
        info.marchId = m.id, info.queueId = m.queue, info.ownerId = m_server.playerId,
        info.marchType = m.kind;
        info.speed = m.speed, info.srcTileX = m.fromX, info.srcTileY = m.fromY;
        info.destTileX = m.toX, info.destTileY = m.toY;
        info.travelled = std::max(0, int(travelled)), info.marchParam = std::to_string(m.target);
        m_server.push(CMSG_NOTIFY_OWNER_MARCH{.march = info, .ownerMarchValue = kingdomOf(m.kind)});
        m_server.push(CMSG_SYNC_MARCH_NEW{
            .marches = {info},
            .marchArmies = {{.armies = armiesOf(m)}},
            .rallyArmies = {{}},
            .marchExtraIds = {0}});
    }
    void leave(March m) // from the castle, with soldiers that are no longer there
    {
        for (uint16_t queue = 1; !m.queue; ++queue)
            if (!isUsed(queue)) m.queue = queue;
        for (const auto& troop : m.troops)
            muster(m_server, armyTypeOf(troop.heroId), -int64_t(troop.heroTroops));
        m.fromX = m_own.castleX, m.fromY = m_own.castleY;
        start(m);
    }
    void start(March m)
    {
        if (!m.id) m.id = ++m_own.lastMarch; // on the way home it is still the same
        m.startMs = m_server.now() * 1000;
        m.speed = speedOf(m);
        m_own.marches.push_back(m);
        tellWhoIsOut();
        tellMarch(m);
        await(m);
    }
    void await(const March& m)
    {
        const double left = secondsOf(m) - double(m_server.now() * 1000 - m.startMs) / 1000;
        m_server.later(std::max(0.0, left), [this, id = m.id, start = m.startMs] { arrive(id, start); });
    }
    void arrive(int64_t id, int64_t startMs)
    {
        const auto found = std::ranges::find(m_own.marches, id, &March::id);
        if (found == m_own.marches.end() || found->startMs != startMs) return; // called home, or sped up
        const March m = *found;
        m_own.marches.erase(found);
        m_server.push(CMSG_NOTIFY_MARCH_END{.marchId = id, .returned = m.kind >= kHome, .marchType = m.kind});
        if (m.kind == kPutUp || m.kind == kTakeDown || m.kind == kDriveCamel) {
            m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id});
            return m.kind == kDriveCamel ? drive(m) : putUp(m);
        }
        if (m.kind < kHome && m.kind != kGather && m.kind != kCamp && m.kind != kReinforce &&
            m.kind != kBuild && m.kind != kDefendDominion)
            return fight(m);
        m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id});
        if (m.kind >= kHome)
            comeHome(m);
        else if (m.kind == kGather)
            gather(m);
        else
            m_own.camping[m.queue] = {m, m_server.now(), 0}, tellCamps();
    }
    void comeHome(const March& m)
    {
        for (const auto& troop : m.troops)
            muster(m_server, armyTypeOf(troop.heroId), troop.heroTroops);
        m_server.push(CMSG_HERO_QUEUE_ARMY_RETURN{.expeditionId = m.queue});
        tellWhoIsOut();
    }
    void gather(const March& m)
    {
        m_own.gathering[m.queue] = {m, m_server.now(), m_server.now() + kGatherSec};
        tellGathering(m.queue);
        tellFields();
    }
    void tellGathering(uint16_t queue)
    {
        const Stay& stay = m_own.gathering[queue];
        const auto left = uint32_t(std::max<int64_t>(0, stay.endSec - m_server.now()));
        m_server.push(CMSG_NOTIFY_COLLECT_INFO{
            .totalTime = kGatherSec,
            .remainingTime = left,
            .tileX = stay.march.toX,
            .tileY = stay.march.toY,
            .queueId = queue,
            .resourceId = uint32_t(stay.march.target - kFields),
            .collectValue = 12});
        m_server.later(left, [this, queue, id = stay.march.id] {
            if (m_own.gathering.contains(queue) && m_own.gathering[queue].march.id == id) endStay(queue);
        });
    }
    void putUp(const March& m) // or takes it down again
    {
        const std::pair place{m.toX, m.toY};
        if (m.kind == kPutUp) {
            addItems(m_server, 10903, -1);
            m_own.placed.push_back(place);
            return tellVisitors(m_server, m_own);
        }
        std::erase(m_own.placed, place);
        m_server.later(2, [this, id = m.target] {
            m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = id, .serverId = kServer});
        });
    }
    void drive(const March& m) // a camel goes a few tiles
    {
        auto& [x, y] = m_own.camels[uint32_t(m.target)];
        x = uint16_t(x + 2), y = uint16_t(y - 2);
        tellVisitors(m_server, m_own);
        goHome(m, m.toX, m.toY);
    }
    void hurtGuardian(int64_t id)
    {
        const auto found = m_own.guardians.find(id);
        if (found == m_own.guardians.end()) return;
        found->second.life -= std::min(found->second.life, 4500u);
        tellVisitors(m_server, m_own);
        if (found->second.life) return;
        m_own.guardians.erase(found);
        m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = id, .serverId = kServer});
    }
    void fight(const March& m)
    {
        m_own.fighting.push_back(m);
        const int64_t level = m.target - kMonsters;
        const bool isMonster = m.kind == kMonster && level > 0 && m.target < kFields;
        if (isMonster) m_own.beaten[m.target] = m_server.now() + kBeatenSec;
        m_server.later(kFightSec, [this, m, isMonster, level] {
            hurtGuardian(m.target);
            if (m.kind == kAlienRally + 1) m_server.setExtra(71, ++m_own.rewardedFights);
            if (m.kind != kScout) m_server.push(CMSG_SYNC_BATTLE_INFO{.marchType = m.kind, .won = 1});
            if (m.kind == kAttack) capture(m_server, m.target);
            if (m.kind == kDominionRally + 1) takeCity(m_server, int(m.target - kDominions));
            if (!isMonster) return;
            m_server.push(CMSG_MONSTER_DIE{.objectId = m.target, .serverId = kServer});
            constexpr int kBeatMonster = 57;
            m_server.reached(kBeatMonster, int(level), 1);
            m_server.didToday(3);
            reward(m, unsigned(1000 + level));
            if (level <= m_own.bestMonster) return;
            m_own.bestMonster = level;
            constexpr int64_t kFirstTroll = 5;
            constexpr int32_t kMossfoot = 10;
            if (level >= kFirstTroll) joinAsAward(m_server, kMossfoot);
            constexpr int kBestMonster = 24; // an extra attribute
            m_server.setExtra(kBestMonster, level);
        });
        awaitEndOfFight(m);
    }
    void reward(const March& m, unsigned monster) // what a beaten one leaves, and the letter about it
    {
        const auto* row = CMonsterConfig::singleton().getMonsterConfigInfo(monster);
        if (!row) return;
        const int64_t exp = 20 * row->lv;
        m_server.earn(kAttrLordExp, exp);
        int64_t soldiers = 0;
        for (const auto& troop : m.troops)
            soldiers += troop.heroTroops;
        Json::Value letter;
        letter["server_id"] = 1, letter["nMonsterID"] = monster, letter["bWin"] = true, letter["ucTimes"] = 1;
        letter["nMonsterPosX"] = m.toX, letter["nMonsterPosY"] = m.toY;
        letter["battle"] = Json::Int64(row->power),
        letter["army"] = letter["survival"] = Json::Int64(soldiers);
        letter["nExp"] = letter["nLordExp"] = Json::Int64(exp);
        for (const int item : row->drop_item) {
            addItems(m_server, item, 1);
            Json::Value& drop = letter["drop"].append({});
            drop["nType"] = 2, drop["nItemID"] = item, drop["nCount"] = 1;
        }
        constexpr int kMonsterReport = 31;
        report(m_server, kMonsterReport, writeJson(letter));
    }
    void harvest(const Stay& stay) // of a field that is left
    {
        constexpr int64_t kPerSec = 100;
        const int64_t field = stay.march.target - kFields;
        const int64_t amount = std::clamp<int64_t>(m_server.now() - stay.startSec, 0, kGatherSec) * kPerSec;
        m_server.earn(int(field / 100), amount);
        Json::Value letter;
        letter["nResourceID"] = Json::Int64(field), letter["nValue"] = Json::Int64(amount),
        letter["serverid"] = 1;
        letter["nResourcePosX"] = stay.march.toX, letter["nResourcePosY"] = stay.march.toY;
        constexpr int kGatherReport = 41;
        report(m_server, kGatherReport, writeJson(letter));
    }
    void awaitEndOfFight(const March& m)
    {
        m_server.later(kFightSec + 1, [this, m] {
            std::erase_if(m_own.fighting, [&](const March& other) { return other.id == m.id; });
            m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = m.id, .immediate = 1});
            goHome(m, m.toX, m.toY);
        });
    }
    void goHome(March m, uint16_t x, uint16_t y)
    {
        m.target = m_server.playerId, m.kind = uint8_t(m.kind + kHome);
        m.fromX = x, m.fromY = y, m.toX = m_own.castleX, m.toY = m_own.castleY;
        start(m);
    }
    void endStay(uint16_t queue)
    {
        if (const auto worker = m_own.gathering.extract(queue)) {
            m_server.push(CMSG_NOTIFY_STOP_COLLECT{.queueId = queue});
            harvest(worker.mapped());
            tellFields();
            goHome(worker.mapped().march, worker.mapped().march.toX, worker.mapped().march.toY);
        }
        if (const auto camp = m_own.camping.extract(queue)) {
            m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = kTents + queue, .serverId = kServer});
            tellCamps();
            goHome(camp.mapped().march, camp.mapped().march.toX, camp.mapped().march.toY);
        }
    }
    void callBack(int64_t id) // it turns where it is
    {
        const auto found = std::ranges::find(m_own.marches, id, &March::id);
        if (found == m_own.marches.end() || found->kind >= kHome) return;
        const March m = *found;
        m_own.marches.erase(found);
        const double share = std::min(1.0, double(m_server.now() * 1000 - m.startMs) / 1000 / secondsOf(m));
        m_server.push(CMSG_NOTIFY_MARCH_END{.marchId = id, .marchType = m.kind, .silent = 1});
        m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id, .immediate = 1});
        goHome(
            m, uint16_t(m.fromX + (m.toX - m.fromX) * share), uint16_t(m.fromY + (m.toY - m.fromY) * share));
    }
    void speedUp(int64_t id, int percent) // what is left of the way takes less
    {
        const auto found = std::ranges::find(m_own.marches, id, &March::id);
        if (found == m_own.marches.end()) return;
        const double left = secondsOf(*found) * 1000 - double(m_server.now() * 1000 - found->startMs);
        found->startMs -= int64_t(left * percent / 100);
        tellMarch(*found);
        await(*found);
    }
    void useItem(const CMSG_MARCH_USE_ITEM& request)
    {
        constexpr int kHorn = 10304, kBoots = 10311, kHorse = 10312;
        int item = int(request.itemId), price = 0;
        if (request.buyFlag) {
            const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(item);
            if (!good) return;
            item = good->valueType, price = good->priceValue;
            m_server.earn(good->priceType, -price);
        } else {
            addItems(m_server, item, -1);
        }
        if (item == kHorn) callBack(request.marchId);
        if (item == kBoots || item == kHorse) speedUp(request.marchId, item == kBoots ? 25 : 50);
    }
    void moveCastle(const CMSG_MOVE_CASTLE& request)
    {
        if (request.moveMode) return m_server.push(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 1}); // full
        const auto* good = request.buyFlag
            ? CItemShopConfig::singleton().getItemShopCfgInfoByID(int(request.itemId))
            : nullptr;
        if (good)
            m_server.earn(good->priceType, -good->priceValue);
        else
            addItems(m_server, int(request.itemId), -1);
        m_own.castleX = request.tileX, m_own.castleY = request.tileY;
        m_server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = m_own.castleX, .tileY = m_own.castleY});
        tellPlace();
    }
    std::pair<uint16_t, uint16_t> placeOf(int64_t target) const // 0: nobody knows it
    {
        for (const auto* one : County::kAll)
            if (one->id == target) return {one->x, one->y};
        if (const auto one = m_own.guardians.find(target); one != m_own.guardians.end())
            return {one->second.x, one->second.y};
        if (const auto* dominion = CDominionConfig::singleton().getConfig(int(target - kDominions)))
            return {uint16_t(dominion->x), uint16_t(dominion->y)};
        if (target == 62001) return {612, 634}; // the invader
        if (target == 64001) return {640, 622}; // the fort
        return {};
    }
    void rally(const CMSG_START_BUILDUP& request)
    {
        constexpr int kWaitSec = 20;
        March m{.id = ++m_own.lastMarch, .target = int64_t(request.targetId), .kind = request.battleType};
        std::tie(m.toX, m.toY) = placeOf(m.target);
        if (!m.toX) m.toX = request.targetX, m.toY = request.targetY; // next door
        if (!m.toX) return;
        m.troops.assign(request.heroes.begin(), request.heroes.end());
        for (uint16_t queue = 1; !m.queue; ++queue)
            if (!isUsed(queue)) m.queue = queue;
        m_own.rallies[m.queue] = {m, m_server.now(), m_server.now() + kWaitSec};
        tellWhoIsOut();
        tellRallies();
        awaitRally(m.queue);
    }
    void awaitRally(uint16_t queue)
    {
        const Stay& stay = m_own.rallies[queue];
        m_server.later(
            double(std::max<int64_t>(0, stay.endSec - m_server.now())), [=, this, id = stay.march.id] {
                if (!m_own.rallies.contains(queue) || m_own.rallies[queue].march.id != id) return;
                March m = m_own.rallies.extract(queue).mapped().march;
                m.kind = m.kind == kGuardianRally ? 43 : uint8_t(m.kind + 1); // the attack itself
                tellRallies();
                leave(m);
            });
    }
    void leaveRally(int64_t id)
    {
        if (leaveRallyOfOthers(m_server, id)) return;
        std::erase_if(m_own.rallies, [&](const auto& rally) { return rally.second.march.id == id; });
        tellWhoIsOut();
        tellRallies();
    }
    int64_t openTime() const // the fight for the holy places began with the server
    {
        constexpr int kHolyPlaces = 638;
        const auto* event = DominiondefendbaseXml::singleton().getCellByIndex(0);
        return event ? periodOf(m_server, kHolyPlaces).end - event->war_time : 0;
    }
    void tellServers(const std::string& name, int banner) const
    {
        m_server.push(CMSG_SYNC_SERVER_INFO_LIST{
            .servers = {
                {.serverId = kServer,
                 .bannerId = uint8_t(banner),
                 .serverName = name,
                 .kingName = isKing(m_server) ? playerName(m_server) : County::kMarrow.name,
                 .openTime = openTime()},
                {.serverId = 2, .bannerId = 2, .serverName = "Far Puddle"}}});
    }
    void tellAll() // after a login
    {
        tellServers("Pennywold", 1);
        m_server.push(CMSG_SYNC_ALL_DOMINION_BATTLE_COUNT{.battleCount = 2});
        m_server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = m_own.castleX, .tileY = m_own.castleY});
        for (const March& march : std::vector(m_own.marches)) {
            tellMarch(march);
            await(march);
        }
        for (const auto& [queue, stay] : std::map(m_own.gathering))
            tellGathering(queue);
        for (const auto& [queue, stay] : std::map(m_own.rallies))
            awaitRally(queue);
        for (const March& march : std::vector(m_own.fighting)) {
            tellMarch(march);
            awaitEndOfFight(march);
        }
        tellCamps();
        tellRallies();
        tellWhoIsOut();
    }
    bool isUsed(uint16_t queue) const
    {
        const auto has = [&](const March& m) { return m.queue == queue; };
        return m_own.gathering.contains(queue) || m_own.camping.contains(queue) ||
            m_own.rallies.contains(queue) || std::ranges::any_of(m_own.marches, has) ||
            std::ranges::any_of(m_own.fighting, has);
    }
    void tellArmy(int64_t id) const // of a march, or of who works at a field
    {
        CMSG_SYNC_MARCH_ARMY_INFO_NEW army{.marchId = id};
        const auto add = [&](const March& march) {
            const auto armies = armiesOf(march);
            army.armies.assign(armies.begin(), armies.end());
        };
        for (const March& march : m_own.marches)
            if (march.id == id) add(march);
        for (const auto& [queue, stay] : m_own.gathering)
            if (stay.march.target == id) add(stay.march);
        for (const auto& [queue, stay] : m_own.camping)
            if (kTents + queue == id) add(stay.march);
        m_server.push(army);
    }

private:
    LocalServer& m_server;
    Travels& m_own;
};

} // namespace

static Responder map([](LocalServer& server) {
    auto& own = server.data<Travels>("Travels");
    const auto map = std::make_shared<Map>(server, own);
    server.onEnter([map] { map->tellAll(); });
    server.on<CMSG_ENABLE_VIEW>([map](auto&) { map->viewed = kServer; });
    server.on<CMSG_START_LOOK_OTHER_SERVER>([&, map](auto& request) {
        map->viewed = request.serverId;
        if (!tellEmperorMap(server, map->viewed)) tellOtherKingdom(server, map->viewed);
    });
    server.on<CMSG_QUERY_MAP>([&, map](auto& query) {
        if (tellEmperorMap(server, map->viewed)) {
            for (const March& march : own.marches)
                map->tellMarch(march);
            return server.push(CMSG_QUERY_MAP_RESULT{});
        }
        if (map->viewed != kServer) {
            tellOtherKingdom(server, map->viewed);
            for (const March& march : own.marches)
                if (kingdomOf(march.kind) == map->viewed) map->tellMarch(march);
            return server.push(CMSG_QUERY_MAP_RESULT{});
        }
        if (tellBattlefield(server)) {
            for (const March& march : own.marches)
                map->tellMarch(march);
            return server.push(CMSG_QUERY_MAP_RESULT{});
        }
        map->tellPlace();
        tellVisitors(server, own);
        constexpr int kThroneLand = 616;
        if (query.tileX < kThroneLand && query.tileY < kThroneLand)
            server.later(2, [&] { tellCannons(server); });
        map->tellCamps();
        for (const March& march : own.marches)
            map->tellMarch(march);
        tellNeighbour(server);
        server.push(CMSG_QUERY_MAP_RESULT{});
    });
    server.on<CMSG_START_MARCH>([&, map](auto& request) {
        March march{
            .target = request.targetId,
            .kind = request.marchType,
            .toX = request.tileX,
            .toY = request.tileY};
        march.troops.assign(request.heroes.begin(), request.heroes.end());
        constexpr int kVigour = 7;
        if (march.kind == kMonster) server.earn(kVigour, -CGlobalConfig::singleton().getVigourCost(kMonster));
        map->leave(march);
    });
    server.on<CMSG_CANCEL_MARCH>([map](auto& request) { map->callBack(request.marchId); });
    server.on<CMSG_MARCH_USE_ITEM>([map](auto& request) { map->useItem(request); });
    server.on<CMSG_BACK_DEFEND>([map](auto& request) {
        for (const uint16_t queue : request.queueIds)
            map->endStay(queue);
    });
    server.on<CMSG_START_DEFEND>([map](auto& request) {
        March march{.target = int64_t(request.targetId), .kind = request.battleType, .toX = 640, .toY = 622};
        for (const auto* one : County::kAll)
            if (one->id == march.target) march.toX = one->x, march.toY = one->y;
        if (const auto* dominion = CDominionConfig::singleton().getConfig(int(march.target));
            dominion && march.kind == kDefendDominion)
            march.toX = uint16_t(dominion->x), march.toY = uint16_t(dominion->y);
        march.troops.assign(request.heroes.begin(), request.heroes.end());
        map->leave(march);
    });
    server.on<CMSG_MOVE_CASTLE>([map](auto& request) { map->moveCastle(request); });
    server.on<CMSG_START_BUILDUP>([map](auto& request) { map->rally(request); });
    server.on<CMSG_EXIT_BUILDUP>([map](auto& request) { map->leaveRally(int64_t(request.buildupId)); });
    server.on<CMSG_LEAGUE_BOSS_ITEM_USE_REQUEST>([&](auto& request) {
        constexpr uint32_t kBoss = 10011;
        addItems(server, int(request.itemId), -1);
        const auto id = int64_t(67'001 + own.lastMarch++);
        own.guardians[id] = {kBoss, request.posX, request.posY, 10000, server.now() + 3600};
        server.push(
            CMSG_LEAGUE_BOSS_ITEM_USE_RETURN{.posX = request.posX, .posY = request.posY, .bossKey = kBoss});
        tellVisitors(server, own);
    });
    server.on<CMSG_BUY_ALIEN_REWARD_TIMES_REQUEST>([&](auto&) {
        server.earn(1, -50);
        server.setExtra(71, --own.rewardedFights);
        server.setExtra(72, ++own.boughtFights);
        server.push(CMSG_BUY_ALIEN_REWARD_TIMES_RETURN{});
    });
    server.on<CMSG_ALL_CAMELS_REQUEST>([&](auto&) {
        CMSG_ALL_CAMELS_RETURN all;
        for (const auto& [index, at] : own.camels)
            all.camels.push_back({.camelId = index, .posX = at.first, .posY = at.second});
        server.push(all);
    });
    server.on<CMSG_DRIVE_CAMEL_REQUEST>([map](auto& request) {
        March march{
            .target = request.objectId - 65'000,
            .kind = kDriveCamel,
            .toX = uint16_t(request.posX),
            .toY = uint16_t(request.posY)};
        march.troops.assign(request.heroes.begin(), request.heroes.end());
        map->leave(march);
    });
    server.on<CMSG_QUERY_NAME_INFO>([&](auto& request) {
        for (const auto* one : County::kAll)
            if (one->id == request.playerId)
                server.push(CMSG_SYNC_NAME_INFO{
                    .playerId = one->id, .playerName = one->name, .leagueShortName = one->league.shortName});
    });
    server.on<CMSG_QUERY_MARCH_ARMY_INFO>([map](auto& request) { map->tellArmy(request.marchId); });
    server.on<CMSG_QUERY_ALL_DOMINION_BATTLE>([&](auto&) { tellTrend(server); });
    server.on<CMSG_QUERY_ALL_DOMINION_OCCUPY>([&](auto&) { tellOccupation(server); });
    server.on<CMSG_QUERY_OTHER_SERVER_ALL_DOMINION_INFO>(
        [&](auto& request) { server.push(CMSG_SYNC_ALL_DOMINION_OCCUPY{.serverId = request.serverId}); });
    server.on<CMSG_CHANGE_SERVER_FLAG_REQUEST>(
        [map](auto& request) { map->tellServers("Pennywold", request.bannerId); });
    server.on<CMSG_CHANGE_SERVER_NAME_REQUEST>(
        [map](auto& request) { map->tellServers(request.serverName, 1); });
    server.on<CMSG_REQUEST_MONSTER_POS>([&](auto& request) { findOnMap(server, request); });
});
