/*
 * Hides the tile pictures under placed objects and hands MapRules a test for tiles blocked by what
 * the layers draw. put and remove keep one square per object and switch its tiles one by one
 * through setTileVisible, which holds the set of taken tiles and looks up the pictures covering
 * each. use must have supplied a map before put has an effect, and it forgets the squares and
 * tiles of the map before.
 */
#include "UI/Map/MapDecorations.h"

#include "Base/LookUp.h"
#include "Config/Xml/WorldMap.h"
#include "Logic/Map/MapRules.h"
#include "Render/TMXLayer.h"
#include "Render/TMXTiledMap.h"

#include <algorithm>

using vellow::TMXLayer;

void MapDecorations::use(vellow::TMXTiledMap* map, int margin)
{
    m_map = map, m_margin = margin;
    m_places.clear();
    m_taken.clear();
    // The test reads m_map at each call, so it is withdrawn with nullptr when there is no map to
    // read.
    MapRules::setGround(
        map ? MapRules::IsBlocked([this](int x, int y) { return isBlocked(x, y); }) : nullptr);
}

bool MapDecorations::isBlocked(int x, int y) const
{
    return std::ranges::any_of(m_map->getLayers(), [&](const TMXLayer* layer) {
        const int tile = layer->getTileGIDAt(x + m_margin, y + m_margin) & TmxMap::kId;
        return tile && Map_blockXml::singleton().getCellByKey(tile);
    });
}

void MapDecorations::put(const MapObject& object)
{
    if (!m_map) return;
    const MapSquare* before = lookUp(m_places, object.id);
    const MapSquare now = object.tiles;
    if (before && before->x == now.x && before->y == now.y && before->side == now.side) return;
    remove(object.id);
    m_places[object.id] = now;
    for (int i = 0; i < now.side * now.side; ++i)
        setTileVisible(now.x + i % now.side, now.y + i / now.side, false);
}

void MapDecorations::remove(int64_t object)
{
    const auto place = m_places.extract(object);
    if (!place || !m_map) return;
    const MapSquare was = place.mapped();
    for (int i = 0; i < was.side * was.side; ++i)
        setTileVisible(was.x + i % was.side, was.y + i / was.side, true);
}

// A picture that covers several tiles comes back when all of them are free.
void MapDecorations::setTileVisible(int x, int y, bool visible)
{
    const uint32_t key = TMXLayer::keyOfTile(x + m_margin, y + m_margin);
    // The set changes before any picture is looked at, so on freeing, isTaken no longer finds this
    // tile itself. A tile already in the wanted state ends here.
    if (visible ? !m_taken.erase(key) : !m_taken.insert(key).second) return;
    for (TMXLayer* layer : m_map->getLayers()) {
        const auto* rows = Map_hide_blockXml::singleton().getHeadByKey(layer->getLayerName());
        if (!rows) continue;
        const auto [left, right] = std::minmax({rows->RangeX.first, rows->RangeX.second});
        const auto [top, bottom] = std::minmax({rows->RangeY.first, rows->RangeY.second});
        for (int dy = top; dy <= bottom; ++dy)
            for (int dx = left; dx <= right; ++dx) {
                // Walks the offset back to the cell that holds the picture: with an offset of 1, 0
                // the tile 5, 5 is covered from 4, 5.
                const int column = x + m_margin - dx, row = y + m_margin - dy;
                const int tile = layer->getTileGIDAt(column, row) & TmxMap::kId;
                const auto* picture = tile ? rows->getCellByKey(tile) : nullptr;
                if (!picture) continue;
                const auto covers = [&](const auto& block) {
                    return block.offsetX == dx && block.offsetY == dy;
                };
                const auto isTaken = [&](const auto& block) {
                    return m_taken.contains(TMXLayer::keyOfTile(column + block.offsetX, row + block.offsetY));
                };
                if (!std::ranges::any_of(picture->Blocks, covers)) continue;
                if (visible && std::ranges::any_of(picture->Blocks, isTaken)) continue;
                layer->setTileVisible(row * int(layer->getLayerSize().w) + column, visible);
            }
    }
}
