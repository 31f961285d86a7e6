/*
 * Checks the grid beneath the map: the search for ways, the sums between cells and places, and the
 * marks that things leave on cells. Ways are searched in small maps drawn as text, while the other
 * tests load a map by its type and therefore need the sample resources that the fixture sets up.
 */
#include "Engine/Core/Files.h"
#include "Logic/GridMap/NewMapBase.h"
#include "Logic/GridMap/NewMapSearch.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

namespace {

class GridMapTest : public World {
protected:
    GridMapTest() { Files::singleton().setResourceRoots({kSampleDir + "resource/"}); }
};

// A map of rows from the top: '#' a barrier, '=' a road.
GridCells draw(const std::vector<std::string>& rows)
{
    GridCells cells;
    // The first row gives the width, so there must be at least one row and none may be shorter.
    cells.resize(int(rows[0].size()), int(rows.size()));
    for (int y = 0; y < cells.rows; ++y)
        for (int x = 0; x < cells.columns; ++x) {
            const char c = rows[size_t(y)][size_t(x)];
            cells.at({x, y}) = c == '#' ? 16 : c == '=' ? 3 : 0;
        }
    return cells;
}

using Way = std::vector<GridPoint>;

TEST_F(GridMapTest, WaysRunStraightFromBendToBend)
{
    const GridCells open = draw({"......", "......", "......", "......"});
    // A way does not contain its start. An open field gives the goal alone, and a search from a
    // cell to itself gives nothing.
    EXPECT_EQ(NewMapSearch(open).search({0, 0}, {5, 3}), (Way{{5, 3}}));
    EXPECT_EQ(NewMapSearch(open).search({2, 2}, {2, 2}), Way{});
    EXPECT_EQ(NewMapSearch(open).search({0, 0}, {6, 0}), Way{}) << "outside";

    const GridCells wall = draw({"...#...", "...#...", "...#...", ".......", "......."});
    const Way around = NewMapSearch(wall).search({0, 0}, {6, 0});
    ASSERT_FALSE(around.empty());
    EXPECT_EQ(around.back(), (GridPoint{6, 0}));
    EXPECT_LE(around.size(), 4u) << "bends, not cells";

    const GridCells closed = draw({"...#...", "...#...", "...#..."});
    // The wall in column 3 has no gap, so the way ends before it at column 2.
    EXPECT_EQ(NewMapSearch(closed).search({0, 1}, {5, 1}), (Way{{2, 1}})) << "as near as one gets";

    const GridCells road = draw({"====", "....", "...."});
    // Only cells with a listed value may be walked on. The goal lies off the road, so the way ends
    // at the road's last cell above it.
    EXPECT_EQ(NewMapSearch(road, {3}).search({0, 0}, {3, 2}), (Way{{3, 0}})) << "only on the road";
}

TEST_F(GridMapTest, PlacesAndCellsBelongTogether)
{
    for (const int type : {0, 1}) { // pictures, tiles
        NewMapBase map;
        ASSERT_TRUE(map.initMapWithType(type));
        for (const GridPoint cell : {GridPoint{3, 4}, {20, 7}, {11, 30}}) {
            const Vec2 corner = map.GridToMapPos({float(cell.x), float(cell.y)});
            const Vec2 next = map.GridToMapPos({float(cell.x) + 1, float(cell.y) + 1});
            // The middle between two neighbouring places is far from any border, so rounding
            // cannot tip it into another cell.
            const GridPoint found = map.MapToGridPos((corner + next) * 0.5f);
            // For tiles the middle between the places of (3, 4) and (4, 5) is the border corner of
            // the latter, so (4, 5) is found; for pictures it is (3, 4).
            const int shift = type; // a tile's own place is its middle
            EXPECT_EQ(found, (GridPoint{cell.x + shift, cell.y + shift}));
        }
    }
    EXPECT_FALSE(NewMapBase().initMapWithType(77));
}

TEST_F(GridMapTest, WhatStandsOnTheMapLeavesItAsItWas)
{
    NewMapBase map;
    ASSERT_TRUE(map.initMapWithType(0));
    const auto before = map.getCells().values;
    map.setMapObj({5, 5}, {2, 2}, 7, true);
    EXPECT_EQ(map.getMapObjId({6, 6}), 7);
    EXPECT_EQ(map.getMapObjId({4, 4}), 0);
    EXPECT_FALSE(map.hasRoom({6, 6}, {1, 1}));
    map.setMapObj({6, 6}, {3, 3}, 300, true); // over a part of it
    // Removing 7 may free only cells that still belong to it. The cell (6, 6) was taken over by
    // 300 and stays occupied, while (4, 5) is free.
    map.removeMapObj({5, 5}, {2, 2}, 7);
    EXPECT_FALSE(map.hasRoom({6, 6}, {1, 1}));
    EXPECT_TRUE(map.hasRoom({4, 5}, {1, 1}));
    EXPECT_EQ(map.getMapObjId({6, 6}), 300);
    map.removeMapObj({6, 6}, {3, 3}, 300);
    EXPECT_EQ(map.getCells().values, before);
    // A thing that does not fit wholly on the map leaves no mark, and removing it must not change
    // a cell either.
    map.setMapObj({0, 0}, {4, 4}, 1, true); // beyond the edge: nothing
    map.removeMapObj({0, 0}, {4, 4}, 1);
    EXPECT_EQ(map.getCells().values, before);
}

} // namespace
