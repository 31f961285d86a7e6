/*
 * Checks a widget whose clickable area is a polygon inside its box. The fixture sets up a triangle
 * and counts clicks, and one test sends presses, drags and lifts through the engine. The other
 * checks the bounds of the ready-made hexagons.
 */
#include "Base/UIPolygonWidget.h"

#include "Tests/Engine/EngineTest.h"

namespace {

class PolygonWidgetTest : public EngineTest {
protected:
    PolygonWidgetTest()
    {
        widget.setPosition({100, 100});
        widget.setContentSize({100, 100}); // from 50 to 150
        // Corners are relative to the lower left of the box. So 70,70 is 20,20 inside the
        // triangle, while 130,130 is 80,80 and beyond its slanted side.
        widget.setPolygonVertexs({{0, 0}, {100, 0}, {0, 100}});
        widget.setClickFunction([this](Widget&) { ++clicks; });
    }
    UIPolygonWidget& widget = add<UIPolygonWidget>();
    int clicks = 0;
};

TEST_F(PolygonWidgetTest, ATapWithinThePolygonClicksIt)
{
    // Movement is measured per axis: 10 in both directions still clicks, 11 in one does not.
    // Having once moved too far cancels the click even after a return, but not the next tap, so
    // the order of the rows matters.
    const struct {
        const char* name;
        std::vector<Vec2> way;
        int clicks;
    } cases[] = {
        {"within", {{70, 70}}, 1},
        {"in the box beside the polygon", {{130, 130}}, 0},
        {"trembling", {{70, 70}, {80, 60}}, 1},
        {"moved away", {{70, 70}, {81, 70}}, 0},
        {"moved away and back", {{70, 70}, {70, 90}, {70, 70}}, 0},
        {"the next tap", {{70, 70}}, 1},
    };
    for (const auto& c : cases) {
        clicks = 0;
        press(c.way.front());
        for (const Vec2 place : c.way)
            drag(place);
        lift(c.way.back());
        EXPECT_EQ(clicks, c.clicks) << c.name;
    }
}

TEST_F(PolygonWidgetTest, HexagonsLieAroundTheOrigin)
{
    float minX, maxX, minY, maxY;
    const auto expectBounds = [&](float x, float y) {
        widget.getMinMaxXY(minX, maxX, minY, maxY);
        EXPECT_FLOAT_EQ(maxX, x);
        EXPECT_FLOAT_EQ(minX, -x);
        EXPECT_FLOAT_EQ(maxY, y);
        EXPECT_FLOAT_EQ(minY, -y);
    };
    widget.initWithHexagon(10);
    // The half height is 10 * sqrt(3) / 2; the second hexagon is the same one turned, with the
    // axes swapped.
    expectBounds(10, 8.660254f);
    widget.initWithHexagon2(10);
    expectBounds(8.660254f, 10);
    widget.setPolygonVertexs({});
    expectBounds(0, 0);
}

} // namespace
