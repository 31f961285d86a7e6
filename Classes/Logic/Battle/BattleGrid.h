#pragma once
#include "Logic/Battle/Battle.h"
#include "Logic/GridMap/NewMapBase.h"

// The map of a battle without its pictures: the barriers on it, and the ways of the troops.
class BattleGrid final : public IBattleSceneAgent, public NewMapBase {
public:
    explicit BattleGrid(int mapType) { initMapWithType(mapType); } // an unknown one has no cells
    Vec2 gridPosToMapPos(Vec2 grid) const override { return GridToMapPos(grid); }
    GridPoint mapPosToGirdPos(Vec2 place) const { return MapToGridPos(place); }
    Vec2 getMiddle(GridPoint cell) const
    {
        return gridPosToMapPos({float(cell.x) - 0.5f, float(cell.y) - 0.5f});
    }
    std::vector<Vec2> findWaypoints(Vec2 from, Vec2 to) const override;
    bool isFree(Vec2 place, int width, int height) const override;
    void setObstacle(int id, Vec2 place, GridPoint size, bool stands); // what lies below it stays a barrier

private:
    GridPoint findCentre(Vec2 place, GridPoint size) const;
};
