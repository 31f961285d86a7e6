#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/Season.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Protocol/Map/DominionMsg.h"

#include <cmath>
#include <numbers>

void Marches::tell() const
{
    for (const March& march : m_own.marches)
        tell(march);
}

void Marches::tellIn(uint32_t map) const
{
    for (const March& march : m_own.marches)
        if (mapOf(m_server, march) == map) tell(march);
}

void Marches::tell(const March& m) const
{
    const auto travelled = int64_t(double(m_server.now() * 1000 - m.startMs) * m.speed / 1000);
    SMarchSyncInfo info;
    info.marchId = m.id, info.queueId = m.queue, info.ownerId = m_server.playerId, info.marchType = m.kind;
    info.speed = m.speed, info.srcTileX = m.fromX, info.srcTileY = m.fromY;
    info.destTileX = m.toX, info.destTileY = m.toY;
    info.travelled = uint32_t(std::max<int64_t>(0, travelled)), info.marchParam = std::to_string(m.target);
    info.championBannerId = uint32_t(bannerOfSeason(m_server));
    m_server.push(CMSG_NOTIFY_OWNER_MARCH{.march = info, .ownerMarchValue = mapOf(m_server, m)});
    m_server.push(CMSG_SYNC_MARCH_NEW{
        .marches = {info},
        .marchArmies = {{.armies = armiesOf(m_server, m.troops)}},
        .rallyArmies = {{}},
        .marchExtraIds = {0}});
}

void Marches::tellWhoIsOut() const
{
    CMSG_HERO_QUEUE_EXPEDITION_INFO out;
    for (const March& m : armiesOut(m_own)) {
        ExpeditionQueue queue{.expeditionId = m.queue};
        queue.heroes.assign(m.troops.begin(), m.troops.end());
        out.expeditions.push_back(queue);
    }
    m_server.push(out);
}

void Marches::tellArmy(int64_t id) const
{
    CMSG_SYNC_MARCH_ARMY_INFO_NEW army{.marchId = id};
    const auto add = [&](const March& march) {
        const auto armies = armiesOf(m_server, march.troops);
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

void Marches::tellQueue(uint16_t queue) const
{
    const auto march = std::ranges::find(m_own.marches, queue, &March::queue);
    m_server.push(CMSG_SELF_MARCH_QUEUE_RETURN{
        .armies = march == m_own.marches.end() ? std::vector<SMarchArmyInfo>()
                                               : armiesOf(m_server, march->troops)});
}

static SStationSynInfoBase tentOf(LocalServer& server, const March& m)
{
    const double degrees = std::atan2(m.toY - m.fromY, m.toX - m.fromX) * 180 / std::numbers::pi;
    SStationSynInfoBase tent{
        .objectId = kTents + m.queue,
        .ownerId = server.playerId,
        .headId = uint32_t(playerHead(server)),
        .castleLevel = uint8_t(castleOf(server)),
        .playerName = playerName(server),
        .leagueShortName = ownLeague(server).shortName,
        .tileX = m.toX,
        .tileY = m.toY,
        .direction = uint16_t(std::fmod(degrees + 360, 360))};
    for (const auto& army : armiesOf(server, m.troops))
        tent.soldiers[army.soldierId] += army.soldierCount;
    return tent;
}

void Marches::tellCamps() const
{
    CMSG_SYNC_DEFEND_INFO all;
    CMSG_STATION_SYNC tents{.serverId = mapOfCastle(m_server)};
    for (const auto& [queue, stay] : m_own.camping) {
        const March& m = stay.march;
        switch (m.kind) {
        case kMarchReinforce:
            all.castles.push_back(
                {.queueId = queue, .ownerId = uint64_t(m.target), .targetX = m.toX, .targetY = m.toY});
            break;
        case kMarchDefendDominion:
            all.dominions.push_back({.queueId = queue, .dominionId = uint32_t(m.target)});
            break;
        case kMarchDefendFort:
            all.leagueBuilds.push_back({.queueId = queue, .targetX = m.toX, .targetY = m.toY});
            break;
        default:
            all.stations.push_back({.queueId = queue, .targetX = m.toX, .targetY = m.toY});
            tents.stations.push_back(tentOf(m_server, m));
        }
    }
    m_server.push(all);
    if (!tents.stations.empty()) m_server.push(tents);
}

uint8_t battleOf(int rally)
{
    switch (rally) {
    case kMarchDominionRally: return 1;
    case kMarchInvaderRally: return 5;
    case kMarchRallyAfar: return 9;
    case kMarchFortRally: return 13;
    case kMarchAnubisRally: return 14;
    default: return 0;
    }
}

void Marches::tellRallies() const
{
    CMSG_SYNC_OWNER_BUILDUP all;
    for (const auto& [queue, stay] : m_own.rallies) {
        const bool isForDominion = stay.march.kind == kMarchDominionRally; // then its id stands for the place
        const auto dominion = uint32_t(stay.march.target - kDominions);
        all.buildups.push_back(
            {.buildupId = uint64_t(stay.march.id),
             .battleType = battleOf(stay.march.kind),
             .buildupFlag = stay.march.id != kFriendsRally,
             .buildupWord = queue,
             .buildupEndTime = uint32_t(stay.endSec),
             .targetX = isForDominion ? uint16_t(dominion) : stay.march.toX,
             .targetY = isForDominion ? uint16_t(dominion >> 16) : stay.march.toY});
        all.buildupTexts.push_back(
            std::to_string(stay.march.kind == kMarchRallyAfar ? kServerNextDoor : kHomeServer));
    }
    m_server.push(all);
    tellWars(m_server);
}
