#include "UI/Foundation/Lists/TallList.h"

#include "Tests/UI/Probe.h"

namespace {
// Rows are numbers; the number is the row's height, too.
class NumberCell final : public IBaseUIComponent {
public:
    void show(int number)
    {
        value = number;
        setContentSize({100, float(number)});
    }
    int value = 0;
};

struct NumberScreen final : UniqueDialog<NumberScreen> {
    NumberScreen() : UniqueDialog({.layout = "ui/numbers.csb"}) {}
    std::deque<int> numbers;
    size_t asked = 0, shown = 0;
    TallList<NumberCell> fromTop{ui, "m_pListLayer1", TallList<NumberCell>::Start::Top, rows()};
    TallList<NumberCell> fromEnd{ui, "m_pPanelChat", TallList<NumberCell>::Start::End, rows()};

    TallList<NumberCell>::Rows rows()
    {
        return {
            .count = [this] { return numbers.size(); },
            .layout = [this](size_t row) { return numbers[row] % 2 ? "ui/odd.csb" : "ui/even.csb"; },
            .show = [this](NumberCell& cell, size_t row) { cell.show(numbers[row]), ++shown; },
            .more = [this] { ++asked; }};
    }
};

class TallListTest : public ScreenTest {
protected:
    TallListTest()
    {
        memoryFiles()["ui/odd.csb"] = memoryFiles()["ui/even.csb"] = "panel - 0 0 100 50\n";
        memoryFiles()["ui/numbers.csb"] =
            "panel - 0 0 768 1366\n  panel m_pListLayer1 0 0 300 500\n  panel m_pPanelChat 300 0 300 500\n";
        screen = showUniqueDialog<NumberScreen>();
    }
    void fill(int count)
    {
        for (int i = 0; i < count; ++i)
            screen->numbers.push_back(40 + i % 7);
    }
    static std::vector<size_t> inView(TallList<NumberCell>& list)
    {
        std::vector<size_t> rows;
        list.forEachCell([&](NumberCell&, size_t row) { rows.push_back(row); });
        return rows;
    }
    // Where a row is seen, from the view's lower edge.
    static float placeOf(TallList<NumberCell>& list, size_t wanted)
    {
        float place = NAN;
        list.forEachCell([&](NumberCell& cell, size_t row) {
            if (row == wanted) place = cell.toWorldSpace({}).y;
        });
        return place;
    }
    NumberScreen* screen = nullptr;
};
} // namespace

TEST_F(TallListTest, ShowsAFewOfManyRows)
{
    fill(10'000);
    screen->fromTop.reload();
    screen->fromEnd.reload();
    run(0.1);
    EXPECT_EQ(inView(screen->fromTop).front(), 0u);
    EXPECT_EQ(inView(screen->fromEnd).back(), 9999u);
    EXPECT_LT(inView(screen->fromTop).size() + inView(screen->fromEnd).size(), 30u);
    EXPECT_LT(screen->shown, 200u);
}

TEST_F(TallListTest, FoldsWhatGoes)
{
    fill(20);
    auto& list = screen->fromTop;
    list.reload();
    run(0.1);
    const float before = placeOf(list, 3), height = float(screen->numbers[2]);
    list.fold(
        [](size_t row) { return row == 2; },
        [&] {
            screen->numbers.erase(screen->numbers.begin() + 2);
            list.refresh();
        });
    run(0.15);
    EXPECT_GT(placeOf(list, 3), before);
    EXPECT_LT(placeOf(list, 3), before + height);
    run(0.3);
    EXPECT_EQ(screen->numbers.size(), 19u);
    EXPECT_EQ(placeOf(list, 2), before + height);
}

TEST_F(TallListTest, TakesInMoreTowardsItsOtherEnd)
{
    fill(100);
    screen->fromEnd.reload();
    for (int i = 0; i < 20; ++i) {
        screen->fromEnd.view()->setOffset(screen->fromEnd.view()->getMinOffset());
        run(0.1);
    }
    EXPECT_EQ(inView(screen->fromEnd).front(), 0u);
    EXPECT_EQ(screen->asked, 1u); // nothing is left, and it asks once
    run(9);                       // the answer was lost
    screen->fromEnd.view()->setOffset(screen->fromEnd.view()->getMinOffset() + Vec2{0, 5});
    run(0.1);
    EXPECT_EQ(screen->asked, 2u);
}

TEST_F(TallListTest, OlderRowsAreSeenAtOnceWhereThereIsRoom)
{
    auto& list = screen->fromEnd;
    fill(1);
    list.reload();
    run(0.1);
    screen->numbers.insert(screen->numbers.begin(), 5, 40);
    list.grew(5);
    run(0.1);
    EXPECT_EQ(inView(list), (std::vector<size_t>{0, 1, 2, 3, 4, 5}));
    EXPECT_GE(placeOf(list, 5), list.view()->toWorldSpace({}).y);
    EXPECT_LE(placeOf(list, 0) + 40, list.view()->toWorldSpace({0, 500}).y);
}

TEST_F(TallListTest, NewRowsLeaveTheReaderWhereHeIs)
{
    fill(100);
    auto& list = screen->fromEnd;
    list.reload();
    run(0.1);
    list.view()->setOffset(list.view()->getOffset() - Vec2{0, 400});
    run(0.1);
    const size_t row = inView(list)[3];
    const float before = placeOf(list, row);
    screen->numbers.push_back(50), screen->numbers.pop_front();
    list.moved(1, 1);
    run(0.5);
    EXPECT_FLOAT_EQ(placeOf(list, row - 1), before);

    list.jumpToEnd(); // who reads the newest goes on with them
    screen->numbers.push_back(50);
    list.moved(1, 0);
    run(0.5);
    EXPECT_EQ(inView(list).back(), 100u);
    EXPECT_TRUE(list.isAtEnd());
}

TEST_F(TallListTest, OtherRowsLeaveTheReaderWhereHeIs)
{
    fill(100);
    auto& list = screen->fromTop;
    list.refresh(); // for the first time
    run(0.1);
    EXPECT_EQ(inView(list).front(), 0u);
    list.showRow(50);
    run(0.1);
    const float before = placeOf(list, 52);
    screen->numbers.pop_back();
    screen->numbers[52] = 31; // it holds what it shows
    list.refresh();
    run(0.1);
    EXPECT_EQ(inView(list).front(), 50u);
    EXPECT_FLOAT_EQ(placeOf(list, 52), before + float(40 + 52 % 7 - 31));
    list.forEachCell([&](NumberCell& cell, size_t row) { EXPECT_EQ(cell.value, screen->numbers[row]); });

    screen->numbers.resize(20); // as far as the end allows
    list.refresh();
    run(0.1);
    EXPECT_EQ(inView(list).back(), 19u);
    EXPECT_FLOAT_EQ(placeOf(list, 19), list.view()->toWorldSpace({}).y);
}

TEST_F(TallListTest, ARowBelowTheViewComesIntoIt)
{
    fill(100);
    auto& list = screen->fromTop;
    list.reload();
    run(0.1);
    const float bottom = list.view()->toWorldSpace({}).y;
    list.bringIntoView(3); // it is there
    run(0.1);
    EXPECT_EQ(inView(list).front(), 0u);
    list.bringIntoView(15);
    run(0.1);
    EXPECT_FLOAT_EQ(placeOf(list, 15), bottom);
}

TEST_F(TallListTest, ARowMayGrow)
{
    fill(5);
    auto& list = screen->fromTop;
    list.reload();
    run(0.1);
    const float before = placeOf(list, 2);
    screen->numbers[1] += 30;
    list.changed(1);
    run(0.1);
    EXPECT_FLOAT_EQ(placeOf(list, 2), before - 30);
}

TEST_F(TallListTest, RowsThatCameAndWentUnseenAreReadAnew)
{
    fill(50);
    screen->fromEnd.reload();
    screen->numbers.assign(3, 40); // another login's
    screen->fromEnd.moved(1, 0);
    run(0.1);
    EXPECT_EQ(inView(screen->fromEnd), (std::vector<size_t>{0, 1, 2}));
}

TEST_F(TallListTest, FollowsRowsThatComeInAHurry)
{
    fill(50);
    auto& list = screen->fromEnd;
    list.reload();
    run(0.1);
    for (int i = 0; i < 3; ++i) {
        screen->numbers.push_back(90);
        list.moved(1, 0);
        run(0.05); // it still scrolls to the one before
    }
    run(0.5);
    EXPECT_EQ(inView(list).back(), 52u);
    EXPECT_TRUE(list.isAtEnd());
}
