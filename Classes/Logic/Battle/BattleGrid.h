#pragma once
#include "Logic/Battle/Battle.h"
#include "Logic/GridMap/NewMapSearch.h"

// The map of a battle without its pictures: cells, two to a tile, and the barriers among them.
class BattleGrid final : public IBattleSceneAgent {
public:
    explicit BattleGrid(int mapType); // of the table of maps; an unknown one has no cells
    Vec2 gridPosToMapPos(Vec2 grid) const override;
    GridPoint mapPosToGirdPos(Vec2 place) const;
    Vec2 getMiddle(GridPoint cell) const
    {
        return gridPosToMapPos({float(cell.x) - 0.5f, float(cell.y) - 0.5f});
    }
    std::vector<Vec2> findWaypoints(Vec2 from, Vec2 to) const override;
    bool isFree(Vec2 place, int width, int height) const override;
    void setObstacle(Vec2 place, int width, int height, bool stands); // what lies below it stays a barrier
    const GridCells& getCells() const { return m_cells; }

private:
    template <class F>
    void eachCell(Vec2 place, int width, int height, F look) const;
    static constexpr uint8_t kObstacle = 64;
    GridCells m_cells;
    Mat4 m_tileToMap, m_mapToTile;
};
