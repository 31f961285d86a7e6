#include "Logic/Map/MapObjects.h"

#include "Base/LookUp.h"
#include "Base/SSTimer.h"
#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Config/Monster.h"
#include "Config/Xml/League.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/PlayerUser.h"

#include <algorithm>

namespace {

// Where each record stands. A side of 0: nowhere, its configuration is missing.
struct Place {
    int64_t id;
    MapKind kind;
    MapSquare tiles;
};
constexpr Place kNowhere{0, MapKind::None, {0, 0, 0}};

Place placeOf(std::monostate)
{
    return kNowhere;
}
Place placeOf(const SResourceSyncInfoBase& r)
{
    return {r.objectId, MapKind::Resource, {r.tileX, r.tileY}};
}
Place placeOf(const SMonsterSyncInfoBase& r)
{
    constexpr unsigned kOnlyOnServer = 500;
    return r.monsterId == kOnlyOnServer ? kNowhere : Place{r.objectId, MapKind::Monster, {r.tileX, r.tileY}};
}
Place placeOf(const SCastleSynInfoBase& r)
{
    return {r.objectId, MapKind::Castle, {r.tileX, r.tileY, 2}};
}
Place placeOf(const SThirdForceSynInfoBase& r)
{
    const auto* league = CDominionNpcConfig::singleton().getinfo(r.npcId);
    if (!league) return kNowhere;
    return {r.objectId, MapKind::Castle, {league->Pos.first, league->Pos.second, league->Grid}};
}
Place placeOf(const SDominionSynInfoBase& r) // its place is its middle
{
    const auto* row = CDominionConfig::singleton().getConfig(int(r.dominionConfigId));
    if (!row) return kNowhere;
    const int reach = std::max(1, row->Grid) - 1;
    return {r.objectId, MapKind::Dominion, {row->x - reach, row->y - reach, 2 * reach + 1}};
}
Place placeOf(const SStationSynInfoBase& r)
{
    return {r.objectId, MapKind::Tent, {r.tileX, r.tileY}};
}
Place placeOf(const SHarborSynInfoBase& r)
{
    const auto* row = CHarborConfig::singleton().getConfig(int(r.harborId));
    return row ? Place{r.objectId, MapKind::Harbour, {int(row->Pos.x), int(row->Pos.y)}} : kNowhere;
}
Place placeOf(const SAlienSyncInfoBase& r)
{
    if (LogicAnubis::isAnubisType(r.invasionId)) return {r.objectId, MapKind::Anubis, {r.tileX, r.tileY}};
    return {r.objectId, MapKind::AlienCastle, {r.tileX, r.tileY, 2}};
}
Place placeOf(const SPlacementSynInfo& r)
{
    return {r.objectId, MapKind::Placement, {r.tileX, r.tileY}};
}
Place placeOf(const SCamelSyncInfoBase& r)
{
    return {r.objectId, MapKind::Camel, {r.tileX, r.tileY}};
}
Place placeOf(const SBossSyncInfoBase& r)
{
    return {r.objectId, MapKind::Boss, {r.tileX, r.tileY}};
}
Place placeOf(const SLeagueBuildSynInfoBase& r)
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(r.territoryId);
    if (!row) return kNowhere;
    return {int64_t(r.buildingId), MapKind::LeagueBuilding, {r.posX, r.posY, std::max(1, row->Grid)}};
}
Place placeOf(const SHolyPlaceMonsterSyncInfoBase& r)
{
    return {r.objectId, MapKind::HolyMonster, {r.tileX, r.tileY}};
}

} // namespace

std::optional<MapObject> toMapObject(MapRecord record)
{
    const Place place = std::visit([](const auto& r) { return placeOf(r); }, record);
    if (place.kind == MapKind::None || place.tiles.side <= 0) return std::nullopt;
    return MapObject{
        .id = place.id,
        .kind = place.kind,
        .tiles = place.tiles,
        .record = std::move(record),
        .receivedMs = SSTimer::getTimeCountMS()};
}

const MapObject& MapObjects::put(MapObject object)
{
    const int64_t id = object.id;
    const MapObject* before = find(id);
    if (before &&
        (before->tiles.x != object.tiles.x || before->tiles.y != object.tiles.y ||
         before->tiles.side != object.tiles.side))
        remove(id), before = nullptr;
    const MapSquare tiles = object.tiles;
    MapObject& kept = m_byId[id] = std::move(object);
    for (int y = tiles.y; y < tiles.y + tiles.side; ++y)
        for (int x = tiles.x; x < tiles.x + tiles.side; ++x)
            m_byTile[keyOf(x, y)] = id;
    if (!before) m_byCell[keyOf(tiles.x / kCell, tiles.y / kCell)].push_back(id);
    return kept;
}

void MapObjects::remove(int64_t id)
{
    const auto found = m_byId.find(id);
    if (found == m_byId.end()) return;
    const MapSquare tiles = found->second.tiles;
    for (int y = tiles.y; y < tiles.y + tiles.side; ++y)
        for (int x = tiles.x; x < tiles.x + tiles.side; ++x) {
            const auto tile = m_byTile.find(keyOf(x, y));
            if (tile != m_byTile.end() && tile->second == id) m_byTile.erase(tile); // not a later one's
        }
    std::erase(m_byCell[keyOf(tiles.x / kCell, tiles.y / kCell)], id);
    m_byId.erase(found);
}

void MapObjects::clear()
{
    m_byId.clear();
    m_byTile.clear();
    m_byCell.clear();
}

MapObject* MapObjects::find(int64_t id)
{
    return lookUp(m_byId, id);
}

const MapObject* MapObjects::findAt(int x, int y) const
{
    const int64_t* id = lookUp(m_byTile, keyOf(x, y));
    return id ? find(*id) : nullptr;
}

void MapObjects::each(const std::function<void(MapObject&)>& visit)
{
    for (auto& [id, object] : m_byId)
        visit(object);
}

void MapObjects::eachIn(
    int left, int top, int right, int bottom, const std::function<void(MapObject&)>& visit)
{
    const auto cellOf = [](int tile) { return std::max(0, tile) / kCell; };
    for (int y = cellOf(top - kLargest); y <= cellOf(bottom); ++y)
        for (int x = cellOf(left - kLargest); x <= cellOf(right); ++x) {
            const auto* ids = lookUp(m_byCell, keyOf(x, y));
            if (!ids) continue;
            for (const int64_t id : *ids) {
                MapObject& object = m_byId.at(id);
                const MapSquare& t = object.tiles;
                if (t.x <= right && t.y <= bottom && t.x + t.side > left && t.y + t.side > top) visit(object);
            }
        }
}
