/*
 * Drives an amount chooser and a grid of cells that live together on one dialog, whose layouts are
 * written as text into memoryFiles(). The fixture shows that dialog before each test body, so the
 * tests tap, type or refill a live screen and then read rows, offsets, chosen items and places on
 * it. Things are plain numbers that serve as both item and key, which lets a test say which one
 * went away and which came. What the chooser and the grid report is gathered in order and compared
 * afterwards.
 */
#include "Base/Format.h"
#include "Engine/App/Director.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/Growth/DetailGrid.h"

#include <numeric>

namespace {

class ThingCell final : public CellTemplate {
public:
    ThingCell() : CellTemplate("ui/thing.csb") {}
    void show(int thing)
    {
        id = thing;
        ui.plain("m_pTextNum", std::to_string(thing));
    }
    void setSelected(bool on) { isSelected = on; }
    int id = 0;
    bool isSelected = false;
};

class Shelf final : public UniqueDialog<Shelf> {
public:
    Shelf() : UniqueDialog({.layout = "ui/shelf.csb"}) {}
    // The callback writes to told, which is constructed after amount, so it may run only once the
    // whole shelf has been built.
    AmountChooser amount{
        ui, {"m_pBtnReduce", "m_pBtnAdd", "m_pSlider", "m_pInput"}, [this](int64_t n) { told.push_back(n); }};
    // Five to a row: 12 things need 3 rows, the last with two in it.
    DetailGrid<ThingCell, int> things{ui, "m_pPanelList", 5};
    std::vector<int64_t> told;
};

class GrowthParts : public ScreenTest {
protected:
    GrowthParts()
    {
        // Both layouts must be there before the dialog is shown, and their widget names must be
        // the ones that ThingCell and Shelf ask for. Five cells of 120 take 600 of the panel's
        // 700.
        memoryFiles()["ui/thing.csb"] = "panel - 0 0 120 120\n  text m_pTextNum 0 0 120 30\n";
        memoryFiles()["ui/shelf.csb"] = "panel - 0 0 768 1366\n"
                                        "  button m_pBtnReduce 0 1200 64 64\n"
                                        "  button m_pBtnAdd 600 1200 64 64\n"
                                        "  slider m_pSlider 100 1200 400 40\n"
                                        "  field m_pInput 100 1100 400 60\n"
                                        "  panel m_pPanelList 0 0 700 600\n";
        shelf = showUniqueDialog<Shelf>();
    }
    // Both ends are included: fill(8, 12) gives five things. A last that lies more than one below
    // first would turn into a huge size.
    void fill(int first, int last)
    {
        std::vector<int> ids(size_t(last - first + 1));
        std::iota(ids.begin(), ids.end(), first);
        shelf->things.fill(ids, [](int id) { return id; });
    }
    Shelf* shelf;
};

} // namespace

TEST_F(GrowthParts, EveryWayToAnAmountAgrees)
{
    AmountChooser& amount = shelf->amount;
    Slider& slider = *shelf->ui.find(Name<Slider>("m_pSlider"));
    TextField& field = *shelf->ui.find(Name<TextField>("m_pInput"));
    // Calls the button's touch function directly with both halves of a tap, so no position on the
    // screen is involved.
    const auto tap = [&](const char* name) {
        Widget& button = *shelf->ui.find(Name<Widget>(name));
        button.getTouchFunction()(button, TouchKind::Began);
        button.getTouchFunction()(button, TouchKind::Ended);
    };
    const auto type = [&](const char* text) {
        field.openKeyboard();
        EXPECT_EQ(field.getText(), ""); // a 5 after 3 would be 35
        View::singleton().getTextInput()->insert(text);
        field.closeKeyboard();
    };
    // Each step goes on from the amount the one before it left, so the rows can't change places.
    // With 10 to 1000 by tens, 57 goes down to 50, 5 goes up to the least, and a number too long
    // for int64_t ends at 1000. With 0 to 45 by tens, 500 becomes 45, and minus then leads to 40,
    // not 35.
    const struct {
        const char* name;
        std::function<void()> act;
        int64_t amount;
    } steps[] = {
        {"nothing yet", [&] { amount.setRange(10, 1000, 10); }, 10},
        {"plus", [&] { tap("m_pBtnAdd"); }, 20},
        {"typed too much", [&] { type("99999999999999999999"); }, 1000},
        {"minus", [&] { tap("m_pBtnReduce"); }, 990},
        {"typed between two steps", [&] { type("57"); }, 50},
        {"typed nothing", [&] { type(""); }, 50},
        {"typed too little", [&] { type("5"); }, 10},
        {"typed in Arabic", [&] { type("٣٤٠"); }, 340},
        {"typed in Persian", [&] { type("۱۰"); }, 10},
        {"minus at the least", [&] { tap("m_pBtnReduce"); }, 10},
        {"set", [&] { amount.set(500); }, 500},
        {"less room", [&] { amount.setRange(0, 45, 10); }, 45},
        {"back from a short step", [&] { tap("m_pBtnReduce"); }, 40},
        {"no room", [&] { amount.setRange(0, 0); }, 0},
        {"plus where single ones are too few",
         [&] { amount.setRange(0, 5000), amount.setButtonStep(1000), tap("m_pBtnAdd"); }, 1000},
        {"more than a slider has stops",
         [&] { amount.setRange(0, 5'000'000'000), amount.set(2'500'000'000); }, 2'500'000'000},
    };
    for (const auto& step : steps) {
        step.act();
        EXPECT_EQ(amount.amount(), step.amount) << step.name;
        EXPECT_EQ(field.getText(), getFormatCount(step.amount)) << step.name;
    }
    // 2,500,000,000 is half of the range, so the slider must stand at exactly half of its maximum,
    // however many stops it has.
    EXPECT_EQ(slider.getValue() * 2, slider.getMaximum());
    EXPECT_EQ(shelf->told.back(), 2'500'000'000);
    // An empty input leaves 50 and a minus at the least leaves 10; a report of either would put
    // two equal numbers side by side.
    EXPECT_EQ(std::ranges::adjacent_find(shelf->told), shelf->told.end()); // told of changes only
}

TEST_F(GrowthParts, DetailsOpenUnderTheRowAndCloseWithWhatIsUsedUp)
{
    auto& things = shelf->things;
    std::vector<int> chosen;
    things.showDetail([](int id) {
        auto detail = make<Widget>();
        detail->setContentSize({700, 200});
        detail->setTag(id);
        return detail;
    });
    // A null pointer means that nothing is chosen any more; it is noted as 0, which is no thing's
    // number here.
    listen(things.chosen, [&](const int* id) { chosen.push_back(id ? *id : 0); });
    fill(1, 12);
    EXPECT_EQ(things.view()->getRows(), 3u);
    Probe probe(shelf);
    // Asked for anew at each use, since every fill or click may change which cells there are.
    const auto cells = [&] { return probe.cells<ThingCell>("m_pPanelList"); };
    ASSERT_GE(cells().size(), 10u);
    cells()[6]->click();
    // Cell 6 holds the 7, in the second row at column 1 (6 % 5). Its detail takes a row of its own
    // below that, index 2, so 3 rows become 4.
    EXPECT_EQ(things.view()->getRows(), 4u);
    EXPECT_EQ(things.column(), 1);
    EXPECT_EQ(things.view()->getCell(2)->getContentSize().h, 200);
    fill(8, 12); // 7 is used up, and those before it
    EXPECT_EQ(things.view()->getRows(), 1u);
    // The fill keeps 11, so nothing is told of it; then index 3 of 8 to 11 is 11 itself, and a
    // click on what is chosen closes it.
    things.choose(11);
    fill(8, 11);
    cells()[3]->click(); // closes
    things.choose(10);
    things.fill({}, [](int id) { return id; });
    EXPECT_EQ(chosen, (std::vector{7, 0, 11, 0, 10, 0}));
    EXPECT_EQ(things.view()->getRows(), 0u);
}

TEST_F(GrowthParts, WhereDetailsStandElsewhereTheNextOneIsChosen)
{
    auto& things = shelf->things;
    fill(1, 12);
    things.choose(7);
    fill(8, 12);
    // No detail is asked for in this test, so the choice moves on instead of ending: from 7 to the
    // 8 after it, and from 12, which has none after it, back to 11.
    EXPECT_EQ(*things.chosenItem(), 8);
    things.choose(12);
    fill(8, 11);
    EXPECT_EQ(*things.chosenItem(), 11);
    int told = 0;
    // Reads the pointer unchecked, so the choice must not end here. Two taps on 8 are both told,
    // which makes 16.
    listen(things.chosen, [&](const int* id) { told += *id; });
    for (int taps = 0; taps < 2; ++taps) // the second may mean something else
        Probe(shelf).cells<ThingCell>("m_pPanelList")[0]->click();
    EXPECT_EQ(told, 16);
}

TEST_F(GrowthParts, AGridKeepsItsPlace)
{
    shelf->things.fill({}, [](int id) { return id; });
    fill(1, 200);
    shelf->things.view()->setOffset({0, -1000});
    // Read back instead of taken as -1000, so the comparison holds for whatever offset the view
    // settled on.
    const float fromEnd = shelf->things.view()->getOffset().y;
    fill(1, 200);
    EXPECT_EQ(shelf->things.view()->getOffset().y, fromEnd);
    fill(1, 3);
    EXPECT_EQ(Probe(shelf).cells<ThingCell>("m_pPanelList").front()->id, 1);
}

TEST_F(GrowthParts, WhatHasOpenDetailsStaysUnderTheFinger)
{
    auto& things = shelf->things;
    things.showDetail([](int) {
        auto detail = make<Widget>();
        detail->setContentSize({700, 200});
        return detail;
    });
    fill(1, 100);
    things.choose(52);
    ASSERT_TRUE(things.cellOf(52));
    // A cell that has gone gives a zero place, so the comparison fails instead of reading through
    // null.
    const auto place = [&] { return things.cellOf(52) ? things.cellOf(52)->toWorldSpace({}) : Vec2{}; };
    const Vec2 before = place();
    std::vector<int> ids(100);
    // Filled from the back, ids runs from 100 down to 1, so ids[48] is 52 and the swap puts it
    // first.
    std::iota(ids.rbegin(), ids.rend(), 1);
    std::swap(ids[0], ids[48]); // he wears it now, so it comes first
    things.fill(ids, [](int id) { return id; });
    EXPECT_EQ(place(), before);
    fill(2, 120); // the first one is used up, and others have come
    EXPECT_EQ(place(), before);
    // No thing is numbered 0, so this ends the choice. The order on screen must still hold at the
    // next fill.
    things.choose(0);
    const auto first = [&] {
        things.fill(ids, [](int id) { return id; });
        things.view()->setOffset(things.view()->getMinOffset());
        return Probe(shelf).cells<ThingCell>("m_pPanelList").front()->id;
    };
    EXPECT_NE(first(), 52) << "he may be about to tap another one";
    // Emptying the grid drops the order it held, so the next fill shows ids as given, with 52 in
    // front.
    things.fill({}, {});
    EXPECT_EQ(first(), 52) << "in order again";
}

TEST_F(GrowthParts, WhatIsUsedUpLeavesAGapWhileHeLooksAtAnother)
{
    auto& things = shelf->things;
    things.showDetail([](int) { return make<Widget>(); });
    fill(1, 12);
    things.choose(6); // the first in its row: nothing could scroll up in its place
    fill(2, 12);
    // Without a gap, 6 would be the fifth of 2 to 12 and slip to column 4 of the row above.
    EXPECT_EQ(things.column(), 0);
    EXPECT_FALSE(things.cellOf(1));
    things.choose(0);
    EXPECT_EQ(Probe(shelf).cells<ThingCell>("m_pPanelList").front()->id, 2);
    things.choose(12);
    fill(1, 11); // what he opened has brought the first one back
    EXPECT_EQ(Probe(shelf).cells<ThingCell>("m_pPanelList").front()->id, 1);
}
