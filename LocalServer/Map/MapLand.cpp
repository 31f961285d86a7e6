#include "LocalServer/Map/MapLand.h"

#include "Base/DateTime.h"
#include "Config/Activity.h"
#include "Config/Dominion.h"
#include "Config/Language.h"
#include "Config/Monster.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "LocalServer/Account/Signatures.h"
#include "LocalServer/City/City.h"
#include "LocalServer/City/Wall.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Events/Season.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBossMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"

#include <cmath>
#include <numeric>
#include <span>

static constexpr int kStrongest = 12;                                 // level of a monster
static constexpr int kUnhurt = 10'000;                                // the last guard of the holy place
static constexpr int kFirstField = 3, kLastField = 6, kBestField = 3; // their kinds, and the highest level

bool isBurning(LocalServer& server, int64_t castle)
{
    const auto& own = server.data<Travels>("Travels");
    return std::ranges::any_of(own.raids, [&](const auto& raid) {
        return raid.second == castle && raid.first + kBurnsSec > server.now() &&
            !own.lostRaids.contains(raid.first);
    });
}

void markCastle(LocalServer& server, SCastleSynInfoBase& castle)
{
    constexpr uint8_t kBurns = 2; // a flag
    const bool isOwn = castle.objectId == server.playerId;
    if (isOwn ? isWallOnFire(server) : isBurning(server, castle.objectId)) castle.stateFlags |= kBurns;
    const auto [dominion, post] = postOf(server, castle.objectId);
    castle.dominionId = uint16_t(dominion), castle.dominionPlaceId = uint8_t(post);
    castle.officialPlaceId = uint32_t(slavePostOf(server, castle.objectId));
    castle.championTitle = uint8_t(courtOfficeOf(server, castle.objectId));
}

const County::Resident* residentOf(int64_t castle)
{
    using Kingdom = std::span<const County::Resident* const>;
    for (const Kingdom kingdom : {Kingdom(County::kAll), Kingdom(County::kNextDoor)})
        for (const auto* one : kingdom)
            if (one->id == castle) return one;
    return nullptr;
}

std::string nameToTell(const LocalServer& server, const std::string& kingdom)
{
    if (server.language != kArabic) return kingdom;
    return kingdom == "Pennywold" ? "بينيوولد" : kingdom == "Far Puddle" ? "البركة البعيدة" : kingdom;
}

uint32_t kingdomOf(LocalServer& server, int64_t player)
{
    const auto isHe = [player](const County::Resident* one) { return one->id == player; };
    return std::ranges::any_of(County::kNextDoor, isHe) ? serverNextDoor(server) : homeServer(server);
}

SCastleSynInfoBase residentsCastle(const County::Resident& one)
{
    return {
        .objectId = one.id,
        .castleLevel = one.castle,
        .headId = uint32_t(one.head),
        .tileX = one.x,
        .tileY = one.y,
        .playerName = one.name,
        .leagueId = one.league.id,
        .leagueShortName = one.league.shortName};
}

uint32_t mapOfCastle(LocalServer& server)
{
    constexpr int kMap = 23; // an attribute
    constexpr uint32_t kServersPerMap = 1'000'000;
    const auto map = uint32_t(server.has(kMap));
    return map ? map * kServersPerMap : homeServer(server);
}

uint32_t mapInView(LocalServer& server)
{
    const uint32_t map = server.data<SeenMap>("View").map;
    return map ? map : mapOfCastle(server);
}

SCastleSynInfoBase ownCastle(LocalServer& server)
{
    const auto& own = server.data<Travels>("Travels");
    return {
        .objectId = server.playerId,
        .castleLevel = uint8_t(castleOf(server)),
        .headId = uint32_t(playerHead(server)),
        .tileX = own.castleX,
        .tileY = own.castleY,
        .playerName = playerName(server),
        .leagueId = uint32_t(ownLeague(server).id),
        .leagueShortName = ownLeague(server).shortName,
        .decorationList = skinOnMap(server)};
}

void tellCastles(LocalServer& server)
{
    CMSG_CASTLE_SYNC castles{.castles = {ownCastle(server)}, .serverId = homeServer(server)};
    SCastleSynInfoBase& own = castles.castles[0];
    own.stateFlags = hasShield(server); // the first flag
    if (const int banner = bannerOfSeason(server)) {
        own.stateFlags |= 0x10;
        own.decorationList += (own.decorationList.empty() ? "0,0,0," : ",") + std::to_string(banner);
    }
    for (const auto* one : County::kAll) {
        if (!one->castle) continue;
        SCastleSynInfoBase castle;
        asResident(server, uint64_t(one->id), [&](const auto& now) { castle = residentsCastle(now); });
        if (one == &County::kGrumbold) castle.crazyEndTime = endOfTurn(server, 900);
        castles.castles.push_back(castle);
    }
    constexpr uint8_t kCaptured = 0x20; // a flag
    for (auto& castle : castles.castles) {
        markCastle(server, castle);
        const Signature signature = signatureOf(server, castle.objectId);
        castle.signatureKind = signature.kind, castle.signatureText = signature.text;
        if (!captorOf(server, castle.objectId).empty()) castle.stateFlags |= kCaptured;
    }
    if (mapOfCastle(server) != homeServer(server)) castles.castles.erase(castles.castles.begin());
    server.push(castles);
}

static std::pair<uint16_t, uint16_t> placeOfMonster(int level)
{
    return {uint16_t(604 + 4 * level), 620};
}

static bool isThere(const LocalServer& server, const Travels& own, int64_t enemy) // a beaten one runs away
{
    return lookUp(own.beaten, enemy, int64_t(0)) <= server.now();
}

void tellMonsters(LocalServer& server, const Travels& own)
{
    CMSG_MONSTER_SYNC monsters{.serverId = homeServer(server)};
    for (int level = 1; level <= kStrongest; ++level) {
        if (!isThere(server, own, kMonsters + level)) continue;
        const auto [x, y] = placeOfMonster(level);
        monsters.monsters.push_back(
            {.objectId = kMonsters + level,
             .monsterId = monsterAt(kMonsters + level),
             .tileX = x,
             .tileY = y});
    }
    server.push(monsters);
}

static std::pair<uint16_t, uint16_t> placeOfField(int kind, int level)
{
    return {uint16_t(580 + 10 * kind + 3 * level), 648};
}

uint32_t gatheredASecond(LocalServer& server)
{
    constexpr int kSpeed = 54; // an effect
    return uint32_t(100 * (10'000 + effectOf(server, kSpeed)) / 10'000);
}

int64_t fullFieldOf(int64_t field)
{
    constexpr int kUsual = 20'000;
    const auto* row = CResourceConfig::singleton().getResourceConfigInfo(unsigned(field - kFields));
    return row ? row->volume : kUsual;
}

void tellFields(LocalServer& server, const Travels& own)
{
    const uint32_t aSecond = gatheredASecond(server);
    CMSG_RESOURCE_SYNC fields{.serverId = homeServer(server)};
    for (int kind = kFirstField; kind <= kLastField; ++kind)
        for (int level = 1; level <= kBestField; ++level) {
            const std::pair place = placeOfField(kind, level);
            const int64_t id = kFields + kind * 100 + level;
            SResourceSyncInfoBase field{
                .objectId = id,
                .resourceId = uint32_t(kind * 100 + level),
                .tileX = place.first,
                .tileY = place.second,
                .resourceAmount = uint32_t(fullFieldOf(id)),
                .castleLevel = uint8_t(castleOf(server)),
                .collectSpeed = aSecond * 10'000};
            for (const auto& [queue, stay] : own.gathering) {
                if (std::pair(stay.march.toX, stay.march.toY) != place) continue;
                field.occupierId = server.playerId;
                field.occupierName = playerName(server);
                field.occupierLeagueShortName = ownLeague(server).shortName;
                const int64_t most = std::min(fullFieldOf(id), loadOf(server, stay.march, kind));
                const int64_t taken = std::min(most, (server.now() - stay.startSec) * aSecond);
                field.collectAmount = uint32_t(most - taken);
                field.resourceAmount -= uint32_t(taken);
            }
            fields.resources.push_back(field);
        }
    server.push(fields);
}

// Baron Grumbold's cart, for ever on its way to a field and back
void tellNeighbour(LocalServer& server)
{
    constexpr int64_t kWaySec = 40;
    constexpr uint16_t kFieldX = 619, kFieldY = 648;
    if (mapInView(server) != homeServer(server)) return;
    const auto& baron = County::kGrumbold;
    const int64_t phase = server.now() % (2 * kWaySec), trip = server.now() / kWaySec;
    SMarchSyncInfo info;
    const bool returns = phase >= kWaySec;
    info.marchId = 9'000'000 + trip, info.queueId = 1, info.ownerId = baron.id;
    info.marchType = returns ? 101 : 1;
    info.srcTileX = baron.x, info.srcTileY = baron.y, info.destTileX = kFieldX, info.destTileY = kFieldY;
    if (returns) std::swap(info.srcTileX, info.destTileX), std::swap(info.srcTileY, info.destTileY);
    const double way = std::hypot(double(kFieldX) - baron.x, double(kFieldY) - baron.y);
    info.speed = uint32_t(way * 1000 / kWaySec);
    info.travelled = uint32_t(phase % kWaySec) * info.speed;
    server.push(CMSG_SYNC_MARCH_NEW{
        .marches = {info},
        .marchArmies = {{.armies = {{.heroId = 3, .soldierCount = 400, .soldierId = 1002}}}},
        .rallyArmies = {{}},
        .marchExtraIds = {0}});
}

static void tellGuardians(LocalServer& server, const Travels& own)
{
    CMSG_ALIEN_SYNC guardians{.serverId = homeServer(server)};
    for (const auto& [id, one] : own.guardians)
        if (one.endSec > server.now())
            guardians.aliens.push_back(
                {.objectId = id,
                 .invasionId = one.boss,
                 .tileX = one.x,
                 .tileY = one.y,
                 .hpRemaining = one.life,
                 .endTime = one.endSec});
    if (!guardians.aliens.empty()) server.push(guardians);
    CMSG_HOLY_PLACE_MONSTER_SYNC guards{.serverId = homeServer(server)};
    if (!holyGuards(server, own).empty())
        guards.monsters.push_back(
            {.objectId = kHolyGuard,
             .dominionId = kHolyPlace,
             .tileX = 655,
             .tileY = 604,
             .hpRate = own.guardLife});
    server.push(guards);
    constexpr int kCamelsWalk = 622; // an event
    if (!isRunning(server, kCamelsWalk)) return;
    CMSG_CAMEL_SYNC camels{.serverId = homeServer(server)};
    for (const auto& [index, at] : own.camels)
        camels.camels.push_back(
            {.objectId = kCamels + index,
             .camelState = isDriven(own, index),
             .tileX = at.first,
             .tileY = at.second,
             .camelValue = index});
    server.push(camels);
}

void tellCannons(LocalServer& server)
{
    server.push(CMSG_CANNON_BATTLE_DAMAGE{.damages = {{4002, 1250}, {4003, 980}}});
}

const InvasionXml::Cell* invaderOfWeek(const LocalServer& server)
{
    int type = 1;
    for (const auto* week : Invasion_timeXml::singleton().getDataArr()) {
        int year = 0, month = 0, day = 0;
        std::sscanf(week->start_time.c_str(), "%4d%2d%2d", &year, &month, &day);
        const int64_t begin = mkgmtime(year, month, day, week->hour, week->minute, 0);
        const int64_t cycleSec = (week->duration + week->interval) * kDaySec;
        if (cycleSec > 0 && (server.now() - begin) % cycleSec < week->duration * kDaySec) type = week->type;
    }
    const auto& rows = InvasionXml::singleton().getDataArr();
    const auto found = std::ranges::find(rows, type, [](const auto* row) { return row->type; });
    return found == rows.end() ? nullptr : *found;
}

int64_t endOfVisit(const LocalServer& server) // however often he looks
{
    constexpr int64_t kStaySec = 2 * 3600;
    return endOfTurn(server, kStaySec);
}

std::vector<int32_t> lootOf(const LocalServer& server, int64_t visitor)
{
    if (visitor == kInvader) {
        const auto* row = invaderOfWeek(server);
        return row ? row->ClientDropItem : std::vector<int32_t>();
    }
    const auto* guard = DominiondefendXml::singleton().getCellByIndex(0);
    return guard && visitor == kHolyGuard ? guard->ClientDropItem : std::vector<int32_t>();
}

int64_t lifeOfBoss(const LocalServer& server, const Travels& own)
{
    return own.boss.first == endOfVisit(server) ? own.boss.second : 240'000;
}

std::vector<int32_t> holyGuards(const LocalServer& server, const Travels& own)
{
    if (own.guardsBackSec > server.now()) return {};
    if (own.isLastGuard) return {own.guardLife};
    return {own.guardLife, kUnhurt};
}

void tellVisitors(LocalServer& server, const Travels& own)
{
    tellGuardians(server, own);
    const int64_t end = endOfVisit(server);
    if (const int64_t life = lifeOfBoss(server, own))
        server.push(CMSG_BOSS_SYNC{
            .bosses =
                {{.objectId = kMapBoss,
                  .bossLevel = 3,
                  .tileX = kBossPlace.first,
                  .tileY = kBossPlace.second,
                  .hp = uint32_t(life),
                  .endTime = end}},
            .serverId = homeServer(server)});
    const auto* invader = invaderOfWeek(server);
    if (isThere(server, own, kInvader))
        server.push(CMSG_ALIEN_SYNC{
            .aliens =
                {{.objectId = kInvader,
                  .invasionId = uint32_t(invader ? invader->ID : 1),
                  .tileX = kInvaderPlace.first,
                  .tileY = kInvaderPlace.second,
                  .hpRemaining = 8250,
                  .endTime = end}},
            .serverId = homeServer(server)});
    server.push(
        CMSG_HARBOR_SYNC{.harbors = {{.objectId = 61001, .harborId = 1}}, .serverId = homeServer(server)});
    CMSG_PLACEMENT_SYNC placed{.serverId = homeServer(server)};
    for (const auto& [x, y] : own.placed) {
        const int64_t id = placementAt(x, y);
        const bool isMarrows = std::pair(x, y) == Travels::kMarrowsPost;
        placed.placements.push_back(
            {.objectId = id,
             .placementId = 1,
             .playerName = isMarrows ? County::kMarrow.name : playerName(server),
             .leagueShortName = isMarrows ? tagOf(server, County::kMarrow) : ownLeague(server).shortName,
             .tileX = x,
             .tileY = y,
             .endTime = lookUp(own.placedUntil, id, end)});
    }
    server.push(placed);
    CMSG_THIRDFORCE_SYNC wanderers{.serverId = homeServer(server)}; // leagues that no player leads
    for (const auto& [id, league] : CDominionNpcConfig::singleton().rows)
        wanderers.thirdForces.push_back(
            {.objectId = kWanderers + id, .npcId = uint32_t(id), .castleLevel = 1});
    server.push(wanderers);
    tellForts(server);
}

using HeldDominions = std::map<int, std::pair<County::League, int>>; // by whom, and their levels
static HeldDominions dominionsOfOthers(LocalServer& server)
{
    const auto &spoons = County::kSpoons, &grapes = County::kGrapes, &nobody = County::kNoLeague;
    const auto& changed = server.data<OwnDominions>("Dominions");
    const auto& kings = changed.isThroneLost ? grapes : spoons;
    HeldDominions all = {{1, {nobody, 1}},  {3, {spoons, 2}},      {7, {nobody, 3}},    {11, {grapes, 2}},
                         {12, {nobody, 1}}, {13, {grapes, 3}},     {14, {grapes, 2}},   {15, {nobody, 1}},
                         {16, {nobody, 3}}, {kThrone, {kings, 4}}, {4002, {grapes, 1}}, {4003, {grapes, 1}}};
    for (const auto& [id, league] : changed.wonBy)
        all.try_emplace(id, nobody, 1).first->second.first = findLeague(server, league);
    return all;
}

std::map<int32_t, int16_t> dominionsOfNewLeague(LocalServer& server)
{
    std::map<int32_t, int16_t> levels;
    for (const auto& [id, held] : dominionsOfOthers(server))
        if (held.first.id && uint64_t(held.first.id) == ownLeague(server).id)
            levels[id] = int16_t(held.second);
    return levels;
}

static HeldDominions heldDominions(LocalServer& server)
{
    const OwnLeague& own = ownLeague(server);
    HeldDominions all = dominionsOfOthers(server);
    for (auto& [id, held] : all)
        if (uint64_t(held.first.id) == own.id) held.first = County::kNoLeague; // he knows better himself
    for (const auto& [id, level] : server.data<OwnDominions>("Dominions").levels)
        all[id] = {{int32_t(own.id), own.shortName.c_str(), own.name.c_str(), int32_t(own.flag)}, level};
    return all;
}

std::pair<County::League, int> holderOf(LocalServer& server, int dominion)
{
    return lookUp(heldDominions(server), dominion, std::pair(County::kNoLeague, 1));
}

void tellDominions(LocalServer& server)
{
    CMSG_DOMINION_SYNC dominions{.serverId = homeServer(server)};
    constexpr uint8_t kGuardsBeaten = 8; // a flag
    const auto guards = holyGuards(server, server.data<Travels>("Travels"));
    const int strength = std::accumulate(guards.begin(), guards.end(), 0) / 2;
    for (const auto& [id, held] : heldDominions(server)) {
        const auto& [league, level] = held;
        const bool isHoly = id == kHolyPlace, isGuarded = isHoly && !league.id && !guards.empty();
        dominions.dominions.push_back(
            {.objectId = kDominions + id,
             .dominionConfigId = uint32_t(id),
             .dominionLevel = uint16_t(level),
             .stateFlags = isHoly && !isGuarded ? kGuardsBeaten : uint8_t(0),
             .occupierId = league.id,
             .leagueShortName = league.shortName,
             .protectEndTime = uint32_t(safeUntil(server, id)),
             .changeTime = id == kThrone ? uint32_t(throneWar(server).heldSec) : 0,
             .dominionExtra = isGuarded ? uint32_t(strength) : 0});
    }
    server.push(dominions);
}

void tellOccupation(LocalServer& server)
{
    CMSG_SYNC_ALL_DOMINION_OCCUPY all{.serverId = homeServer(server)};
    for (const auto& [id, held] : heldDominions(server))
        all.occupations.push_back(
            {.dominionId = id,
             .occupyTime = id == kThrone ? int32_t(server.data<OwnDominions>("Dominions").throneSec) : 0,
             .shieldEndTime = int32_t(safeUntil(server, id)),
             .ownerLeagueId = held.first.id,
             .ownerLeagueName = held.first.shortName,
             .ownerLeagueFlag = held.first.flag});
    server.push(all);
}

void findOnMap(LocalServer& server, const CMSG_REQUEST_MONSTER_POS& request)
{
    const int level = request.searchLevel, kind = request.searchSubKind;
    CMSG_RESPONSE_MONSTER_POS reply{.searchKind = request.searchKind, .searchSubKind = request.searchSubKind};
    const auto answer = [&reply](std::pair<uint16_t, uint16_t> place) {
        reply.found = 1;
        std::tie(reply.tileX, reply.tileY) = place;
    };
    enum { kMonster = 2, kField = 4, kAnyInvader = 256 };
    const auto& own = server.data<Travels>("Travels");
    if (request.searchKind == kMonster && level >= 1 && level <= kStrongest &&
        isThere(server, own, kMonsters + level))
        answer(placeOfMonster(level));
    const std::pair field = placeOfField(kind, level);
    const bool isFree = std::ranges::none_of(own.gathering, [&](const auto& stay) {
        return std::pair(stay.second.march.toX, stay.second.march.toY) == field;
    });
    if (request.searchKind == kField && level >= 1 && level <= kBestField && kind >= kFirstField &&
        kind <= kLastField && isFree)
        answer(field);
    const auto* invader = invaderOfWeek(server);
    if (request.searchKind == kAnyInvader && invader && invader->lv == level &&
        isThere(server, own, kInvader))
        answer(kInvaderPlace);
    server.push(reply);
}

// Against whoever holds it now, but for the player's league: it would look in vain for the attack among its wars.
static std::vector<SDominionBattleInfoBase> grapesBattles(LocalServer& server)
{
    std::vector<SDominionBattleInfoBase> battles;
    for (const int dominion : {7, 3}) {
        const auto defender = holderOf(server, dominion).first;
        const bool isOurs = defender.id && uint64_t(defender.id) == ownLeague(server).id;
        if (isOurs || defender.id == County::kGrapes.id || safeUntil(server, dominion)) continue;
        battles.push_back(
            {.battleId = int64_t(battles.size()) + 1,
             .dominionId = dominion,
             .defenderLeagueShortName = defender.shortName,
             .battleTime = battles.empty() ? int32_t(endOfTurn(server, 1500)) : 0,
             .attackerName = County::kGrumbold.name,
             .spareShort = int16_t(County::kGrumbold.x),
             .spareShort2 = int16_t(County::kGrumbold.y),
             .isBuildup = battles.empty(),
             .attackerLeagueId = County::kGrapes.id,
             .attackerLeagueShortName = County::kGrapes.shortName});
    }
    return battles;
}

void tellTrendCount(LocalServer& server) // the leagues' wars are news for who is in one
{
    const size_t battles = ownLeague(server).id ? grapesBattles(server).size() : 0;
    server.push(CMSG_SYNC_ALL_DOMINION_BATTLE_COUNT{.battleCount = int16_t(battles)});
}

void tellTrend(LocalServer& server)
{
    const auto owner = holderOf(server, kHolyPlace).first;
    server.push(CMSG_SYNC_ALL_DOMINION_BATTLE{
        .lastBatch = 1,
        .battles = grapesBattles(server),
        .holyPlaces = {
            {.holyPlaceId = kHolyPlace,
             .ownerLeagueFlag = owner.flag,
             .ownerLeagueName = owner.name,
             .hpRate = holyGuards(server, server.data<Travels>("Travels"))}}});
    tellTrendCount(server);
}
