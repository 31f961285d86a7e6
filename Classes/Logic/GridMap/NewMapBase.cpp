#include "Logic/GridMap/NewMapBase.h"

#include "Config/Xml/Castle.h"

#include <cmath>

bool NewMapBase::initMapWithType(Node& parent, int mapType)
{
    m_path = NewMapPathXml::singleton().getCellByKey(mapType);
    if (!m_path || m_path->mapMode != 1) return false;
    const auto& map = CityBigMapXml::singleton();
    const auto* first = map.getCellByIndex(0);
    if (!first) return false;
    m_pictures = {first->EndIdx - first->StartIdx + 1, first->Row + 1};
    m_mapSize = {
        float(m_pictures.x * map.root.imgSize.width) * map.root.scale,
        float(m_pictures.y * map.root.imgSize.height) * map.root.scale};
    parent.setContentSize(m_mapSize);

    m_grid = make<Node>();
    m_grid->setSkew(map.root.rotation.x, map.root.rotation.y);
    parent.addChild(m_grid, -1);
    Vec2 low = m_grid->toNodeSpace(parent.toWorldSpace({})), high = low;
    for (const Vec2 corner : {Vec2{m_mapSize.w, 0}, Vec2{0, m_mapSize.h}, Vec2{m_mapSize.w, m_mapSize.h}}) {
        const Vec2 at = m_grid->toNodeSpace(parent.toWorldSpace(corner));
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    m_grid->setContentSize({high.x - low.x, high.y - low.y});
    m_grid->setAnchorPoint({0.5f, 0.5f});
    m_grid->setPosition({m_mapSize.w / 2, m_mapSize.h / 2});
    m_cellSide = float(map.root.gridSize);
    if (m_cellSide <= 0) return false;
    m_cells.columns = int(std::ceil((high.x - low.x) / m_cellSide)) + 2;
    m_cells.rows = int(std::ceil((high.y - low.y) / m_cellSide)) + 2;
    loadBlockData();
    return true;
}

void NewMapBase::loadBlockData()
{
    m_covered.clear();
    m_objects.clear();
    m_cells.resize(m_cells.columns, m_cells.rows);
    m_cells.load(m_path->barrierPath);
}

bool NewMapBase::isBarrier(GridPoint cell, const std::set<uint8_t>& walkable) const
{
    if (walkable.empty() || !m_cells.contains(cell)) return m_cells.isBarrier(cell);
    return !walkable.contains(m_cells.at(cell));
}

int NewMapBase::getMapObjId(GridPoint cell) const
{
    const auto found = m_objects.find(cell);
    return found != m_objects.end() ? found->second : 0;
}

// An even size reaches one cell further to the right and upwards.
template <class F>
void NewMapBase::eachCell(GridPoint centre, GridPoint size, F function)
{
    const GridPoint first{centre.x - (size.x - 1) / 2, centre.y - (size.y - 1) / 2};
    for (int x = std::max(first.x, 0); x < std::min(first.x + size.x, m_cells.columns); ++x)
        for (int y = std::max(first.y, 0); y < std::min(first.y + size.y, m_cells.rows); ++y)
            function(GridPoint{x, y});
}

void NewMapBase::setMapObj(GridPoint centre, GridPoint size, int id, bool isBarrier)
{
    eachCell(centre, size, [&](GridPoint cell) {
        m_objects[cell] = id;
        if (!isBarrier) return;
        if (m_cells.at(cell)) m_covered[cell] = m_cells.at(cell);
        m_cells.at(cell) = uint8_t(kObstacle + id);
    });
}

void NewMapBase::removeMapObj(GridPoint centre, GridPoint size, int id)
{
    eachCell(centre, size, [&](GridPoint cell) {
        m_objects.erase(cell);
        if (m_cells.at(cell) != uint8_t(kObstacle + id)) return; // another one stands there now
        const auto covered = m_covered.extract(cell);
        m_cells.at(cell) = covered ? covered.mapped() : 0;
    });
}

GridPoint NewMapBase::MapToGridPos(Vec2 place) const
{
    if (!m_grid || !m_grid->getParent() || m_cellSide <= 0) return {};
    const Vec2 local = m_grid->toNodeSpace(m_grid->getParent()->toWorldSpace(place));
    return {int((local.x + 0.5f) / m_cellSide), int((local.y + 0.5f) / m_cellSide)};
}

Vec2 NewMapBase::GridToMapPos(GridPoint cell) const
{
    if (!m_grid || !m_grid->getParent()) return {};
    return m_grid->getParent()->toNodeSpace(
        m_grid->toWorldSpace({float(cell.x) * m_cellSide, float(cell.y) * m_cellSide}));
}
