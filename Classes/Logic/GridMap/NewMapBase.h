#pragma once
#include "Config/Xml/GridMap.h"
#include "Engine/Scene/Node.h"
#include "Logic/GridMap/GridCells.h"

#include <map>
#include <set>

// The grid over a map of pictures, as the city lies on: what stands on which cell, where one can walk, and the way between
// cells and places on the map. Whoever shows the map derives from it beside its node. Battles have a BattleGrid.
class NewMapBase {
public:
    virtual ~NewMapBase() = default;
    bool initMapWithType(Node& parent, int mapType); // false: the tables know no such map
    void loadBlockData();

    bool isBarrier(GridPoint cell, const std::set<uint8_t>& walkable = {}) const;
    int getMapObjId(GridPoint cell) const; // 0: the cell is free
    void setMapObj(GridPoint centre, GridPoint size, int id, bool isBarrier);
    void removeMapObj(GridPoint centre, GridPoint size, int id);
    GridPoint MapToGridPos(Vec2 place) const;
    Vec2 GridToMapPos(GridPoint cell) const; // its lower left corner

    const GridCells& getCells() const { return m_cells; }
    Size getBigMapSize() const { return m_mapSize; }

protected:
    static constexpr int kObstacle = 64; // and an object's id: what its cells hold
    template <class F>
    void eachCell(GridPoint centre, GridPoint size, F function);

    const NewMapPathXml::Cell* m_path = nullptr;
    GridCells m_cells;
    float m_cellSide = 0;                   // in the grid's own space
    Size m_mapSize;                         // in design units
    GridPoint m_pictures{};                 // columns and rows of pictures
    Ref<Node> m_grid;                       // skewed as the map is seen
    std::map<GridPoint, uint8_t> m_covered; // what stood in a cell before an obstacle
    std::map<GridPoint, int> m_objects;
};
