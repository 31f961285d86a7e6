#include "Logic/Battle/BattlePath.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(BattlePathTest, TroopsTurnInAnArcTowardsTheirWaypoint)
{
    const struct {
        const char* name;
        Vec2 waypoint;
        bool hasArc;
    } cases[] = {
        {"near", {40, 40}, false},          {"ahead", {0, 400}, true},
        {"to the left", {-400, 100}, true}, {"to the right", {400, 100}, true},
        {"behind", {10, -400}, true},       {"both circles touch", {0, 75}, true},
    };
    for (const auto& c : cases) {
        BattlePath path;
        path.set({c.waypoint});
        const auto way = path.getCurrentWaypoints({}, {0, 1});
        ASSERT_FALSE(way.empty()) << c.name;
        EXPECT_EQ(way.back(), c.waypoint) << c.name;
        EXPECT_EQ(way.size() > 1, c.hasArc) << c.name;
        if (!c.hasArc) continue;
        EXPECT_NEAR(way.front().length(), 0, 0.01) << c.name << ": it begins where he stands";
        for (size_t i = 1; i + 1 < way.size(); ++i)
            EXPECT_LT(way[i].distance(way[i - 1]), 2.3f) << c.name << ": without a jump";
        EXPECT_GE(way[1].y, way[0].y - 0.01f) << c.name << ": he sets off as he looks";
    }
}

TEST(BattlePathTest, WaypointsComeOneAfterTheOther)
{
    BattlePath path;
    path.set({{1, 0}, {2, 0}});
    EXPECT_EQ(path.currentWaypoint(), Vec2(1, 0));
    EXPECT_TRUE(path.moveNextWaypoint());
    EXPECT_TRUE(path.moveNextWaypoint());
    EXPECT_FALSE(path.moveNextWaypoint());
    EXPECT_EQ(path.currentWaypoint(), Vec2());
    EXPECT_TRUE(path.getCurrentWaypoints({}, {0, 1}).empty());
}
