#include "LocalServer/County.h"
#include "Protocol/AttributeMsg.h"
#include "Protocol/BuildupMsg.h"
#include "Protocol/MapBattleMsg.h"
#include "Protocol/MapMsg.h"
#include "Protocol/MarchMsg.h"

#include <cmath>

// What stands around the player's castle, and his marches. It says yes to each of them; all walk at the same pace.

namespace {

struct March {
    int64_t id = 0, target = 0;
    uint8_t kind = 0;
    uint16_t fromX = 0, fromY = 0, toX = 0, toY = 0, queue = 0;
    int64_t startMs = 0;
    void wire(auto& w) { w(id, target, kind, fromX, fromY, toX, toY, queue, startMs); }
};
struct Travels {
    uint16_t castleX = 630, castleY = 630;
    int64_t lastMarch = 0;
    std::vector<March> marches;
    std::map<uint16_t, March> gathering; // by queue
    std::map<int64_t, int64_t> beaten;   // monsters, until when
};
constexpr uint32_t kServer = 1, kSpeed = 1500; // thousandths of a tile per second
constexpr int kGatherSec = 60, kFightSec = 3, kBeatenSec = 60, kHome = 100;

constexpr int64_t kFields = 30'000, kMonsters = 20'000, kDominions = 40'000;

double secondsOf(const March& m)
{
    return std::hypot(double(m.toX) - m.fromX, double(m.toY) - m.fromY) * 1000 / kSpeed;
}

class Map {
public:
    Map(LocalServer& server, Travels& own) : m_server(server), m_own(own) {}

    void tellPlace() const
    {
        m_server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = m_own.castleX, .tileY = m_own.castleY});
        CMSG_CASTLE_SYNC castles{.serverId = kServer};
        castles.castles.push_back(
            {.objectId = m_server.playerId,
             .castleLevel = 8,
             .headId = 1,
             .tileX = m_own.castleX,
             .tileY = m_own.castleY,
             .stateFlags = 1,
             .playerName = playerName(m_server),
             .leagueId = County::kSpoons.id,
             .leagueShortName = County::kSpoons.shortName});
        for (const auto* one : County::kAll) {
            if (!one->castle) continue;
            castles.castles.push_back(
                {.objectId = one->id,
                 .castleLevel = one->castle,
                 .headId = uint32_t(one->head),
                 .tileX = one->x,
                 .tileY = one->y,
                 .playerName = one->name,
                 .leagueId = one->league.id,
                 .leagueShortName = one->league.shortName});
        }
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
        CMSG_DOMINION_SYNC dominions{.serverId = kServer};
        dominions.dominions = {
            {.objectId = kDominions + 3,
             .dominionConfigId = 3,
             .dominionLevel = 2,
             .occupierId = 501,
             .leagueShortName = "SPN"},
            {.objectId = kDominions + 7, .dominionConfigId = 7, .dominionLevel = 3},
            {.objectId = kDominions + 4001,
             .dominionConfigId = 4001,
             .dominionLevel = 4,
             .occupierId = 502,
             .leagueShortName = "SRG"}};
        m_server.push(dominions);
    }
    void tellFields() const
    {
        CMSG_RESOURCE_SYNC fields{.serverId = kServer};
        for (int kind = 3; kind <= 6; ++kind)
            for (int level = 1; level <= 3; ++level) {
                const auto x = uint16_t(580 + 10 * kind + 3 * level);
                bool isTaken = false;
                for (const auto& [queue, march] : m_own.gathering)
                    isTaken |= march.toX == x;
                fields.resources.push_back(
                    {.objectId = kFields + kind * 100 + level,
                     .resourceId = uint32_t(kind * 100 + level),
                     .tileX = x,
                     .tileY = 648,
                     .resourceAmount = 20000,
                     .occupierId = isTaken ? m_server.playerId : 0,
                     .castleLevel = 8,
                     .collectSpeed = 1'000'000});
            }
        m_server.push(fields);
    }
    void tellMarch(const March& m) const
    {
        const auto travelled = uint32_t(double(m_server.now() * 1000 - m.startMs) * kSpeed / 1000);
        SMarchSyncInfo info;
        info.marchId = m.id, info.queueId = m.queue, info.ownerId = m_server.playerId,
        info.marchType = m.kind;
        info.speed = kSpeed, info.srcTileX = m.fromX, info.srcTileY = m.fromY;
        info.destTileX = m.toX, info.destTileY = m.toY;
        info.travelled = std::max(0, int(travelled)), info.marchParam = std::to_string(m.target);
        m_server.push(CMSG_NOTIFY_OWNER_MARCH{.march = info, .ownerMarchValue = kServer});
        m_server.push(CMSG_SYNC_MARCH_NEW{
            .marches = {info},
            .marchArmies =
                {{.armies =
                      {{.heroId = 1, .soldierCount = 600, .soldierId = 2002},
                       {.heroId = 2, .soldierCount = 900, .soldierId = 4003},
                       {.heroId = 3, .soldierCount = 1200, .soldierId = 1002}}}},
            .rallyArmies = {{}},
            .marchExtraIds = {0}});
    }
    void start(March m)
    {
        m.id = ++m_own.lastMarch;
        m.startMs = m_server.now() * 1000;
        m_own.marches.push_back(m);
        tellMarch(m);
        await(m);
    }
    void await(const March& m)
    {
        const double left = secondsOf(m) - double(m_server.now() * 1000 - m.startMs) / 1000;
        m_server.later(std::max(0.0, left), [this, id = m.id] { arrive(id); });
    }
    void arrive(int64_t id)
    {
        const auto found = std::ranges::find(m_own.marches, id, &March::id);
        if (found == m_own.marches.end()) return; // it was called home
        const March m = *found;
        m_own.marches.erase(found);
        m_server.push(CMSG_NOTIFY_MARCH_END{.marchId = id, .returned = m.kind >= kHome, .marchType = m.kind});
        if (m.kind >= kHome) {
            m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id});
        } else if (m.kind == 1) {
            m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = id});
            m_own.gathering[m.queue] = m;
            m_server.push(CMSG_NOTIFY_COLLECT_INFO{
                .totalTime = kGatherSec,
                .remainingTime = kGatherSec,
                .tileX = m.toX,
                .tileY = m.toY,
                .queueId = m.queue,
                .resourceId = uint32_t(m.target - kFields)});
            tellFields();
            m_server.later(kGatherSec, [this, queue = m.queue, id] {
                if (m_own.gathering.contains(queue) && m_own.gathering[queue].id == id) endGathering(queue);
            });
        } else {
            const bool isMonster = m.target > kMonsters && m.target < kFields;
            if (isMonster) {
                m_own.beaten[m.target] = m_server.now() + kBeatenSec;
                m_server.later(kFightSec, [this, m] {
                    m_server.push(CMSG_MONSTER_DIE{.objectId = m.target, .serverId = kServer});
                    m_server.push(CMSG_SYNC_BATTLE_INFO{.marchType = m.kind, .won = 1});
                });
            }
            m_server.later(kFightSec + 1, [this, m] {
                m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = m.id, .immediate = 1});
                goHome(m, m.toX, m.toY);
            });
        }
    }
    void goHome(const March& m, uint16_t x, uint16_t y)
    {
        start(
            {.target = m_server.playerId,
             .kind = uint8_t(m.kind + kHome),
             .fromX = x,
             .fromY = y,
             .toX = m_own.castleX,
             .toY = m_own.castleY,
             .queue = m.queue});
    }
    void endGathering(uint16_t queue)
    {
        const March m = m_own.gathering[queue];
        m_own.gathering.erase(queue);
        m_server.push(CMSG_NOTIFY_STOP_COLLECT{.queueId = queue});
        tellFields();
        goHome(m, m.toX, m.toY);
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

private:
    LocalServer& m_server;
    Travels& m_own;
};

} // namespace

static Responder map([](LocalServer& server) {
    auto& own = server.data<Travels>("Map");
    const auto map = std::make_shared<Map>(server, own);
    server.onEnter([&, map] {
        server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = own.castleX, .tileY = own.castleY});
        for (const March& march : std::vector(own.marches)) {
            map->tellMarch(march);
            map->await(march);
        }
    });
    server.on<CMSG_ENABLE_VIEW>([](auto&) {});
    server.on<CMSG_START_LOOK_OTHER_SERVER>([](auto&) {});
    server.on<CMSG_QUERY_MAP>([&, map](auto&) {
        map->tellPlace();
        for (const March& march : own.marches)
            map->tellMarch(march);
        server.push(CMSG_QUERY_MAP_RESULT{});
    });
    server.on<CMSG_START_MARCH>([&, map](auto& request) {
        map->start(
            {.target = request.targetId,
             .kind = request.marchType,
             .fromX = own.castleX,
             .fromY = own.castleY,
             .toX = request.tileX,
             .toY = request.tileY,
             .queue = uint16_t(own.lastMarch % 5 + 1)});
    });
    server.on<CMSG_CANCEL_MARCH>([map](auto& request) { map->callBack(request.marchId); });
    server.on<CMSG_BACK_DEFEND>([&, map](auto& request) {
        for (const uint16_t queue : request.queueIds)
            if (own.gathering.contains(queue)) map->endGathering(queue);
    });
});
