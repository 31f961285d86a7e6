/*
 * Connects places on the battle map with its cells: ways come from a search over cells, while room
 * and obstacles are both reckoned from the same centre cell.
 */
#include "Logic/Battle/BattleGrid.h"

#include "Logic/GridMap/NewMapSearch.h"

std::vector<Vec2> BattleGrid::findWaypoints(Vec2 from, Vec2 to) const
{
    const GridPoint end = mapPosToGirdPos(to);
    if (mapPosToGirdPos(from) == end) return {to};
    std::vector<Vec2> way;
    // The last cell gives way to the exact place, the others to their middles.
    for (const GridPoint cell : NewMapSearch(getCells()).search(mapPosToGirdPos(from), end))
        way.push_back(cell == end ? to : getMiddle(cell));
    return way;
}

// What has an even size stands with its middle in the upper right of its four inner cells.
GridPoint BattleGrid::findCentre(Vec2 place, GridPoint size) const
{
    const GridPoint middle = mapPosToGirdPos(place);
    return {middle.x - (size.x % 2 == 0), middle.y - (size.y % 2 == 0)};
}

bool BattleGrid::isFree(Vec2 place, int width, int height) const
{
    return hasRoom(findCentre(place, {width, height}), {width, height});
}

void BattleGrid::setObstacle(int id, Vec2 place, GridPoint size, bool stands)
{
    // Worked out anew each time, so removing needs the place and size used for setting. A 2 by 2
    // object in cell (5, 5) gets (4, 4).
    const GridPoint centre = findCentre(place, size);
    stands ? setMapObj(centre, size, id, true) : removeMapObj(centre, size, id);
}
