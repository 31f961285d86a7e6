#pragma once
#include "Logic/Battle/Battle.h"
#include "Logic/GridMap/NewMapSearch.h"

// The map of a battle without its pictures: cells, two to a tile, and the barriers among them.
class BattleGrid final : public IBattleSceneAgent {
public:
    explicit BattleGrid(int mapType); // of the table of maps; an unknown one has no cells
    Vec2 gridPosToMapPos(Vec2 grid) const;
    GridPoint mapPosToGirdPos(Vec2 place) const;
    Vec2 getMiddle(GridPoint cell) const
    {
        return gridPosToMapPos({float(cell.x) - 0.5f, float(cell.y) - 0.5f});
    }
    std::vector<Vec2> findWaypoints(Vec2 from, Vec2 to) const override;
    const GridCells& getCells() const { return m_cells; }

private:
    GridCells m_cells;
    Mat4 m_tileToMap, m_mapToTile;
};
