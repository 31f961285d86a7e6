#pragma once
#include "Engine/Core/Geometry.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/Map/MapBossMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"

#include <functional>
#include <optional>
#include <unordered_map>
#include <variant>

// What stands on the kingdom map. The numbers are the server's, too.
enum class MapKind : uint8_t {
    None,
    Resource,
    Monster,
    Castle, // of a player or of a league that the computer plays
    Dominion,
    Tent,
    Harbour,
    AlienCastle,
    Placement,
    Camel,
    Boss,
    LeagueBuilding,
    Anubis,
    HolyMonster,
};

using MapRecord = std::variant<
    std::monostate, SResourceSyncInfoBase, SMonsterSyncInfoBase, SCastleSynInfoBase, SThirdForceSynInfoBase,
    SDominionSynInfoBase, SStationSynInfoBase, SHarborSynInfoBase, SAlienSyncInfoBase, SPlacementSynInfo,
    SCamelSyncInfoBase, SBossSyncInfoBase, SLeagueBuildSynInfoBase, SHolyPlaceMonsterSyncInfoBase>;

// A square of tiles; (x, y) is its upper corner.
struct MapSquare {
    int x = 0, y = 0, side = 1;
    bool contains(int tileX, int tileY) const
    {
        return tileX >= x && tileY >= y && tileX < x + side && tileY < y + side;
    }
    Vec2 centre() const { return {float(x) + float(side - 1) / 2, float(y) + float(side - 1) / 2}; }
};

struct MapObject {
    int64_t id = 0;
    MapKind kind = MapKind::None;
    MapSquare tiles;
    MapRecord record;        // as the server told it last
    int64_t receivedMs = 0;  // local time
    bool isConfirmed = true; // false: it was there once; what the running query doesn't name again goes
    bool burnsDown = false;  // and goes by itself
    template <class Record>
    const Record* as() const // null: it is of another kind
    {
        return std::get_if<Record>(&record);
    }
};

// The one place that knows where a record's object stands: each kind has its line there. Without a place it is not shown.
std::optional<MapObject> toMapObject(MapRecord record);

// The objects that the client knows, found by id, tile and neighbourhood. It costs what is asked for, not what is known.
class MapObjects {
public:
    const MapObject& put(MapObject object);
    void remove(int64_t id);
    void clear();
    size_t size() const { return m_byId.size(); }
    MapObject* find(int64_t id);
    const MapObject* find(int64_t id) const { return const_cast<MapObjects*>(this)->find(id); }
    const MapObject* findAt(int x, int y) const; // whatever covers the tile; the one told last
    void each(const std::function<void(MapObject&)>& visit);
    // All whose square may touch these tiles, the last ones included.
    void eachIn(int left, int top, int right, int bottom, const std::function<void(MapObject&)>& visit);

private:
    static constexpr int kCell = 16, kLargest = 8; // tiles
    static uint32_t keyOf(int x, int y) { return uint32_t(x & 0xffff) | uint32_t(y & 0xffff) << 16; }
    std::unordered_map<int64_t, MapObject> m_byId;
    std::unordered_map<uint32_t, int64_t> m_byTile;
    std::unordered_map<uint32_t, std::vector<int64_t>> m_byCell; // of the upper corner
};
