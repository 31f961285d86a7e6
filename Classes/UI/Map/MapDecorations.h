#pragma once
#include "Logic/Map/MapObjects.h"

#include <unordered_set>

namespace vellow {
class TMXTiledMap;
}

// What the drawn land says about its tiles: where nothing can stand, and which trees and rocks make way for what does.
class MapDecorations final {
public:
    void use(vellow::TMXTiledMap* map, int margin); // null: there is none
    void put(const MapObject& object);
    void remove(int64_t object);

private:
    bool isBlocked(int x, int y) const;
    void setTileVisible(int x, int y, bool visible);
    vellow::TMXTiledMap* m_map = nullptr;
    int m_margin = 0;
    std::unordered_map<int64_t, MapSquare> m_places;
    std::unordered_set<uint32_t> m_taken; // tiles
};
