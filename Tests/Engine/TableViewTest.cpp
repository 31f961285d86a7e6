/*
 * Checks a table that makes cells just for the rows in view, and the offset-based scroll view used
 * for maps. The table asks its source for the number of rows, their sizes and their cells, and
 * hands back cells that have scrolled out for reuse; the first fixture records which rows were
 * asked for and how many cells were made. The second fixture gives the map view a delegate that
 * writes its callbacks as single characters, so their order can be compared as a string. Both go
 * through drags, removals and size changes to see that offsets, cells and touches stay consistent.
 */
#include "Engine/Widgets/TableView.h"

#include "Engine/Widgets/TouchWrapper.h"
#include "Tests/Engine/EngineTest.h"

#include <set>

namespace {

// 50 rows of 20 units in a view of 100 x 100.
class TableViewTest : public EngineTest {
protected:
    TableViewTest()
    {
        table.setCellSize({100, 20});
        table.setSource({
            .count = [this] { return rows; },
            .cell = [this](size_t row, Node* reusable) -> Ref<Node> {
                asked.insert(row);
                Ref<Node> cell(reusable);
                if (!cell) {
                    ++made;
                    cell = make<Widget>();
                    cell->setContentSize({100, 20});
                    auto button = make<Widget>();
                    button->setContentSize({100, 20});
                    button->setAnchorPoint({});
                    button->setTouchEnabled(true);
                    button->setClickFunction([this](Widget&) { ++clicks; });
                    cell->addChild(button, 0, 7);
                }
                // Runs for new and reused cells alike; without it a reused cell would keep the
                // name of its former row.
                cell->getChildByTag(7)->setName(std::to_string(row));
                return cell;
            },
        });
        table.reload();
    }
    // The rows asked for since the last call.
    std::set<size_t> news() { return std::exchange(asked, {}); }
    float hiddenAbove() const { return table.getOffset().y - table.getMinOffset().y; }
    using Rows = std::set<size_t>;
    size_t rows = 50;
    int made = 0, clicks = 0;
    Rows asked;
    TableView& table = add<TableView>(Size{100, 100});
};

TEST_F(TableViewTest, MakesCellsForTheRowsInViewOnly)
{
    EXPECT_EQ(news(), (Rows{0, 1, 2, 3, 4}));
    EXPECT_EQ(table.getInnerSize(), (Size{100, 1000}));
    // The offset counts from the lower end: 50 rows of 20 make 1000, and a view of 100 shows their
    // top at 100 - 1000 = -900.
    EXPECT_EQ(table.getOffset().y, -900) << "shows the top";
    // Ten units down, row 5 comes into view while row 0 is still half visible. That takes six
    // cells, and the jump to row 25 below makes do with them.
    table.setOffset({0, -890});
    EXPECT_EQ(news(), Rows{5});
    table.setOffset({0, -400});
    EXPECT_EQ(news(), (Rows{25, 26, 27, 28, 29}));
    EXPECT_EQ(made, 6);
    ASSERT_TRUE(table.getCell(25));
    EXPECT_EQ(table.getCell(25)->getChildByTag(7)->getName(), "25");
    // Row 0 is at the top and y grows upwards, so row 25 begins at 1000 - 26 * 20 = 480.
    EXPECT_EQ(table.getCell(25)->getBoundingBox(), (Rect{0, 480, 100, 20}));
    EXPECT_EQ(table.getRowOffset(25), (Vec2{0, 480}));
    EXPECT_EQ(table.getRow(table.getCell(26)), 26u);
    EXPECT_FALSE(table.getCell(3));

    rows = 2;
    table.reload();
    EXPECT_EQ(news(), (Rows{0, 1}));
    EXPECT_EQ(table.toNodeSpace(table.getCell(0)->toWorldSpace({0, 20})).y, 100)
        << "few rows stay at the top";
    rows = 0;
    table.reload();
    EXPECT_EQ(table.getRows(), 0u);
    table.setOffset({0, 50});
    EXPECT_EQ(news(), Rows{});
}

TEST_F(TableViewTest, ReloadsWithoutLosingThePlace)
{
    table.setOffset({0, -500});
    const float before = table.getInnerSize().h;
    rows = 60;
    table.reload();
    table.setBounce(false);
    // Since offsets count from the bottom, a changed height has to be made up for to keep the same
    // rows in view: -500 + 1000 - 1200 = -700, which again leaves 400 above.
    table.setOffset({0, -500 + before - table.getInnerSize().h});
    EXPECT_EQ(hiddenAbove(), 400);
    rows = 10;
    const float height = table.getInnerSize().h, offset = table.getOffset().y;
    table.reload();
    // Now this gives -700 + 1200 - 200 = 300, beyond the end. With bouncing off it is clamped to
    // 0, which leaves 100 above.
    table.setOffset({0, offset + height - table.getInnerSize().h});
    EXPECT_EQ(hiddenAbove(), 100) << "as far down as it goes";
    EXPECT_TRUE(table.getCell(9));
}

TEST_F(TableViewTest, RowsMayDifferInSize)
{
    float extra = 0;
    table.setSource({
        .count = [] { return size_t(100); },
        .size =
            [&](size_t row) {
                // Two neighbouring rows take 40 together, so 100 rows take 2000.
                return Size{100, row % 2 ? 30.f : 10.f + extra};
            },
        .cell = [](size_t, Node* old) { return old ? Ref<Node>(old) : Ref<Node>(make<Widget>()); },
    });
    table.reload();
    EXPECT_EQ(table.getInnerSize().h, 2000);
    EXPECT_EQ(table.getRowOffset(1), (Vec2{0, 1960}));
    // This hides 900: rows 0 to 43 take 880, row 44 ends at 890, and row 45 reaches from 890 to
    // 920. Row 49 ends exactly at the lower edge, at 1000.
    table.setOffset({0, -1000});
    EXPECT_TRUE(table.getCell(45) && table.getCell(49));
    EXPECT_FALSE(table.getCell(44) || table.getCell(50));
    extra = 10;
    // The cell's new size is just the signal; the heights come from the source. With 20 and 30 by
    // turns the total is 2500, and the 99 appears nowhere in it.
    table.getCell(45)->setContentSize({100, 99}); // a cell unfolds: all sizes are asked for again
    frame();
    EXPECT_EQ(table.getInnerSize().h, 2500);
    EXPECT_EQ(hiddenAbove(), 900);

    const Ref<Node> alive(&table);
    // The change is still waiting when the table leaves the scene. The source must not be asked
    // until the table is back, since what its functions refer to may no longer exist.
    table.getCell(37)->setContentSize({100, 98});
    extra = 20;
    table.removeFromParent();
    frame();
    EXPECT_EQ(table.getInnerSize().h, 2500) << "the screen that fills it may be gone";
    scene->addChild(alive);
    frame();
    EXPECT_EQ(table.getInnerSize().h, 3000);
}

TEST_F(TableViewTest, TakenOutBeyondItsEndItComesBackWhole)
{
    const Ref<Node> alive(&table);
    press({50, 90});
    // Pulls the content down beyond its top, so the lowest rows leave the view and lose their
    // cells. Coming back must restore the offset and the cells together.
    drag({50, 10});
    EXPECT_FALSE(table.getCell(4)) << "below the view";
    lift({50, 10});
    table.removeFromParent();
    scene->addChild(alive);
    frame();
    EXPECT_EQ(hiddenAbove(), 0);
    EXPECT_TRUE(table.getCell(0) && table.getCell(4));
}

TEST_F(TableViewTest, ADragOutlivesTheCellItBeganOn)
{
    press({50, 50});
    // The finger goes 950 while 900 can be scrolled. The remaining 50 count half, hence 925. Row
    // 2, where the touch began, is far out of view by then, but its cell must last as long as the
    // touch.
    for (float y = 60; y <= 1000; y += 20)
        drag({50, y});
    EXPECT_EQ(hiddenAbove(), 925) << "beyond the end it follows half as far";
    lift({50, 1000});
    EXPECT_EQ(clicks, 0);
    run(1);
    EXPECT_EQ(hiddenAbove(), 900);
    table.setOffset({0, 0});
    EXPECT_FALSE(table.getCell(2)) << "then it is reused like the others";
    tap({50, 50});
    EXPECT_EQ(clicks, 1);
}

TEST_F(TableViewTest, ReloadUnderTheFingerEndsTheTouch)
{
    press({50, 50});
    drag({50, 80});
    EXPECT_TRUE(table.isDragging());
    // Reloading replaces the cells under the finger, so the touch ends and the table shows its top
    // again. The later moves must neither scroll nor click.
    table.reload();
    EXPECT_FALSE(table.isDragging());
    drag({50, 99});
    lift({50, 99});
    run(0.5f);
    EXPECT_EQ(hiddenAbove(), 0);
    EXPECT_EQ(clicks, 0);

    auto& button = dynamic_cast<Widget&>(*table.getCell(2)->getChildByTag(7));
    // Reloads from within a click on one of the table's own cells, which has to survive until the
    // function returns.
    button.setClickFunction([&](Widget&) { table.reload(); });
    tap({50, 50});
    frame();
    EXPECT_TRUE(table.getCell(4));
}

TEST_F(TableViewTest, TellsWhichCellWasTapped)
{
    std::vector<size_t> tapped;
    table.setCellFunction([&](size_t row, Node&) { tapped.push_back(row); });
    for (size_t row = 0; row < 6; ++row)
        if (Node* cell = table.getCell(row)) cell->getChildByTag(7)->setVisible(false);
    tap({50, 95});
    tap({50, 15});
    // A drag of 20 taps no cell.
    press({50, 50});
    drag({50, 70});
    lift({50, 70});
    EXPECT_EQ(tapped, (std::vector<size_t>{0, 4}));
}

// The view for maps

struct Heard : ScrollViewDelegate {
    void scrollViewDidScroll(OffsetScrollView&) override { story += "s"; }
    void scrollViewDidZoom(OffsetScrollView&) override { story += "z"; }
    // Comes when the last finger has let go. If the view is zoomed out below 1, it is sent back to
    // 1 within half a second.
    void onDeaccelerateScrolling(OffsetScrollView& view) override
    {
        story += "D";
        if (view.getZoom() < 1) view.setZoom(1, 0.5f);
    }
    void onScrollBegin(OffsetScrollView&) override { story += "<"; }
    void onScrollEnd(OffsetScrollView&) override { story += ">"; }
    std::string story;
};

class OffsetScrollViewTest : public EngineTest {
protected:
    OffsetScrollViewTest()
    {
        view.setInnerSize({1000, 1000});
        view.setOffset({-400, -400});
        // Set last, so the offset set above is not in the story.
        view.setDelegate(&heard);
    }
    Heard heard;
    OffsetScrollView& view = add<OffsetScrollView>(Size{200, 200});
};

TEST_F(OffsetScrollViewTest, TellsItsDelegate)
{
    view.setOffset({-300, -300});
    EXPECT_EQ(std::exchange(heard.story, {}), "s");
    press({100, 100});
    drag({130, 60});
    lift({130, 60});
    EXPECT_EQ(view.getOffset(), (Vec2{-270, -340}));
    // The letters show the order: begin, one scroll, letting go, end. A movement started by code,
    // further below, has no "D", since no finger lets go.
    EXPECT_EQ(std::exchange(heard.story, {}), "<sD>");
    tap({100, 100});
    EXPECT_EQ(heard.story, "");
    view.setOffset({-100, -100}, 0.1f, Easing::None);
    run(0.3f);
    EXPECT_EQ(heard.story, "<sss>");
    EXPECT_EQ(view.getOffset(), (Vec2{-100, -100}));
}

TEST_F(OffsetScrollViewTest, ClampsAnOffsetOnlyWithoutBouncing)
{
    view.setOffset({50, -900});
    EXPECT_EQ(view.getOffset(), (Vec2{50, -900}));
    view.setBounce(false);
    view.setOffset({50, -900});
    // The range is 200 - 1000 = -800 to 0 both ways. The drag that follows pushes beyond the same
    // two limits and moves nothing.
    EXPECT_EQ(view.getOffset(), (Vec2{0, -800}));
    press({100, 100});
    drag({190, 10});
    lift({190, 10});
    EXPECT_EQ(view.getOffset(), (Vec2{0, -800}));
}

TEST_F(OffsetScrollViewTest, PinchesAroundTheFingers)
{
    view.setZoomLimits(0.5f, 2);
    auto wrapper = make<TouchWrapper>(&view);
    auto area = make<Widget>(); // both fingers on one widget
    area->setContentSize({1000, 1000});
    area->setAnchorPoint({});
    area->setTouchEnabled(true);
    wrapper->addChild(area);
    view.addChild(wrapper);
    press({70, 100}, 1);
    press({130, 100}, 2);
    EXPECT_EQ(view.getPinchStart(), 60);
    const Vec2 under = view.getContainer().toNodeSpace({100, 100});
    // The fingers go from 60 to 120 apart, which doubles the zoom. Their middle is again at 100,
    // 100, so the same point of the content must lie there.
    drag({40, 100}, 1);
    drag({160, 100}, 2);
    EXPECT_FLOAT_EQ(view.getZoom(), 2);
    const Vec2 still = view.getContainer().toNodeSpace({100, 100});
    EXPECT_NEAR(still.x, under.x, 0.01f);
    EXPECT_NEAR(still.y, under.y, 0.01f);
    // 2 / 60 would be far below the lower limit, so the zoom stops at 0.5.
    drag({99, 100}, 1);
    drag({101, 100}, 2);
    EXPECT_FLOAT_EQ(view.getZoom(), 0.5f);
    lift({99, 100}, 1);
    heard.story.clear();
    // The end is told with the last finger, not the first. The delegate then starts the zoom back
    // to 1.
    lift({101, 100}, 2);
    EXPECT_EQ(heard.story, "D>");
    run(1);
    EXPECT_FLOAT_EQ(view.getZoom(), 1) << "the delegate's snap-back";
    EXPECT_EQ(view.getTouches().size(), 0u);
}

TEST_F(OffsetScrollViewTest, AFingerThatStaysDuringAPinchTapsNothing)
{
    int taps = 0;
    const auto tapped = [&taps](Widget&) { ++taps; };
    view.setClickFunction(tapped);
    for (const bool isOnWidget : {false, true}) {
        if (isOnWidget) {
            auto wrapper = make<TouchWrapper>(&view);
            auto area = make<Widget>();
            area->setContentSize({1000, 1000});
            area->setAnchorPoint({});
            area->setTouchEnabled(true);
            area->setClickFunction(tapped);
            wrapper->addChild(area);
            view.addChild(wrapper);
        }
        taps = 0;
        // One finger rests while the other moves by 30 or not at all. Even two resting fingers
        // must not count as taps, and the single tap afterwards shows that the view has forgotten
        // the pinch.
        for (const float to : {160, 130}) { // the other one may stay, too
            press({70, 100}, 1);
            press({130, 100}, 2);
            drag({to, 100}, 2);
            lift({to, 100}, 2);
            lift({70, 100}, 1);
            EXPECT_EQ(taps, 0) << isOnWidget << to;
        }
        tap({70, 100});
        EXPECT_GT(taps, 0) << isOnWidget;
    }
}

TEST_F(OffsetScrollViewTest, HearsWidgetsThroughWrappersOnly)
{
    auto plain = make<Widget>();
    plain->setContentSize({50, 50});
    plain->setTouchEnabled(true);
    plain->setPosition({500, 500}); // at 100, 100 of the view
    view.addChild(plain);
    // Returns how far a drag from the widget moved the view, and puts the view back for the next
    // call.
    const auto drags = [&] {
        press({100, 100});
        drag({100, 160});
        lift({100, 160});
        const Vec2 moved = view.getOffset() - Vec2{-400, -400};
        view.setOffset({-400, -400});
        return moved.y;
    };
    EXPECT_EQ(drags(), 0);
    plain->removeFromParent();
    auto wrapper = make<TouchWrapper>(&view);
    wrapper->addChild(plain);
    view.addChild(wrapper);
    EXPECT_EQ(drags(), 60);
    view.setTouchEnabled(false);
    EXPECT_EQ(drags(), 0);
}

TEST_F(OffsetScrollViewTest, AnotherListenerMayTakeItsPlace)
{
    TouchListener* listener = view.getTouchListener();
    int began = 0;
    listener->began = [&](Touch& touch) {
        ++began;
        // The view's own answer has to be passed on, as it decides whether the listener keeps the
        // touch.
        return view.onTouchBegan(touch);
    };
    listener->ended = [&](Touch& touch) {
        view.onTouchEnded(touch);
        // Has to come after onTouchEnded(), which starts the fling. The offset then stays where
        // the finger left it: -400 + 80 = -320.
        view.stopScrolling(); // halts the fling
    };
    press({100, 20});
    for (float y = 40; y <= 100; y += 20) {
        drag({100, y});
        frame();
    }
    lift({100, 100});
    run(0.5f);
    EXPECT_EQ(began, 1);
    EXPECT_EQ(view.getOffset(), (Vec2{-400, -320}));
}

} // namespace
