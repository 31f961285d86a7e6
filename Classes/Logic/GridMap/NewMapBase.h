#pragma once
#include "Engine/Core/Geometry.h"
#include "Logic/GridMap/GridCells.h"

#include <map>
#include <string>

// The grid over a map, as the city and battles lie on it: where one can walk, what stands on which cell, and the way
// between cells and places on the map. Whoever shows the map derives from it.
class NewMapBase {
public:
    virtual ~NewMapBase() = default;
    bool initMapWithType(int mapType); // false: the tables know no such map
    void loadBlockData();              // nothing stands on it any more

    const GridCells& getCells() const { return m_cells; }
    Size getBigMapSize() const { return m_mapSize; }
    int getMapObjId(GridPoint cell) const; // 0: nothing stands there
    // An even size reaches one cell further to the right and upwards.
    bool hasRoom(GridPoint centre, GridPoint size) const;
    void setMapObj(GridPoint centre, GridPoint size, int id, bool isBarrier);
    void removeMapObj(GridPoint centre, GridPoint size, int id);
    GridPoint MapToGridPos(Vec2 place) const;
    Vec2 GridToMapPos(Vec2 grid) const;

protected:
    GridPoint m_pictures{}; // columns and rows, if the map consists of pictures

private:
    bool layOverPictures();
    bool layOverTiles(const std::string& file);

    GridCells m_cells;
    std::string m_barriers;
    Size m_mapSize; // in design units
    Mat4 m_toMap, m_toGrid;
    Vec2 m_shift; // from a place on the grid to the number of its cell
    // what stood in a cell before its obstacles, the last at the end
    std::map<GridPoint, std::vector<uint8_t>> m_under;
    std::map<GridPoint, int> m_objects;
};
