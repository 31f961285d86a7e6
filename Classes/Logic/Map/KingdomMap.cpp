#include "Logic/Map/KingdomMap.h"

#include "Config/Global.h"
#include "Config/Map.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Map/CLaunchExpedition.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

#include <cmath>

static constexpr float kQueryWay = 5, kQueryReach = 10.05f; // tiles

void KingdomMap::init()
{
    using Self = KingdomMap;
    receive(
        &Self::onCastles, &Self::onMonsters, &Self::onResources, &Self::onDominions, &Self::onStations,
        &Self::onHarbors, &Self::onThirdForces, &Self::onAliens, &Self::onPlacements, &Self::onCamels,
        &Self::onBosses, &Self::onLeagueBuildings, &Self::onHolyMonsters, &Self::onObjectLeaves,
        &Self::onMonsterDies, &Self::onCastleBurns, &Self::onQueryFinished, &Self::onOwnerCastle,
        &Self::onServerMarches, &Self::onMarchRemoved, &Self::onOwnerMarch, &Self::onMarchEnd,
        &Self::onCollect, &Self::onStopCollect, &Self::onMarchArmyInfo, &Self::onQueueArmyInfo,
        &Self::onSearchAnswered, &Self::onSyncBuildup, &Self::onUpdateOwnerBuildup, &Self::onSyncDefendInfo,
        &Self::onSyncBattleInfo, &Self::onOccupation, &Self::onNameInfo, &Self::onCannonDamage,
        &Self::onPlacementLimitCount);
    join(CGameLogic::singleton(), this);
    listen(CGameLogic::singleton().userInfoComplete, [this] {
        if (!m_isWatched || m_state.noviceScene) return;
        m_query.end(); // its answer is lost
        m_state.objects.each([](MapObject& object) { object.isConfirmed = false; });
        // Meanwhile a war may have begun or ended for him.
        const int there = m_state.viewedServer;
        const bool isSameMap = there / kServersPerMap == getSelfMapType() ||
            CEmperorWarActivityManager::singleton().IsInViewStatus();
        enableSync(isSameMap ? there : 0); // the new connection knows nothing of it
        viewMoved(m_state.centre);
    });
}

void KingdomMap::OnGameReloaded()
{
    clearView();
    m_query.end();
    m_state = {};
    m_isWatched = false;
}

void KingdomMap::onQuickLogin() // the server tells them anew
{
    m_state.ownMarches.clear();
    m_state.gatherings.clear();
    m_state.buildups.clear();
    m_state.camps.clear();
    if (m_isWatched) m_state.viewedServer = getCurrentServer(); // when he is back, home may be elsewhere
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
    if (m_state.noviceScene) return server == kStory;
    if (server > kServersPerMap) server -= server % kServersPerMap;
    return int(server) == getCurrentServer();
}

void KingdomMap::enterNoviceMap(int scene)
{
    disableSync(); // the server's world stays outside
    m_isWatched = true;
    m_state.noviceScene = scene;
    m_state.realCastle = m_state.ownCastle;
}

void KingdomMap::leaveStory()
{
    if (std::exchange(m_state.noviceScene, 0)) m_state.ownCastle = m_state.realCastle;
}

void KingdomMap::enableSync(int server, Vec2 centre)
{
    const int wanted = server ? server : getSelfServerID();
    const bool isShown = m_isWatched && !m_state.noviceScene && getCurrentServer() == wanted;
    leaveStory();
    if (!isShown) clearView();
    m_isWatched = true;
    if (centre.x >= 0) m_state.centre = centre;
    m_state.lastQuery = {-100, -100};
    if (wanted != getSelfServerID()) {
        m_state.viewedServer = server;
        query(m_state.centre.x < 0 ? m_state.ownCastle : m_state.centre);
    } else {
        m_state.viewedServer = 0;
        send(CMSG_ENABLE_VIEW{.enable = 1});
        showLastSeen();
    }
    serverChanged();
}

void KingdomMap::disableSync()
{
    const bool wasStory = m_state.noviceScene;
    if (m_isWatched && !wasStory && isSelfServer()) {
        m_state.lastSeen = std::exchange(m_state.objects, {});
        m_state.lastSeenServer = getCurrentServer();
    }
    leaveStory();
    if (std::exchange(m_isWatched, false) && !wasStory) send(CMSG_ENABLE_VIEW{.enable = 0});
    m_state.viewedServer = 0; // in his city he is at home
    clearView();
    m_query.end();
}

void KingdomMap::clearView()
{
    m_state.objects.clear();
    m_state.marches.clear();
    cleared();
}

void KingdomMap::showLastSeen() // until the server has told how it is now
{
    MapObjects seen = std::exchange(m_state.lastSeen, {});
    if (std::exchange(m_state.lastSeenServer, 0) != getCurrentServer()) return;
    seen.each([this](MapObject& object) {
        const bool isOwnCastle = object.id == int64_t(GetMainPlayer()->getQoxID());
        const bool hasMoved =
            isOwnCastle && Vec2{float(object.tiles.x), float(object.tiles.y)} != m_state.ownCastle;
        object.isConfirmed = false;
        if (!object.burnsDown && !hasMoved) objectChanged(m_state.objects.put(std::move(object)));
    });
}

// What stands where

template <class List>
void KingdomMap::takeObjects(unsigned server, const List& records)
{
    if (!m_isWatched || !IsServerMsg(server)) return;
    for (const auto& record : records)
        if (auto object = toMapObject(record)) objectChanged(m_state.objects.put(std::move(*object)));
}

// A boss that leaves before its time has been beaten, a league building without strength was torn down.
static KingdomMap::Gone howItGoes(const MapObject& object)
{
    constexpr int kLastSec = 2;
    const auto isEarly = [](int64_t end) { return end - SSTimer::getServerTime() > kLastSec; };
    const auto* boss = object.as<SBossSyncInfoBase>();
    const auto* anubis = object.kind == MapKind::Anubis ? object.as<SAlienSyncInfoBase>() : nullptr;
    const auto* building = object.as<SLeagueBuildSynInfoBase>();
    if ((boss && isEarly(boss->endTime)) || (anubis && isEarly(anubis->endTime)))
        return KingdomMap::Gone::Dies;
    return building && !building->buildingValue ? KingdomMap::Gone::BurnsDown : KingdomMap::Gone::AtOnce;
}

void KingdomMap::onObjectLeaves(const CMSG_OBJECT_LEAVE_SCENE& m)
{
    const MapObject* object = m_state.objects.find(m.objectId);
    if (object && !object->burnsDown) removeObject(m.serverId, m.objectId, howItGoes(*object));
}

void KingdomMap::onPlacementLimitCount(const CMSG_PLACEMENT_LIMIT_COUNT&)
{
    showTip({.textId = "place_item_ui_text6"});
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
    m_state.centre = centre;
    const bool isNew = m_state.lastQuery.x < 0; // another kingdom, which needs no answer of the former
    if (!m_isWatched || m_state.noviceScene || (isQuerying() && !isNew)) return;
    if (centre.distance(m_state.lastQuery) > kQueryWay) query(centre);
}

void KingdomMap::query(Vec2 centre)
{
    const int x = int(centre.x), y = int(centre.y);
    if (!isQuerying()) m_state.answersDue = 0;
    const auto ask = [this](const auto& request) {
        send(request);
        ++m_state.answersDue;
    };
    if (m_state.lastQuery.x < 0 && !isSelfServer()) // the first look at another kingdom
        ask(CMSG_START_LOOK_OTHER_SERVER{
            .serverId = uint32_t(getCurrentServer()), .tileX = uint16_t(x), .tileY = uint16_t(y)});
    else
        ask(CMSG_QUERY_MAP{.tileX = uint16_t(x), .tileY = uint16_t(y)});
    if (MapRules::seesThrone(centre))
        ask(CMSG_QUERY_MAP{.tileX = MapRules::kThrone, .tileY = MapRules::kThrone});
    m_state.lastQuery = centre;
    m_query.end();
    m_query.begin();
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
    if (--m_state.answersDue > 0) return; // what it doesn't name the next one may
    m_query.end();
    std::vector<int64_t> gone;
    m_state.objects.each([&](MapObject& object) {
        if (!object.isConfirmed && !object.burnsDown) gone.push_back(object.id);
    });
    for (const int64_t id : gone)
        removeObject(unsigned(getCurrentServer()), id, Gone::AtOnce);
    gone.clear();
    for (const auto& [id, march] : m_state.marches)
        if (!march.isConfirmed) gone.push_back(id);
    for (const int64_t id : gone)
        removeMarch(id, m_state.marches[id].getShare() < 1); // who has arrived may fight there
    viewMoved(m_state.centre); // it may have gone on meanwhile
}

void KingdomMap::onCastleBurns(const CMSG_OBJECT_DELAY_LEAVE& m)
{
    constexpr uint8_t kBurns = 2; // a state flag
    const MapObject* castle = IsServerMsg(m.serverId) ? m_state.objects.find(m.objectId) : nullptr;
    const auto* record = castle ? castle->as<SCastleSynInfoBase>() : nullptr;
    if (!record || Vec2{float(m.tileX), float(m.tileY)} == m_state.ownCastle) return;
    SCastleSynInfoBase burning = *record;
    burning.stateFlags |= kBurns;
    MapObject ruin = *toMapObject(burning);
    ruin.burnsDown = true;
    objectChanged(m_state.objects.put(std::move(ruin)));
    const auto leave = [this, m] { // unless it stands elsewhere by then
        const MapObject* there = getObject(m.tileX, m.tileY);
        if (there && there->id == m.objectId) removeObject(m.serverId, m.objectId, Gone::AtOnce);
    };
    DelayCaller::callOnce(leave, int64_t(CGlobalConfig::singleton().BattleTime.castle) * 1000);
}

int KingdomMap::getToOtherSvrPlayerDistance(Vec2 tile) const
{
    const Vec2 home = m_state.ownCastle;
    return CHarborConfig::singleton().getExpeditionDistance(
        home.x, home.y, tile.x, tile.y, CLaunchExpedition::singleton().routeValue);
}

void KingdomMap::onOwnerCastle(const CMSG_NOTIFY_OWNER_CASTLE& m)
{
    const Vec2 tile{float(m.tileX), float(m.tileY)};
    if (m_state.noviceScene) { // there it stands elsewhere
        m_state.realCastle = tile;
        return;
    }
    const Vec2 before = std::exchange(m_state.ownCastle, tile);
    if (before == m_state.ownCastle) return;
    const MapObject* castle = m_state.objects.find(int64_t(GetMainPlayer()->getQoxID()));
    if (const auto* record = castle ? castle->as<SCastleSynInfoBase>() : nullptr) {
        SCastleSynInfoBase moved = *record;
        moved.tileX = m.tileX, moved.tileY = m.tileY;
        objectChanged(m_state.objects.put(*toMapObject(moved)));
    }
    ownCastleMoved();
}

MADE_HERE(KingdomMap);
