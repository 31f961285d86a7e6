/*
 * Checks how actions run on a node: when they start and step, where they are half way and at the
 * end, and what holds when one ends others while the node is stepping them. Each test gives
 * actions to a node, moves time on with frame() and reads the outcome from the node or from story,
 * to which the tell() actions add their words. The first frame after runAction() lets no time
 * pass, so the sums below leave it out.
 */
#include "Engine/Scene/Actions.h"

#include "Engine/Scene/Follow.h"
#include "Tests/Engine/EngineTest.h"

class ActionsTest : public EngineTest {
protected:
    Node& node = add<Node>();
    std::string story;
    act::Interval tell(const char* word)
    {
        // The word is kept as a pointer, so it has to outlive the action; string literals do.
        return act::call([this, word] { story += word; });
    }
};

TEST_F(ActionsTest, ASequenceStartsAtOnceAndStepsFromTheNextFrame)
{
    node.runAction(act::sequence(tell("a"), act::delay(1), tell("b"), tell("c")));
    EXPECT_EQ(story, "");
    // A delay of 1 needs three frames of 0.5: the first only starts it. Calls take no time, so "b"
    // and "c" come in the frame that ends the delay.
    frame(0.5f);
    EXPECT_EQ(story, "a");
    frame(0.5f);
    EXPECT_EQ(story, "a");
    frame(0.5f);
    EXPECT_EQ(story, "abc");
    EXPECT_EQ(node.getRunningActions(), 0u);
}

TEST_F(ActionsTest, HalfWayAndAtTheEnd)
{
    const auto place = [](Node& n) { return std::vector{n.getPosition().x, n.getPosition().y}; };
    const auto look = [](Node& n) {
        return std::vector{n.getScaleX(), n.getRotation(), float(n.getOpacity()), float(n.isVisible())};
    };
    using Values = std::vector<float>;
    const struct {
        const char* name;
        std::function<Ref<Action>()> action;
        std::function<Values(Node&)> read;
        Values half, end;
    } cases[] = {
        {"move to",
         [] {
             return act::moveTo(2, {20, 40});
         },
         place,
         {15, 25},
         {20, 40}},
        {"move by",
         [] {
             return act::moveBy(2, {20, 40});
         },
         place,
         {20, 30},
         {30, 50}},
        {"moves stack",
         [] {
             return act::together(act::moveBy(2, {20, 0}), act::moveBy(2, {0, 40}));
         },
         place,
         {20, 30},
         {30, 50}},
        {"jump",
         [] {
             return act::jumpBy(2, {20, 0}, 8, 1);
         },
         place,
         {20, 18},
         {30, 10}},
        {"curve",
         [] {
             // Half way, a cubic curve weighs its points by 1/8, 3/8, 3/8 and 1/8, so y is 10 +
             // 3/8 * 40 + 3/8 * 40 = 40.
             return act::bezierBy(2, {{0, 40}, {20, 40}, {20, 0}});
         },
         place,
         {20, 40},
         {30, 10}},
        {"curve to",
         [] {
             return act::bezierTo(2, {{10, 50}, {30, 50}, {30, 10}});
         },
         place,
         {20, 40},
         {30, 10}},
        {"back",
         [] {
             return act::moveBy(2, {20, 40})->reverse();
         },
         place,
         {0, -10},
         {-10, -30}},
        {"ease in",
         [] {
             // Half the time to the power of 2 is a quarter of the way: 10 + 0.25 * 40 = 20.
             return act::easeIn(act::moveBy(2, {40, 0}), 2);
         },
         place,
         {20, 10},
         {50, 10}},
        {"ease out",
         [] {
             return act::easeOut(act::moveBy(2, {40, 0}), 1);
         },
         place,
         {30, 10},
         {50, 10}},
        {"ease out by squares",
         [] {
             return act::easeQuadraticOut(act::moveBy(2, {40, 0}));
         },
         place,
         {40, 10},
         {50, 10}},
        {"scale", [] { return act::scaleTo(2, 3); }, look, {2, 0, 255, 1}, {3, 0, 255, 1}},
        {"the short way", [] { return act::rotateTo(2, 270); }, look, {1, -45, 255, 1}, {1, 270, 255, 1}},
        {"fade out", [] { return act::fadeOut(2); }, look, {1, 0, 128, 1}, {1, 0, 0, 1}},
        {"hide at the end",
         [] { return act::sequence(act::delay(2), act::hide()); },
         look,
         {1, 0, 255, 1},
         {1, 0, 255, 0}},
        {"twice",
         [] {
             return act::repeat(act::moveBy(1, {10, 0}), 2);
         },
         place,
         {20, 10},
         {30, 10}},
    };
    for (const auto& c : cases) {
        Node& n = add<Node>();
        n.setPosition({10, 10});
        // The clone is what runs, so each row also shows that clone() copies what the action
        // needs.
        n.runAction(c.action()->clone());
        frame(1);
        frame(1);
        EXPECT_EQ(c.read(n), c.half) << c.name;
        // This goes half a second past the end; the last step has to land on the end values and
        // not beyond them.
        frame(1.5f);
        EXPECT_EQ(c.read(n), c.end) << c.name;
        EXPECT_EQ(n.getRunningActions(), 0u) << c.name;
    }
}

TEST_F(ActionsTest, RepeatingForeverKeepsItsPace)
{
    node.runAction(act::repeatForever(act::sequence(act::delay(1), tell("x"))));
    // A round ends between two frames and hands the rest of the time to the next. Without that
    // each round would take two frames, and only three would fit.
    for (int i = 0; i < 8; ++i)
        frame(0.75f); // 5.25 seconds
    EXPECT_EQ(story, "xxxxx");
}

TEST_F(ActionsTest, AnActionMayEndItsNodeOrItself)
{
    node.runAction(act::sequence(act::call([this] { node.stopAllActions(); }), tell("never")));
    frame();
    frame();
    EXPECT_EQ(story, "");
    node.runAction(act::sequence(act::removeSelf(), tell("never")));
    node.runAction(tell("never"));
    frame();
    EXPECT_EQ(story, "");
    EXPECT_EQ(scene->getChildren().size(), 0u);
}

TEST_F(ActionsTest, EachActionStepsOnceAFrameWhateverTheOthersEnd)
{
    node.runAction(act::delay(9))->setTag(1);
    node.runAction(act::delay(9))->setTag(1);
    // This call shortens and lengthens the node's list while the list is being stepped. "b" and
    // "c" must not be skipped for it, and "d", added on the way, waits for the next frame.
    node.runAction(act::call([this] {
        story += "a";
        node.stopActionByTag(1);
        node.runAction(tell("d"));
    }));
    node.runAction(act::call([this] {
        story += "b";
        node.stopActionByTag(1);
    }));
    node.runAction(tell("c"));
    frame();
    EXPECT_EQ(story, "abc");
    frame();
    EXPECT_EQ(story, "abcd");
    EXPECT_EQ(node.getRunningActions(), 0u);
}

TEST_F(ActionsTest, FollowingStopsAtTheBoundary)
{
    const Size view = View::singleton().getDesignSize();
    auto& map = add<Node>();
    auto walker = make<Node>();
    map.addChild(walker);
    map.runAction(make<Follow>(walker, Rect{0, 0, 2000, 3000}));
    frame();
    // Centring the walker would pull the map's corner into view, so the map stays at 0.
    EXPECT_EQ(map.getPosition(), (Vec2{0, 0}));
    walker->setPosition({1000, 1000});
    frame();
    EXPECT_EQ(map.getPosition(), (Vec2{view.w / 2 - 1000, view.h / 2 - 1000}));
    walker->setPosition({2000, 3000});
    frame();
    EXPECT_EQ(map.getPosition(), (Vec2{view.w - 2000, view.h - 3000}));
}

TEST_F(ActionsTest, WhatACustomActionRemembersLastsForOneRun)
{
    // The lambda counts in its own copy of steps. The second run has to start from a fresh copy,
    // or it would go on with 5.
    node.runAction(act::repeat(
        act::custom(1, [this, steps = 0](Node&, float) mutable { story += std::to_string(++steps); }), 2));
    for (int i = 0; i < 7; ++i)
        frame(0.4f);
    EXPECT_EQ(story, "1234123");
}
