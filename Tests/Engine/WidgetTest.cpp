/*
 * Sends touches through the engine to a button inside a recording parent and compares the story
 * both write into one string, where "^" marks the parent's entries. told() returns that string and
 * empties it, so each check starts afresh. The tests first follow a touch through clicks,
 * cancellations, removal and handlers that change the tree. The last ones check clones, the boxes
 * that placement rules give, and rows that are laid out in the next frame.
 */
#include "Engine/Widgets/Widget.h"

#include "Engine/Widgets/Layout.h"
#include "Tests/Engine/EngineTest.h"

namespace {

// Indexed by int(kind), so the order must be that of TouchKind.
constexpr const char* kTouchKinds[] = {"began", "moved", "ended", "cancelled"};

// Writes down what the widgets inside tell it, and may take the tap away.
struct Parent : Layout {
    explicit Parent(std::string& story) : story(story) {}
    // Runs before the widget's own touch function, as "^began began" shows. Taking the highlight
    // away during a move is enough to spoil the tap: the lift is then told as cancelled, without a
    // click.
    void interceptTouchEvent(TouchKind kind, Widget& sender, Touch*) override
    {
        story += std::string("^") + kTouchKinds[int(kind)] + " ";
        if (kind == TouchKind::Moved && takesTap) sender.setHighlighted(false);
    }
    std::string& story;
    bool takesTap = false;
};

class WidgetTest : public EngineTest {
protected:
    WidgetTest()
    {
        // With its anchor at zero, the parent's coordinates are those of the touches.
        parent.setAnchorPoint({});
        parent.setContentSize({400, 400});
        parent.addChild(button);
        button->setPosition({100, 100});
        button->setContentSize({100, 50}); // from 50 to 150 and from 75 to 125
        listen(*button);
    }
    void listen(Widget& widget)
    {
        widget.setTouchEnabled(true);
        widget.setTouchFunction(
            [this](Widget&, TouchKind kind) { story += kTouchKinds[int(kind)] + std::string(" "); });
        widget.setClickFunction([this](Widget&) { story += "click "; });
    }
    std::string told() { return std::exchange(story, {}); }
    // The button reaches from 50 to 150 across, so 120 is still on it and 300 is not.
    static constexpr Vec2 kInside{100, 100}, kNear{120, 100}, kOutside{300, 100};
    std::string story;
    Parent& parent = add<Parent>(story);
    Ref<Widget> button = make<Widget>();
};

TEST_F(WidgetTest, TellsAboutATouchFromItsBeginningToTheClick)
{
    // A way is a press, drags and a lift: two points mean no drag at all, four mean two. What
    // counts is where the finger lifts, so "comes back" clicks after an excursion. With takesTap
    // the same return ends in cancelled.
    const struct {
        const char* what;
        std::vector<Vec2> way;
        bool takesTap;
        const char* story;
    } rows[] = {
        {"a tap", {kInside, kInside}, false, "^began began ^ended ended click "},
        {"trembling", {kInside, kNear, kNear}, false, "^began began ^moved moved ^ended ended click "},
        {"beside it", {kOutside, kOutside}, false, ""},
        {"slides off", {kInside, kOutside, kOutside}, false, "^began began ^moved moved ^ended cancelled "},
        {"lifted elsewhere", {kInside, kOutside}, false, "^began began ^ended cancelled "},
        {"comes back",
         {kInside, kOutside, kNear, kNear},
         false,
         "^began began ^moved moved ^moved moved ^ended ended click "},
        {"the parent makes it a drag",
         {kInside, kNear, kInside, kInside},
         true,
         "^began began ^moved moved ^moved moved ^ended cancelled "},
    };
    for (const auto& row : rows) {
        parent.takesTap = row.takesTap;
        press(row.way.front());
        for (size_t i = 1; i + 1 < row.way.size(); ++i)
            drag(row.way[i]);
        lift(row.way.back());
        EXPECT_EQ(told(), row.story) << row.what;
        EXPECT_FALSE(button->isHighlighted()) << row.what;
    }
}

TEST_F(WidgetTest, IsPressedThoughItMovesAwayBelowTheFinger)
{
    press(kInside);
    // The button now reaches from 250 to 350, yet the finger lifts where it went down, so the
    // click still counts.
    button->setPosition(kOutside);
    lift(kInside);
    EXPECT_EQ(told(), "^began began ^ended ended click ");
}

TEST_F(WidgetTest, TakesATouchOnlyWhereThePlayerCouldMeanIt)
{
    // The holder covers 75 to 125 and the button 50 to 150. A tap at 140 therefore hits the part
    // that sticks out, which only counts while the holder does not clip.
    auto& holder = add<Layout>();
    holder.setContentSize({50, 50});
    holder.setPosition({100, 100});
    button->removeFromParent(Node::Removal::Moved);
    holder.addChild(button);
    button->setPosition({25, 25});
    // The changes add up from row to row: clipping stays on from the second row, and a row may
    // first undo what the one before it did.
    const struct {
        const char* what;
        std::function<void()> change;
        // Whether a tap counts within the holder, and where the button sticks out of it.
        bool inHolder, beside;
    } rows[] = {
        {"as it is", [] {}, true, true},
        {"the holder clips", [&] { holder.setClipping(true); }, true, false},
        {"the holder is disabled", [&] { holder.setEnabled(false); }, false, false},
        {"the holder is hidden", [&] { holder.setEnabled(true), holder.setVisible(false); }, false, false},
        {"not bright is not disabled", [&] { holder.setVisible(true), button->setBright(false); }, true,
         false},
        {"touch is off", [&] { button->setTouchEnabled(false); }, false, false},
    };
    for (const auto& row : rows) {
        row.change();
        tap({100, 100});
        EXPECT_EQ(!told().empty(), row.inHolder) << row.what;
        tap({140, 100});
        EXPECT_EQ(!told().empty(), row.beside) << row.what;
    }
}

TEST_F(WidgetTest, EndsATouchOnceWhenItGoesAway)
{
    // Keeps the parent alive in the row that takes it out of the scene, as parent is a plain
    // reference.
    const Ref<Node> alive(&parent);
    const struct {
        const char* what;
        std::function<void()> go, comeBack;
    } rows[] = {
        {"removed", [&] { button->removeFromParent(); }, [&] { parent.addChild(button); }},
        {"its parent removed", [&] { parent.removeFromParent(); }, [&] { scene->addChild(alive); }},
        {"hidden", [&] { button->setVisible(false); }, [&] { button->setVisible(true); }},
        {"its parent hidden", [&] { parent.setVisible(false); }, [&] { parent.setVisible(true); }},
        {"touch off", [&] { button->setTouchEnabled(false); }, [&] { button->setTouchEnabled(true); }},
        {"disabled", [&] { button->setEnabled(false); }, [&] { button->setEnabled(true); }},
        {"its end got lost", [&] { press(kOutside); }, [] {}},
    };
    // go() must end the touch at once, and the lift after it must add nothing. In the last row a
    // new press stands for the lift that never came. The tap at the end shows that no trace of the
    // old touch blocks the next.
    for (const auto& row : rows) {
        press(kInside);
        told();
        row.go();
        lift(kInside);
        EXPECT_EQ(told(), "^cancelled cancelled ") << row.what;
        EXPECT_FALSE(button->isHighlighted()) << row.what;
        row.comeBack();
        tap(kInside);
        EXPECT_EQ(told(), "^began began ^ended ended click ") << row.what;
    }
}

TEST_F(WidgetTest, HandlersMayChangeAnything)
{
    int first = 0, second = 0;
    // The assignment replaces the closure that is running, and ++first still reads its capture
    // afterwards, so the widget must keep the old function until it returns.
    button->setClickFunction([&](Widget& sender) {
        sender.setClickFunction([&](Widget&) { ++second; }); // replaces the one that runs
        ++first;
    });
    tap(kInside);
    tap(kInside);
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 1);

    // Closes the dialog that holds it and builds another one in its place, before the click.
    const int* closed = nullptr;
    // witness belongs to the closure, so its number is still there only if the function outlives
    // both its replacement and the loss of the old button. That button's click function would
    // count second up to 2 if it still ran.
    button->setTouchFunction([&, witness = std::make_shared<int>(7)](Widget& sender, TouchKind kind) {
        if (kind != TouchKind::Ended) return;
        sender.setTouchFunction(nullptr);
        parent.removeAllChildren();
        button = make<Widget>();
        parent.addChild(button);
        closed = witness.get();
        EXPECT_EQ(*closed, 7) << "the running function lives on";
    });
    tap(kInside);
    EXPECT_TRUE(closed);
    EXPECT_EQ(second, 1) << "taken out before the click";
    frame();
}

TEST_F(WidgetTest, OneFingerPressesIt)
{
    press(kInside, 1);
    // The button belongs to finger 1, so the second finger is told to the parent alone and its
    // lift outside does not end the press.
    press(kNear, 2); // the parent hears of it: two fingers may pinch
    lift(kOutside, 2);
    EXPECT_TRUE(button->isHighlighted());
    lift(kInside, 1);
    EXPECT_EQ(told(), "^began began ^began ^ended ^ended ended click ");
    press(kInside, 1);
    press(kNear, 2);
    lift(kInside, 1);
    told();
    // Only finger 2 is left, which the button never took, so the parent alone hears of the
    // cancellation.
    button->removeFromParent();
    EXPECT_EQ(told(), "^cancelled ");
    parent.addChild(button);
    press(kInside, 1);
    View::singleton().touchesCancelled();
    EXPECT_EQ(told(), "^began began ^cancelled cancelled ");
}

TEST_F(WidgetTest, ListenerMayBeCalledDirectly)
{
    const auto listeners = EventDispatcher::singleton().getListenersOf(*button);
    ASSERT_EQ(listeners.size(), 1u);
    EXPECT_EQ(listeners[0], button->getTouchListener());
    // Goes past the dispatcher: the listener has to do the whole work, down to the click, for a
    // touch that the view does not know.
    Touch touch(9, kInside);
    EXPECT_TRUE(button->getTouchListener()->began(touch));
    EXPECT_EQ(button->getTouchStart(), kInside);
    button->getTouchListener()->ended(touch);
    EXPECT_EQ(told(), "^began began ^ended ended click ");
}

TEST_F(WidgetTest, CopiesAreAsAliveAsTheModel)
{
    // The copy is made during a press and must still answer a tap of its own, with the handlers
    // taken over. Its rule comes along too: 400 - 10 - 100 puts the left edge at 290 and the
    // centre at 340.
    button->setPlacement({.right = Placement::Margin{10}});
    press(kInside);
    const auto copy = button->clone();
    lift(kInside);
    told();
    button->removeFromParent();
    parent.addChild(copy);
    tap(kInside);
    EXPECT_EQ(told(), "^began began ^ended ended click ");
    parent.layOutChildren();
    EXPECT_EQ(copy->getPosition(), (Vec2{340, 100}));
    struct Own : Widget {};
    EXPECT_FALSE(make<Own>()->clone()) << "a class that does not say how";
}

TEST_F(WidgetTest, PlacesChildrenByTheirRules)
{
    using Margin = Placement::Margin;
    // y grows upwards, so a top margin of 5 gives 100 - 5 - 30 = 65. A share of 0.1 is 20 of 200,
    // hence 200 - 20 - 50 = 130. A size without a margin grows about the centre: 35 - 50 = -15.
    // Margins that overlap give a width of 0, not -100.
    const struct {
        const char* what;
        Placement rules;
        Rect box; // in a parent of 200 x 100; it was at 10, 20 with 50 x 30
    } rows[] = {
        {"no rules", {}, {10, 20, 50, 30}},
        {"left", {.left = Margin{5}}, {5, 20, 50, 30}},
        {"right", {.right = Margin{5}}, {145, 20, 50, 30}},
        {"top", {.top = Margin{5}}, {10, 65, 50, 30}},
        {"bottom", {.bottom = Margin{5}}, {10, 5, 50, 30}},
        {"a share of the width", {.right = Margin{0.1f, true}}, {130, 20, 50, 30}},
        {"stretched", {.left = Margin{5}, .right = Margin{15}}, {5, 20, 180, 30}},
        {"less than nothing", {.left = Margin{150}, .right = Margin{150}}, {150, 20, 0, 30}},
        {"centred", {.centreX = true, .centreY = true}, {75, 35, 50, 30}},
        {"its corner at a share", {.xShare = 0.5f, .yShare = 1.f}, {100, 100, 50, 30}},
        {"half as wide", {.widthShare = 0.5f}, {-15, 20, 100, 30}},
        {"as large, at the right",
         {.right = Margin{0}, .widthShare = 0.5f, .heightShare = 1.f},
         {100, -15, 100, 100}},
    };
    parent.setContentSize({200, 100});
    for (const auto& row : rows) {
        for (const float scale : {1.f, -2.f}) {
            // The content shrinks as the scale grows, 25 x 15 at -2, so the visible box starts out
            // as 50 x 30 both times. The rules must work on that box, mirrored or not.
            button->setScale(scale);
            button->setContentSize({50 / std::abs(scale), 30 / std::abs(scale)});
            button->setPosition({35, 35});
            button->setPlacement(row.rules);
            parent.layOutChildren();
            EXPECT_EQ(button->getBoundingBox(), row.box) << row.what;
        }
    }
}

TEST_F(WidgetTest, PlacesAllTheWayDown)
{
    auto middle = make<Node>(); // no widget
    auto last = make<Node>();
    middle->addChild(last);
    button->addChild(middle);
    middle->setPlacement({.widthShare = 1.f, .heightShare = 1.f});
    last->setPlacement({.xShare = 0.5f});
    button->setPlacement({.left = Placement::Margin{0}, .right = Placement::Margin{0}});
    // The button is stretched to 400, the plain node takes all of it, and half of that is 200.
    parent.layOutChildren();
    EXPECT_EQ(last->getPosition().x, 200);
}

TEST_F(WidgetTest, RowsFollowTheirWidgets)
{
    button->removeFromParent();
    std::vector<Ref<Widget>> widgets;
    for (const float width : {10.f, 20.f, 30.f}) {
        widgets.push_back(make<Widget>());
        widgets.back()->setContentSize({width, width});
        // The drawing order is the reverse of the adding order; the row must follow the latter.
        parent.addChild(widgets.back(), -int(width)); // drawn in another order
    }
    // Runs a frame first, because that is when the row is laid out.
    const auto places = [&] {
        frame();
        std::vector<float> edges;
        for (const auto& widget : widgets)
            edges.push_back(
                parent.getLayoutType() == LayoutType::Vertical ? widget->getBoundingBox().top()
                                                               : widget->getBoundingBox().x);
        return edges;
    };
    using Edges = std::vector<float>;
    parent.setLayoutType(LayoutType::Horizontal);
    EXPECT_EQ(places(), (Edges{0, 10, 30}));
    parent.setGap(5);
    EXPECT_EQ(places(), (Edges{0, 15, 40}));
    widgets[0]->setContentSize({20, 10});
    EXPECT_EQ(places(), (Edges{0, 25, 50}));
    parent.setLayoutType(LayoutType::Vertical);
    // Stacked from the top: 400, then 400 - 10 - 5 = 385, then 385 - 20 - 5 = 360. With the second
    // widget put first, the others start at 375 and 360.
    EXPECT_EQ(places(), (Edges{400, 385, 360}));
    widgets[1]->removeFromParent();
    parent.insertChild(widgets[1], 0);
    EXPECT_EQ(places(), (Edges{375, 400, 360}));
}

} // namespace
