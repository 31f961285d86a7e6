/*
 * Checks who hears a touch or a custom event, in which order, and what happens when a handler
 * changes the listeners or the touch itself. The listeners write their names into story, and
 * told() hands it over and empties it, so each check sees what came since the one before.
 */
#include "Engine/Events/EventDispatcher.h"

#include "Tests/Engine/EngineTest.h"

class EventDispatcherTest : public EngineTest {
protected:
    EventDispatcher& events = EventDispatcher::singleton();
    std::string story;
    Ref<TouchListener> listener(const std::string& name, bool claims, bool swallows)
    {
        auto l = make<TouchListener>();
        // Name and claim are copied, since these functions are called long after listener() has
        // returned.
        l->began = [=, this](Touch&) {
            story += name + " ";
            return claims;
        };
        l->moved = [=, this](Touch&) { story += name + "-moved "; };
        l->ended = [=, this](Touch&) { story += name + "-ended "; };
        l->swallow = swallows;
        return l;
    }
    std::string told() { return std::exchange(story, {}); }
};

TEST_F(EventDispatcherTest, TouchesGoFromFrontToBackUntilSwallowed)
{
    auto& back = add<Node>();
    auto& front = add<Node>();
    auto& child = add<Node>();
    child.removeFromParent(Node::Removal::Moved);
    front.addChild(Ref<Node>(&child), -1); // drawn behind its parent
    // Numbers below zero come before the nodes and those above zero after them. "front" does not
    // claim, so it swallows nothing; "child" claims but lets the touch pass; "back" claims and
    // swallows, so "after" hears nothing.
    events.add(listener("after", true, false), 1);
    events.add(listener("back", true, true), back);
    events.add(listener("front", false, true), front); // swallows only what it claims
    events.add(listener("child", true, false), child);
    events.add(listener("before", false, false), -1);
    press({10, 10});
    EXPECT_EQ(told(), "before front child back ");
    drag({20, 10});
    EXPECT_EQ(told(), "child-moved back-moved ");
    // A hidden node misses the end of its touch, and showing it again does not bring back a touch
    // that is over.
    child.setVisible(false);
    lift({20, 10});
    EXPECT_EQ(told(), "back-ended ");
    child.setVisible(true);
    drag({20, 10});
    EXPECT_EQ(told(), "");
    // Lifts "back" over the other two nodes, where it swallows the touch before they hear of it.
    back.setGlobalZOrder(1);
    press({10, 10});
    EXPECT_EQ(told(), "before back ");
}

TEST_F(EventDispatcherTest, AHandlerMayCancelAllTouches)
{
    auto& node = add<Node>();
    const auto own = listener("own", true, false);
    own->began = [this](Touch& touch) {
        // The touch must still be readable after this call, though it has just been cancelled, and
        // the claim returned below must not revive it.
        View::singleton().touchesCancelled(); // the app goes to the background
        story += std::to_string(int(touch.getLocation().x)) + " ";
        return true;
    };
    events.add(own, node);
    press({3, 4});
    EXPECT_EQ(told(), "3 ");
    // Claims nothing now. Were the first claim still in force, the drag would write "own-moved".
    own->began = [](Touch&) { return false; };
    press({3, 4});
    drag({5, 4});
    EXPECT_EQ(told(), "") << "the next touch is another one";
}

TEST_F(EventDispatcherTest, AListenerGoesWithItsNode)
{
    auto& node = add<Node>();
    const auto own = listener("own", true, true);
    // The node leaves during its own handler, so the lift that follows must not reach "own-ended".
    own->moved = [&](Touch&) { node.removeFromParent(); };
    events.add(own, node);
    EXPECT_EQ(events.getListenersOf(node), std::vector<Listener*>{own.get()});
    press({1, 1});
    drag({2, 2});
    lift({2, 2});
    EXPECT_EQ(told(), "own ");
    frame();
    press({1, 1});
    EXPECT_EQ(told(), "");
}

TEST_F(EventDispatcherTest, CustomEventsMayChangeTheirListeners)
{
    std::vector<Connection> connections;
    connections.push_back(events.connect("NEWS", [&](const std::any& value) {
        story += std::to_string(std::any_cast<int>(value));
        connections.push_back(events.connect("NEWS", [&](const std::any&) { story += "late"; }));
        // "late" was added during the event and waits for the next one. "second" is disconnected
        // before its turn, so it stays silent although it was there at the start.
        connections.erase(connections.begin() + 1); // the second one
    }));
    connections.push_back(events.connect("NEWS", [&](const std::any&) { story += "second"; }));
    connections.push_back(events.connect(
        "NEWS", [&](const std::any&) { story += "first"; }, -1));
    events.dispatch("NEWS", 5);
    EXPECT_EQ(told(), "first5");
    events.removeByName("NEWS");
    events.dispatch("NEWS", 5);
    EXPECT_EQ(told(), "");
}
