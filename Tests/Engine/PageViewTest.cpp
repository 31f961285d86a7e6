/*
 * Swipes, jumps and scrolls through a view of three pages, each 100 wide, and compares where the
 * pages stand and which page changes were told. The fixture's page function writes the new page to
 * turns; told() hands that list out and empties it, so an expectation covers what happened since
 * the last call. A jump takes effect at once, while a scroll or the end of a swipe needs run() to
 * settle.
 */
#include "Engine/Widgets/PageView.h"

#include "Tests/Engine/EngineTest.h"

namespace {

class PageViewTest : public EngineTest {
protected:
    PageViewTest()
    {
        pages.setAnchorPoint({});
        pages.setContentSize({100, 100});
        pages.setPageFunction([this](PageView& sender) { turns.push_back(sender.getCurrentPage()); });
        // The page function is already set here, so a call made for a mere addPage would show up
        // in turns.
        for (int i = 0; i < 3; ++i)
            pages.addPage(make<Widget>());
    }
    std::vector<float> places() const
    {
        std::vector<float> all;
        for (const Widget* page : pages.getPages())
            all.push_back(page->getPosition().x);
        return all;
    }
    // Drags in two equal steps: -40 goes from 50 to 30 and then to 10. The half second at the end
    // lets the pages come to rest.
    void swipe(float way, bool rests = true)
    {
        press({50, 50});
        drag({50 + way / 2, 50});
        drag({50 + way, 50});
        lift({50 + way, 50});
        if (rests) run(0.5f);
    }
    std::vector<int> told() { return std::exchange(turns, {}); }
    using Turns = std::vector<int>;
    using Places = std::vector<float>;
    std::vector<int> turns;
    PageView& pages = add<PageView>();
};

TEST_F(PageViewTest, ThePagesThemselvesMove)
{
    EXPECT_EQ(places(), (Places{0, 100, 200}));
    EXPECT_EQ(pages.getPage(1)->getContentSize(), (Size{100, 100}));
    Places seen;
    pages.setTouchFunction([&](Widget&, TouchKind kind) {
        if (kind == TouchKind::Moved) seen.push_back(pages.getPage(1)->getPosition().x);
    });
    swipe(-40);
    // Page 1 starts at 100 and follows the finger by 20 and 40. The touch function sees the new
    // places, so the pages have moved before it is called.
    EXPECT_EQ(seen, (Places{80, 60}));
    seen.clear();
    pages.getPage(0)->setTouchEnabled(true); // carousels follow here, too
    swipe(-60);
    EXPECT_EQ(seen, (Places{70, 40}));
    EXPECT_EQ(places(), (Places{-100, 0, 100}));
}

TEST_F(PageViewTest, TellsEachChangeOfTheCurrentPage)
{
    swipe(-40);
    EXPECT_EQ(told(), Turns{}) << "less than half";
    pages.setTurnThreshold(25);
    swipe(-40);
    EXPECT_EQ(told(), Turns{1});
    pages.scrollToPage(2);
    EXPECT_EQ(told(), Turns{2});
    EXPECT_EQ(places(), (Places{-100, 0, 100})) << "it only begins to move";
    run(0.5f);
    EXPECT_EQ(places(), (Places{-200, -100, 0}));
    swipe(-60);
    EXPECT_EQ(told(), Turns{}) << "there is no further page";
    pages.jumpToPage(2);
    pages.jumpToPage(3);
    pages.scrollToPage(-1);
    EXPECT_EQ(told(), Turns{}) << "there are no such pages";
    pages.jumpToPage(0);
    EXPECT_EQ(told(), Turns{0});
    EXPECT_EQ(places(), (Places{0, 100, 200}));
    pages.jumpToPage(1);
    swipe(-190);
    EXPECT_EQ(told(), (Turns{1, 2})) << "a swipe over more pages than there are";
    EXPECT_EQ(places(), (Places{-200, -100, 0}));
}

TEST_F(PageViewTest, LoopsOverItsEnds)
{
    pages.setLooping(true);
    // Page 2 stands before page 0, so one step back from the first page reaches the last.
    EXPECT_EQ(places(), (Places{0, 100, -100}));
    pages.scrollToPage(-1);
    EXPECT_EQ(told(), Turns{2});
    EXPECT_EQ(places(), (Places{0, 100, -100}));
    run(0.5f);
    EXPECT_EQ(places(), (Places{100, -100, 0}));
    swipe(-60);
    EXPECT_EQ(told(), Turns{0});
    // With three pages, 3 wraps to 0, which is shown already, so there is nothing to tell.
    pages.jumpToPage(3);
    EXPECT_EQ(told(), Turns{});

    pages.removePageAt(2);
    press({50, 50});
    drag({70, 50}); // two pages: the other one is on the side that opens
    EXPECT_EQ(places(), (Places{20, -80}));
    drag({30, 50});
    EXPECT_EQ(places(), (Places{-20, 80}));
}

TEST_F(PageViewTest, RemovingPagesKeepsTheShownOne)
{
    pages.jumpToPage(2);
    told();
    const Widget* shown = pages.getPage(2);
    pages.removePageAt(0);
    // The shown page was 2 of three and is 1 of two now. Its index changes without a call of the
    // page function, which the last told() below confirms.
    EXPECT_EQ(pages.getPage(size_t(pages.getCurrentPage())), shown);
    EXPECT_EQ(shown->getPosition().x, 0);
    press({50, 50});
    drag({90, 50});
    // The pages vanish in the middle of a drag; the lift after it and the jump at the end meet an
    // empty view.
    pages.removeAllPages();
    lift({90, 50});
    run(0.5f);
    EXPECT_EQ(pages.getCurrentPage(), 0);
    EXPECT_EQ(told(), Turns{});
    pages.jumpToPage(0);
}

} // namespace
