#include "Logic/Map/KingdomMap.h"

#include "Logic/PlayerUser.h"
#include "Protocol/BuildupMsg.h"

#include <cmath>

static constexpr int kServersPerMap = 1'000'000;            // a server's number tells which map is meant
static constexpr float kQueryWay = 5, kQueryReach = 10.05f; // tiles

void KingdomMap::init()
{
    using Self = KingdomMap;
    receive(
        &Self::onCastles, &Self::onMonsters, &Self::onResources, &Self::onDominions, &Self::onStations,
        &Self::onHarbors, &Self::onThirdForces, &Self::onAliens, &Self::onPlacements, &Self::onCamels,
        &Self::onBosses, &Self::onObjectLeaves, &Self::onMonsterDies, &Self::onCastleBurns,
        &Self::onQueryFinished, &Self::onOwnerCastle, &Self::onMarches, &Self::onMarchRemoved,
        &Self::onOwnerMarch, &Self::onMarchEnd, &Self::onCollect, &Self::onStopCollect);
    join(CGameLogic::singleton(), this);
    listen(CGameLogic::singleton().userInfoComplete, [this] {
        if (m_isWatched) enableSync(m_state.viewedServer); // the new connection knows nothing of the view
    });
}

void KingdomMap::OnGameReloaded()
{
    clearView();
    m_state = {};
    m_isWatched = false;
}

void KingdomMap::onQuickLogin() // the server tells them anew
{
    m_state.ownMarches.clear();
    m_state.gatherings.clear();
    queuesChanged();
}

// The server that is looked at

int KingdomMap::getSelfMapType() const
{
    return int(GetMainPlayer()->getValue(kAttrMap));
}

int KingdomMap::getSelfServerID() const
{
    const int kind = getSelfMapType();
    return kind ? kind * kServersPerMap : GetMainPlayer()->getServerId();
}

bool KingdomMap::IsServerMsg(unsigned server) const
{
    if (server > kServersPerMap) server -= server % kServersPerMap;
    return int(server) == getCurrentServer();
}

void KingdomMap::enableSync(int server)
{
    clearView();
    m_isWatched = true;
    if (server && server != getSelfServerID()) {
        m_state.viewedServer = server;
        const Vec2 at = m_state.lastQuery;
        send(CMSG_START_LOOK_OTHER_SERVER{
            .serverId = uint32_t(server), .tileX = uint16_t(at.x), .tileY = uint16_t(at.y)});
    } else {
        m_state.viewedServer = 0;
        send(CMSG_ENABLE_VIEW{.enable = 1});
    }
    m_state.lastQuery = {-100, -100};
    serverChanged();
}

void KingdomMap::disableSync()
{
    if (std::exchange(m_isWatched, false)) send(CMSG_ENABLE_VIEW{.enable = 0});
    clearView();
}

void KingdomMap::clearView()
{
    m_state.objects.clear();
    m_state.marches.clear();
    m_state.isQuerying = false;
    cleared();
}

// What stands where

template <class List>
void KingdomMap::takeObjects(unsigned server, const List& records)
{
    if (!m_isWatched || !IsServerMsg(server)) return;
    for (const auto& record : records)
        if (auto object = toMapObject(record)) objectChanged(m_state.objects.put(std::move(*object)));
}

void KingdomMap::removeObject(unsigned server, int64_t id, Gone how)
{
    const MapObject* known = IsServerMsg(server) ? m_state.objects.find(id) : nullptr;
    if (!known) return;
    const MapObject object = *known;
    m_state.objects.remove(id);
    objectGone(object, how);
}

void KingdomMap::viewMoved(Vec2 centre)
{
    if (m_isWatched && !m_state.isQuerying && centre.distance(m_state.lastQuery) > kQueryWay) query(centre);
}

void KingdomMap::query(Vec2 centre)
{
    const int x = int(centre.x), y = int(centre.y);
    send(CMSG_QUERY_MAP{.tileX = uint16_t(x), .tileY = uint16_t(y)});
    m_state.lastQuery = centre;
    m_state.isQuerying = true;
    // What the answer does not name again is no longer there.
    constexpr int kReach = int(kQueryReach);
    m_state.objects.eachIn(x - kReach, y - kReach, x + kReach, y + kReach, [&](MapObject& object) {
        const Vec2 at{float(object.tiles.x), float(object.tiles.y)};
        if (at.distance({float(x), float(y)}) < kQueryReach) object.isConfirmed = false;
    });
    for (auto& [id, march] : m_state.marches)
        if (march.getTile().distance(centre) < kQueryReach) march.isConfirmed = false;
}

void KingdomMap::onQueryFinished(const CMSG_QUERY_MAP_RESULT&)
{
    m_state.isQuerying = false;
    std::vector<int64_t> gone;
    const int x = int(m_state.lastQuery.x), y = int(m_state.lastQuery.y), reach = int(kQueryReach);
    m_state.objects.eachIn(x - reach, y - reach, x + reach, y + reach, [&](MapObject& object) {
        if (!object.isConfirmed) gone.push_back(object.id);
    });
    for (const int64_t id : gone)
        removeObject(unsigned(getCurrentServer()), id, Gone::AtOnce);
    gone.clear();
    for (const auto& [id, march] : m_state.marches)
        if (!march.isConfirmed) gone.push_back(id);
    for (const int64_t id : gone)
        removeMarch(id, true);
}

void KingdomMap::onOwnerCastle(const CMSG_NOTIFY_OWNER_CASTLE& m)
{
    m_state.ownCastle = {float(m.tileX), float(m.tileY)};
    const MapObject* castle = m_state.objects.find(int64_t(GetMainPlayer()->getQoxID()));
    if (const auto* record = castle ? castle->as<SCastleSynInfoBase>() : nullptr) {
        SCastleSynInfoBase moved = *record;
        moved.tileX = m.tileX, moved.tileY = m.tileY;
        objectChanged(m_state.objects.put(*toMapObject(moved)));
    }
    ownCastleMoved();
}

// Marches

const ModelMarchInfo* KingdomMap::getMarch(int64_t id) const
{
    const auto* march = lookUp(m_state.marches, id);
    return march ? march : lookUp(m_state.ownMarches, id);
}

void KingdomMap::onMarches(const CMSG_SYNC_MARCH_NEW& m)
{
    if (!m_isWatched || m.marches.size() != m.marchArmies.size()) return;
    for (size_t i = 0; i < m.marches.size(); ++i) {
        ModelMarchInfo march;
        static_cast<SMarchSyncInfo&>(march) = m.marches[i];
        if (march.source() == march.destination()) continue;
        march.receivedMs = SSTimer::getTimeCountMS();
        march.armies = m.marchArmies[i].armies;
        if (i < m.rallyArmies.size()) march.groups = m.rallyArmies[i];
        marchChanged(m_state.marches[march.marchId] = std::move(march));
    }
}

void KingdomMap::removeMarch(int64_t id, bool atOnce)
{
    if (const auto march = m_state.marches.extract(id)) marchGone(march.mapped(), atOnce);
}

void KingdomMap::onOwnerMarch(const CMSG_NOTIFY_OWNER_MARCH& m)
{
    ModelMarchInfo& march = m_state.ownMarches[m.march.marchId];
    static_cast<SMarchSyncInfo&>(march) = m.march;
    march.receivedMs = SSTimer::getTimeCountMS();
    queuesChanged();
}

void KingdomMap::onMarchEnd(const CMSG_NOTIFY_MARCH_END& m)
{
    m_state.ownMarches.erase(m.marchId);
    queuesChanged();
}

KingdomMap::Relation KingdomMap::getMapMarchType(const ModelMarchInfo& march) const
{
    const PlayerUser& player = *GetMainPlayer();
    if (player.isSelf(march.ownerId)) return Relation::Own;
    return player.isSelf(std::atoll(march.marchParam.c_str())) ? Relation::Hostile : Relation::Other;
}

void KingdomMap::doMarch(int kind, Vec2 tile, int64_t target, const std::vector<QueueHeroInfo>& heroes) const
{
    CMSG_START_MARCH start{
        .marchType = uint8_t(kind),
        .targetId = target,
        .tileX = uint16_t(tile.x),
        .tileY = uint16_t(tile.y),
        .serverId = uint32_t(getCurrentServer())};
    start.heroes.assign(heroes.begin(), heroes.end());
    send(start);
}

// Gatherings

void KingdomMap::onCollect(const CMSG_NOTIFY_COLLECT_INFO& m)
{
    Gathering& gathering = m_state.gatherings[m.queueId];
    static_cast<CMSG_NOTIFY_COLLECT_INFO&>(gathering) = m;
    gathering.receivedSec = SSTimer::getTimeCountSEC();
    queuesChanged();
}

void KingdomMap::onStopCollect(const CMSG_NOTIFY_STOP_COLLECT& m)
{
    m_state.gatherings.erase(m.queueId);
    queuesChanged();
}

const KingdomMap::Gathering* KingdomMap::getResourceCollectInfo(int x, int y) const
{
    for (const auto& [queue, gathering] : m_state.gatherings)
        if (gathering.tileX == x && gathering.tileY == y) return &gathering;
    return nullptr;
}

void KingdomMap::recallQueue(int queue) const
{
    CMSG_BACK_DEFEND back;
    back.queueIds.push_back(uint16_t(queue));
    send(back);
}
