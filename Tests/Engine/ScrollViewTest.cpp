/*
 * Checks how a scroll view turns touches and code into an offset, which events it reports, and how
 * it shares a finger with buttons, nested views and touch wrappers. The fixture's view and button
 * write events and clicks into one story, and told() hands that out and empties it, so a test sees
 * what happened since it last asked. Gestures are built from press, drag and lift; frames in
 * between let time pass for flings and for the way back from beyond an end. Several tests remove
 * things under the finger, where the view must drop the touch without reporting anything.
 */
#include "Engine/Widgets/ScrollView.h"

#include "Engine/Widgets/ListView.h"
#include "Engine/Widgets/TouchWrapper.h"
#include "Tests/Engine/EngineTest.h"

#include <cmath>

namespace {

// A view of 200 x 100 at the origin, over 500 units of content with a button in the middle of what one sees first.
class ScrollViewTest : public EngineTest {
protected:
    ScrollViewTest()
    {
        view.setAnchorPoint({});
        view.setContentSize({200, 100});
        view.setInnerSize({200, 500});
        view.setScrollFunction([this](ScrollView&, ScrollEvent event) {
            // The names are looked up by the event's number, so kEvents must keep the order of
            // ScrollEvent. Plain scrolling is left out, since it would drown the rest.
            if (event != ScrollEvent::Scrolling) story += kEvents[int(event)] + std::string(" ");
        });
        button->setContentSize({100, 50});
        button->setPosition({100, 450});
        button->setTouchEnabled(true);
        button->setClickFunction([this](Widget&) { story += "click "; });
        view.addChild(button);
        frame();
    }
    std::string told() { return std::exchange(story, {}); }
    // How much content lies above the visible part. With 500 units in a view of 100 the offset
    // runs from -400 at the top to 0 at the bottom, so this gives 0 to 400; a negative value means
    // the content is pulled down beyond its top.
    float hiddenAbove() const { return view.getOffset().y - view.getMinOffset().y; }
    static constexpr const char* kEvents[] = {"top",       "bottom", "left",   "right",
                                              "scrolling", "^top",   "^bottom"};
    // The button's middle at 450 lies at 50 in the view while the offset is -400. It spans 50 to
    // 150 across, so x = 20 misses it.
    static constexpr Vec2 kOnButton{100, 50}, kBeside{20, 50};
    std::string story;
    ScrollView& view = add<ScrollView>();
    Ref<Widget> button = make<Widget>();
};

TEST_F(ScrollViewTest, FollowsTheFingerWhereverItWentDown)
{
    const struct {
        const char* what;
        Vec2 from, to;
        float hidden;
        const char* story;
    } rows[] = {
        {"a tap on a button", kOnButton, {100, 70}, 0, "click "},
        {"a drag from a button", kOnButton, {100, 80}, 30, ""},
        {"a drag from beside it", kBeside, {20, 80}, 30, ""},
        {"across", kOnButton, {140, 50}, 0, ""},
    };
    for (const auto& row : rows) {
        view.jumpTo(ScrollEdge::Top);
        frame();
        told();
        press(row.from);
        // Goes there in two moves, so the view has to add up the way since the press.
        drag((row.from + row.to) * 0.5f);
        drag(row.to);
        lift(row.to);
        EXPECT_EQ(hiddenAbove(), row.hidden) << row.what;
        EXPECT_EQ(told(), row.story) << row.what;
    }
}

TEST_F(ScrollViewTest, ReportsItsEndsOncePerTouch)
{
    press(kBeside);
    drag({20, 250});
    // The finger has gone 400 by now, which is exactly the content's range, so the bottom is
    // reached without any pull.
    drag({20, 450});
    EXPECT_EQ(told(), "bottom ");
    drag({20, 650}); // pulls on
    EXPECT_GT(view.getOffset().y, 0);
    EXPECT_LE(view.getOffset().y, view.getContentSize().h / 2) << "with resistance, and never out of view";
    EXPECT_EQ(told(), "");
    lift({20, 650});
    run(1);
    EXPECT_EQ(told(), "^bottom ");
    EXPECT_EQ(view.getOffset().y, 0);
    view.scrollTo(ScrollEdge::Top, 0.5f);
    run(1);
    EXPECT_EQ(told(), "top ");
    press({20, 90});
    drag({20, 50});
    lift({20, 50});
    // A new touch may report the top again although the view was already there.
    EXPECT_EQ(told(), "top ^top ") << "pulling at the top asks for more";
}

TEST_F(ScrollViewTest, FlingsAndStops)
{
    press({20, 10});
    for (float y = 10; y <= 50; y += 10) {
        drag({20, y});
        // Time has to pass between the moves, so that the finger has a speed when it lifts.
        frame();
    }
    lift({20, 50});
    const float lifted = hiddenAbove();
    run(0.3f);
    const float flung = hiddenAbove();
    EXPECT_GT(flung, lifted + 20);
    EXPECT_TRUE(view.isScrolling());
    press(kBeside); // a finger halts it
    lift(kBeside);
    run(1);
    EXPECT_EQ(hiddenAbove(), flung);
    EXPECT_FALSE(view.isScrolling());
    EXPECT_FALSE(Director::singleton().frame(1)) << "at rest nothing is drawn";
}

TEST_F(ScrollViewTest, FingerThatHaltsItTapsNothing)
{
    // Covers the whole content, so a tap hits the button wherever the fling has come to.
    button->setContentSize({200, 500});
    button->setPosition({100, 250});
    const auto fling = [&] {
        press({20, 10});
        for (float y = 10; y <= 50; y += 10) {
            drag({20, y});
            frame();
        }
        lift({20, 50});
        told();
    };
    // Hides the fixture's own tap() to return what the tap caused.
    const auto tap = [&] {
        press(kBeside);
        lift(kBeside);
        return told();
    };
    fling();
    run(0.2f);
    EXPECT_EQ(tap(), "");
    EXPECT_EQ(tap(), "click ") << "now it stands";
    fling();
    run(1);
    EXPECT_EQ(tap(), "click ");
    view.scrollTo(ScrollEdge::Top, 1);
    run(0.1f);
    EXPECT_EQ(tap(), "click ") << "nobody flung it";
}

TEST_F(ScrollViewTest, GoesWhereCodeSendsIt)
{
    // Percentages refer to the range of 400, not to the content's 500: 25 gives 100, and 75 gives
    // 300. Halfway through the even movement between them stands 200. A value beyond 100 stops at
    // the end.
    view.scrollToPercentY(25);
    EXPECT_EQ(hiddenAbove(), 100);
    view.scrollToPercentY(75, 1, Easing::None);
    run(0.5f);
    EXPECT_NEAR(hiddenAbove(), 200, 10);
    run(0.6f);
    EXPECT_EQ(hiddenAbove(), 300);
    view.scrollToPercentY(1000);
    EXPECT_EQ(hiddenAbove(), 400);

    // Moves the content behind the view's back. The offset shows this at once, but the view
    // corrects it with the next frame.
    view.getInner().setPosition({0, 50}); // beyond its end
    EXPECT_EQ(view.getOffset().y, 50);
    frame();
    EXPECT_EQ(view.getOffset().y, 0);
    view.jumpTo(ScrollEdge::Top);
    view.setInnerSize({200, 800});
    EXPECT_EQ(hiddenAbove(), 0) << "more content keeps the top";
    view.setContentSize({200, 300});
    EXPECT_EQ(hiddenAbove(), 0);
    view.setInnerSize({200, 50});
    frame();
    // 50 units of content in a view of 300 leave 250 below them when they stand at the top.
    EXPECT_EQ(view.getOffset().y, 250) << "too little stays at the top";
}

TEST_F(ScrollViewTest, LosesWhatIsRemovedUnderTheFinger)
{
    press(kOnButton);
    drag({100, 80});
    EXPECT_TRUE(view.isDragging());
    // The touch began on the button, so removing it ends the drag. The offset keeps the 30 already
    // gone, and the moves that follow must change nothing.
    button->removeFromParent();
    EXPECT_FALSE(view.isDragging());
    drag({100, 90});
    lift({100, 90});
    EXPECT_EQ(hiddenAbove(), 30);
    EXPECT_EQ(told(), "");

    press(kBeside);
    // Keeps the view alive while it has no parent.
    const Ref<Node> alive(&view);
    view.removeFromParent();
    drag({20, 90});
    EXPECT_EQ(hiddenAbove(), 30);
    EXPECT_FALSE(view.isDragging());

    for (const bool isLetGo : {false, true}) {
        scene->addChild(alive);
        press({20, 90});
        drag({20, 10}); // beyond the top
        if (isLetGo) lift({20, 10});
        // Drops the report of reaching the top, so that the next check hears just what the removal
        // causes.
        told();
        EXPECT_LT(hiddenAbove(), 0);
        view.removeFromParent();
        EXPECT_EQ(told(), "") << "nobody let it go, or it was on its way back";
        EXPECT_EQ(hiddenAbove(), 0);
    }
}

TEST_F(ScrollViewTest, SwitchedOffItLetsTheFingerGo)
{
    for (const Vec2 from : {kOnButton, kBeside}) {
        press(from);
        drag(from + Vec2{0, 30});
        EXPECT_TRUE(view.isDragging());
        // Ends the drag at once, whether it began on the button or on the view itself. The lift
        // that follows finds no drag to finish.
        view.setTouchEnabled(false);
        EXPECT_FALSE(view.isDragging());
        lift(from + Vec2{0, 30});
        view.setTouchEnabled(true);
        view.jumpTo(ScrollEdge::Top);
    }
}

TEST_F(ScrollViewTest, NestedViewsShareTheFingerByDirection)
{
    auto row = make<ListView>();
    row->setAnchorPoint({});
    row->setDirection(ScrollDirection::Horizontal);
    row->setContentSize({200, 100});
    auto item = make<Widget>();
    item->setContentSize({600, 100});
    item->setTouchEnabled(true);
    row->addItem(item);
    view.removeAllChildren();
    view.addChild(row);
    row->setPosition({0, 400});
    frame();
    for (const bool onItem : {true, false}) {
        // With the item switched off, the finger lands on the row itself instead of on a widget in
        // it. Both ways must behave alike.
        item->setTouchEnabled(onItem);
        const float across = row->getOffset().x, down = hiddenAbove();
        press({100, 50});
        // The first move decides who gets the finger: 40 across against 5 up gives it to the row.
        // The row then follows 80 across, and the later 35 up move nothing.
        drag({60, 55});
        drag({20, 90});
        lift({20, 90});
        EXPECT_EQ(row->getOffset().x, across - 80) << onItem;
        EXPECT_EQ(hiddenAbove(), down) << onItem;
        run(1);
        press({100, 50});
        // Here 30 up against 5 across gives the finger to the outer view, which ends 25 further
        // on, while the later way across is ignored.
        drag({95, 80});
        drag({40, 75});
        lift({40, 75});
        EXPECT_EQ(row->getOffset().x, across - 80) << onItem;
        EXPECT_EQ(hiddenAbove(), down + 25) << onItem;
        run(1);
        view.jumpTo(ScrollEdge::Top);
    }
}

// Wrappers, on the kind of view that hears widgets only through them

TEST_F(ScrollViewTest, WrapperHandsTouchesOnBeyondItsThreshold)
{
    auto wrapper = make<TouchWrapper>(&view);
    button->removeFromParent();
    wrapper->addChild(button);
    wrapper->setPosition({0, 0});
    view.addChild(wrapper);
    // Drags from the button by the given way and tells whether the button was still highlighted
    // before the lift. Once the wrapper hands the touch on to the view, the highlight is gone and
    // no click follows.
    const auto dragBy = [&](float way) {
        press(kOnButton);
        drag(kOnButton + Vec2{0, way});
        const bool isHighlighted = button->isHighlighted();
        lift(kOnButton + Vec2{0, way});
        run(1);
        return isHighlighted;
    };
    EXPECT_TRUE(dragBy(20));
    EXPECT_EQ(hiddenAbove(), 0);
    EXPECT_EQ(told(), "click ");
    // The threshold grows with the screen's density: 22 units at 320 dpi are as far on the glass
    // as 11 at 160, so this is still a tap. At 160 the same 22 are a drag.
    View::singleton().setDpi(320); // the same way on the glass
    EXPECT_TRUE(dragBy(22));
    View::singleton().setDpi(160);
    EXPECT_EQ(told(), "click ");
    EXPECT_FALSE(dragBy(22));
    EXPECT_EQ(hiddenAbove(), 22);
    EXPECT_EQ(told(), "");

    wrapper->setEnabled(false); // the button with it
    EXPECT_FALSE(dragBy(22));
    wrapper->setEnabled(true);
    view.jumpTo(ScrollEdge::Top);
    press(kOnButton);
    drag({100, 80});
    EXPECT_TRUE(view.isDragging());
    wrapper->removeFromParent();
    EXPECT_FALSE(view.isDragging()) << "gone under the finger";
    lift({100, 80});
    wrapper = {};
    frame();
    press(kBeside); // nothing is left of it
    drag({20, 90});
    lift({20, 90});
}

TEST_F(ScrollViewTest, WrapperAndViewMayGoInAnyOrder)
{
    for (const bool viewFirst : {true, false}) {
        auto other = make<ScrollView>();
        other->setContentSize({700, 700});
        auto wrapper = make<TouchWrapper>(other.get());
        scene->addChild(other);
        Touch touch(5, {100, 100});
        wrapper->interceptTouchEvent(TouchKind::Began, *button, &touch);
        EXPECT_TRUE(other->isDragging());
        // Without a touch of its own, the event refers to the touch that began above.
        wrapper->interceptTouchEvent(TouchKind::Moved, *button, nullptr); // the one being handed on
        other->removeFromParent();
        frame();
        if (viewFirst) {
            other = {};
            // The wrapper does not keep its view alive, and its pointer turns null once the view
            // is gone. An event that still arrives must then do nothing.
            EXPECT_FALSE(wrapper->getView());
            wrapper->interceptTouchEvent(TouchKind::Ended, *button, &touch);
        } else {
            wrapper = {};
        }
    }
}

TEST_F(ScrollViewTest, AListWhoseRowsEndAtItsEdgeSaysThatThereAreMore)
{
    const struct {
        const char* name;
        int rows;
        float height;
        // The arrow is needed just where the view's edge falls between two rows. Four rows of 50
        // in 175 show half of the last one, which already tells that there is more; in 150 they
        // look complete.
        bool isArrowShown;
    } cases[] = {{"all rows", 3, 150, false}, {"half a row", 4, 175, false}, {"whole rows", 4, 150, true}};
    for (const auto& c : cases) {
        const auto list = make<ListView>();
        list->setDirection(ScrollDirection::Vertical);
        list->setContentSize({100, c.height});
        for (int i = 0; i < c.rows; ++i) {
            auto row = make<Layout>();
            row->setContentSize({100, 50});
            list->addItem(row);
        }
        // Places the rows without a frame, so the arrow can be checked at once.
        list->forceLayout();
        EXPECT_EQ(list->isArrowShown(), c.isArrowShown) << c.name;
        list->scrollToPercentY(20);
        EXPECT_FALSE(list->isArrowShown()) << c.name << ", and he knows it";
    }
}

TEST_F(ScrollViewTest, CopiesAreWhole)
{
    view.setBounce(false);
    view.setArrowHint(true, {0, -33});
    const auto copy = view.clone();
    auto& other = dynamic_cast<ScrollView&>(*copy);
    EXPECT_EQ(other.getOffset(), view.getOffset());
    EXPECT_EQ(other.getInnerSize(), view.getInnerSize());
    // The copy must hold one button, not a second one from being filled twice.
    ASSERT_EQ(other.getInner().getChildren().size(), 1u);
    EXPECT_TRUE(other.isArrowShown());
    other.jumpTo(ScrollEdge::Bottom);
    EXPECT_FALSE(other.isArrowShown()) << "nothing more lies below";
    EXPECT_EQ(hiddenAbove(), 0);
    // The copied scroll function still writes into this fixture's story, though the original view
    // has not moved.
    EXPECT_EQ(told(), "bottom ") << "its functions come along";
}

} // namespace
