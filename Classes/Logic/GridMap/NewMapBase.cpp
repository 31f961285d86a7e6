#include "Logic/GridMap/NewMapBase.h"

#include "Config/Xml/Castle.h"
#include "Config/Xml/GridMap.h"
#include "Engine/Map/TmxMap.h"

#include <cmath>
#include <numbers>

bool NewMapBase::initMapWithType(int mapType)
{
    const auto* row = NewMapPathXml::singleton().getCellByKey(mapType);
    if (!row) return false;
    m_barriers = row->barrierPath;
    const bool isLaid = row->mapMode == 1 ? layOverPictures()
        : row->mapMode == 2               ? layOverTiles(row->resPath + row->name)
                                          : false;
    if (isLaid) loadBlockData();
    return isLaid;
}

// Square cells, skewed as the pictures show the ground.
bool NewMapBase::layOverPictures()
{
    const auto& map = CityBigMapXml::singleton();
    const auto* first = map.getCellByIndex(0);
    const float side = float(map.root.gridSize);
    if (!first || side <= 0) return false;
    m_pictures = {first->EndIdx - first->StartIdx + 1, first->Row + 1};
    m_mapSize = {
        float(m_pictures.x * map.root.imgSize.width) * map.root.scale,
        float(m_pictures.y * map.root.imgSize.height) * map.root.scale};

    const auto tangent = [](float degrees) { return std::tan(degrees * std::numbers::pi_v<float> / 180); };
    Mat4 skew;
    skew.m[4] = tangent(map.root.rotation.x), skew.m[1] = tangent(map.root.rotation.y);
    const Rect covered = transformed({0, 0, m_mapSize.w, m_mapSize.h}, skew.inverted());
    m_toMap = Mat4::translation(m_mapSize.w / 2, m_mapSize.h / 2) * skew *
        Mat4::translation(-covered.w / 2, -covered.h / 2) * Mat4::scale(side, side);
    m_toGrid = m_toMap.inverted();
    m_shift = {0.5f / side, 0.5f / side};
    m_cells.resize(int(std::ceil(covered.w / side)) + 2, int(std::ceil(covered.h / side)) + 2);
    return true;
}

// Two by two cells in each tile. A tile's own place is its picture's corner; whole tile numbers mean its middle.
bool NewMapBase::layOverTiles(const std::string& file)
{
    const auto map = TmxMap::load(file);
    if (!map) return false;
    m_mapSize = {float(map->width) * map->tileSize.w, float(map->height) * map->tileSize.h};
    m_toMap = map->getTileToNode() * Mat4::translation(0, -1) * Mat4::scale(0.5f, 0.5f);
    m_toGrid = m_toMap.inverted();
    m_shift = {1, 1};
    m_cells.resize(map->width * 2, map->height * 2);
    return true;
}

void NewMapBase::loadBlockData()
{
    m_under.clear();
    m_objects.clear();
    m_cells.resize(m_cells.columns, m_cells.rows);
    m_cells.load(m_barriers);
}

GridPoint NewMapBase::MapToGridPos(Vec2 place) const
{
    const Vec2 at = m_toGrid.transform(place) + m_shift;
    return {int(std::floor(at.x)), int(std::floor(at.y))};
}

Vec2 NewMapBase::GridToMapPos(Vec2 grid) const
{
    return m_toMap.transform(grid);
}

// What stands on the map

template <class F>
static void eachCell(GridPoint centre, GridPoint size, F look)
{
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            look(GridPoint{centre.x - (size.x - 1) / 2 + x, centre.y - (size.y - 1) / 2 + y});
}

static uint8_t markOf(int id) // above all that a map's file says, whatever the number
{
    constexpr int kObstacle = 64;
    return uint8_t(kObstacle + id % (256 - kObstacle));
}

int NewMapBase::getMapObjId(GridPoint cell) const
{
    const auto found = m_objects.find(cell);
    return found != m_objects.end() ? found->second : 0;
}

bool NewMapBase::hasRoom(GridPoint centre, GridPoint size) const
{
    bool isFree = true;
    eachCell(centre, size, [&](GridPoint cell) { isFree &= !m_cells.isBarrier(cell); });
    return isFree;
}

void NewMapBase::setMapObj(GridPoint centre, GridPoint size, int id, bool isBarrier)
{
    eachCell(centre, size, [&](GridPoint cell) {
        if (!m_cells.contains(cell)) return;
        m_objects[cell] = id;
        if (!isBarrier) return;
        m_under[cell].push_back(m_cells.at(cell));
        m_cells.at(cell) = markOf(id);
    });
}

void NewMapBase::removeMapObj(GridPoint centre, GridPoint size, int id)
{
    eachCell(centre, size, [&](GridPoint cell) {
        if (getMapObjId(cell) == id) m_objects.erase(cell);
        const auto under = m_under.find(cell);
        if (under == m_under.end()) return;
        auto& values = under->second;
        if (m_cells.at(cell) == markOf(id)) {
            m_cells.at(cell) = values.back();
            values.pop_back();
        } else if (const auto mark = std::ranges::find(values, markOf(id)); mark != values.end())
            values.erase(mark); // another one was set upon it
        if (values.empty()) m_under.erase(under);
    });
}
