/*
 * Fills one list with different numbers of items and checks that the window around it shrinks and
 * grows with it while staying centred. The same list serves all cases in turn, so they also show
 * that it remembers its first height.
 */
#include "Engine/Widgets/FittingList.h"

#include "Tests/Engine/EngineTest.h"

// A window of 400 in the middle of the screen: a list of 200 from 100, a title above it and a button below.
TEST_F(EngineTest, AWindowIsAsHighAsItsListNeeds)
{
    Widget& screen = add<Widget>();
    screen.setContentSize({300, 1000});
    const auto place = [](Node& parent, auto child, Rect box) {
        child->setAnchorPoint({});
        child->setContentSize({box.w, box.h});
        child->setPosition({box.x, box.y});
        parent.addChild(child);
        return child;
    };
    const auto window = place(screen, make<Widget>(), {0, 300, 300, 400});
    const auto list = place(*window, make<FittingList>(), {0, 100, 300, 200});
    const auto title = place(*window, make<Widget>(), {0, 300, 300, 100});
    const auto button = place(*window, make<Widget>(), {0, 0, 300, 100});
    // Three items of 50 need 150, which is 50 less than at first: the window goes from 400 to 350
    // and its bottom rises by half of that, to 325. On a screen of 420 the window gets 348, and
    // 200 for title and button leave 148 for the list.
    const struct {
        const char* name;
        int items;
        float screen, list, window, bottom;
    } cases[] = {
        {"an empty list keeps its height", 0, 1000, 200, 400, 300},
        {"three items", 3, 1000, 150, 350, 325},
        {"one: not smaller than a finger needs", 1, 1000, 120, 320, 340},
        {"it grows again, but not over its first height", 20, 1000, 200, 400, 300},
        {"nor over the screen", 20, 420, 148, 348, 326},
    };
    for (const auto& c : cases) {
        list->removeAllItems();
        for (int i = 0; i < c.items; ++i)
            place(*list, make<Widget>(), {0, 0, 300, 50});
        screen.setContentSize({300, c.screen});
        list->forceLayout();
        EXPECT_EQ(list->getContentSize().h, c.list) << c.name;
        EXPECT_EQ(window->getContentSize().h, c.window) << c.name;
        EXPECT_EQ(window->getPosition().y, c.bottom) << c.name;
        EXPECT_EQ(title->getPosition().y, 100 + c.list) << c.name;
        EXPECT_EQ(button->getPosition().y, 0) << c.name;
    }
    list->setVisible(false);
    // A hidden list takes no room, so title and button remain with 100 each.
    list->forceLayout();
    EXPECT_EQ(window->getContentSize().h, 200) << "nothing is to be said there";
}
