#include "Logic/Battle/BattleGrid.h"

#include "Config/Xml/GridMap.h"
#include "Engine/Map/TmxMap.h"

#include <cmath>

BattleGrid::BattleGrid(int mapType)
{
    const auto* row = NewMapPathXml::getInstance()->getCellByKey(mapType);
    const auto map = row ? TmxMap::load(row->resPath + row->name) : nullptr;
    if (!map) return;
    m_tileToMap = map->getTileToNode();
    m_mapToTile = m_tileToMap.inverted();
    m_cells.resize(map->width * 2, map->height * 2);
    m_cells.load(row->barrierPath);
}

// A tile's own place is its picture's corner; whole tile numbers mean the middle of the tile.
Vec2 BattleGrid::gridPosToMapPos(Vec2 grid) const
{
    return m_tileToMap.transform(grid * 0.5f - Vec2{0, 1});
}

GridPoint BattleGrid::mapPosToGirdPos(Vec2 place) const
{
    const Vec2 tile = m_mapToTile.transform(place) + Vec2{0.5f, 1.5f};
    return {int(std::floor(tile.x * 2)), int(std::floor(tile.y * 2))};
}

std::vector<Vec2> BattleGrid::findWaypoints(Vec2 from, Vec2 to) const
{
    const GridPoint end = mapPosToGirdPos(to);
    if (mapPosToGirdPos(from) == end) return {to};
    std::vector<Vec2> way;
    for (const GridPoint cell : NewMapSearch(m_cells).search(mapPosToGirdPos(from), end))
        way.push_back(cell == end ? to : getMiddle(cell));
    return way;
}

template <class F>
void BattleGrid::eachCell(Vec2 place, int width, int height, F look) const
{
    const GridPoint middle = mapPosToGirdPos(place);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            look(GridPoint{middle.x - width / 2 + x, middle.y - height / 2 + y});
}

bool BattleGrid::isFree(Vec2 place, int width, int height) const
{
    bool free = true;
    eachCell(place, width, height, [&](GridPoint cell) { free &= !m_cells.isBarrier(cell); });
    return free;
}

void BattleGrid::setObstacle(Vec2 place, int width, int height, bool stands)
{
    eachCell(place, width, height, [&](GridPoint cell) {
        if (!m_cells.contains(cell)) return;
        uint8_t& value = m_cells.at(cell);
        if (stands && value <= GridCells::kWalkable) value = uint8_t(value + kObstacle);
        if (!stands && value >= kObstacle && value <= kObstacle + GridCells::kWalkable)
            value = uint8_t(value - kObstacle);
    });
}
