// What a frame of a scrolling list costs. "ratio" compares it with a panel that holds nothing but the rows in view and
// is moved as far: it should not grow with the rows that nobody sees.
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/ListView.h"
#include "Engine/Widgets/TableView.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

// A view of 1000 holds ten rows of 100. Between two rows, parts of eleven are in view.
constexpr int kRows = 1000, kSeen = 11;
constexpr Size kRow{600, 100}, kView{600, 1000};

// Makes a row with three buttons at 100, 300 and 500 across its width of 600. All the benchmarks
// here use it, so they draw the same rows.
Ref<Widget> makeRow(int number)
{
    auto row = make<Layout>();
    row->setContentSize(kRow);
    for (int i = 0; i < 3; ++i) {
        auto button = make<Button>();
        button->setContentSize({150, 60});
        button->setPosition({100.f + 200.f * float(i), 50});
        button->setText("Row " + std::to_string(number));
        row->addChild(button);
    }
    return row;
}

// Puts the view into a running scene, at half of 768 by 1366, and ends the singletons when the
// benchmark is over.
struct World {
    explicit World(Ref<Widget> view)
    {
        auto scene = make<Scene>();
        view->setPosition({384, 683});
        scene->addChild(std::move(view));
        Director::singleton().runScene(scene);
        // One frame goes ahead of the measuring, so that what only the first frame has to do is
        // not in the figures.
        Director::singleton().frame(0.01f);
    }
    ~World() { Singles::endAll(); }
};

template <class Step>
double measure(benchmark::State& state, Step step)
{
    int frames = 0;
    const auto begin = std::chrono::steady_clock::now();
    for (auto _ : state) {
        // One unit is scrolled per frame. A thousand rows of 100 in a view of 1000 can scroll
        // 99,000 units, so starting again at 80,000 keeps the position within the list.
        step(float(++frames % 80'000)); // units scrolled
        Director::singleton().frame(0.01f);
    }
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() / frames;
}

// Set by rowsInViewOnly, the divisor of every ratio below. That benchmark has to be registered
// before the others, as they run in this order.
double s_seenRowsSec = 0;

void rowsInViewOnly(benchmark::State& state)
{
    auto panel = make<Layout>();
    panel->setContentSize(kView);
    panel->setClipping(true);
    auto moving = make<Layout>();
    // Eleven rows make 1100, which still fills the view of 1000 when they are shifted by up to 99.
    for (int i = 0; i < kSeen; ++i) {
        moving->addChild(makeRow(i));
        moving->getWidgets().back()->setPosition({300, 50 + 100.f * float(i)});
    }
    panel->addChild(moving);
    World world(panel);
    // The shift starts again after each row: 250 units scrolled move the panel by -50. So it looks
    // like endless scrolling, with eleven rows only.
    s_seenRowsSec = measure(state, [&](float at) { moving->setPosition({0, -float(int(at) % 100)}); });
}
BENCHMARK(rowsInViewOnly);

Ref<ListView> makeList()
{
    auto list = make<ListView>();
    list->setContentSize(kView);
    for (int i = 0; i < kRows; ++i)
        list->addItem(makeRow(i));
    return list;
}

void listOfThousandRows(benchmark::State& state)
{
    auto list = makeList();
    World world(list);
    // Scrolling starts from the lowest offset and goes up from there, one unit a frame.
    const float top = list->getMinOffset().y;
    state.counters["ratio"] = measure(
                                  state,
                                  [&](float at) {
                                      list->setOffset({0, top + at});
                                  }) /
        s_seenRowsSec;
}
BENCHMARK(listOfThousandRows);

// Scrolls by touch instead of by setting the offset, so the cost of handling the finger is in the
// ratio as well.
void listOfThousandRowsUnderAFinger(benchmark::State& state)
{
    auto list = makeList();
    World world(list);
    auto& view = View::singleton();
    // The finger goes down at 200, and the first move already takes it past 250, at least 50 away.
    view.touchBegan(0, view.toFrame({384, 200}));
    state.counters["ratio"] = measure(
                                  state,
                                  [&](float at) {
                                      // The finger travels from 250 to 1049 and then jumps back,
                                      // since 800 % 800 is 0. The touch goes on through all
                                      // passes.
                                      view.touchMoved(0, view.toFrame({384, 250 + float(int(at) % 800)}));
                                  }) /
        s_seenRowsSec;
    // The touch is ended before the world goes and takes the singletons with it.
    view.touchEnded(0, {});
}
BENCHMARK(listOfThousandRowsUnderAFinger);

// The table asks for cells by number and may hand back an old one. Then only the texts of its
// buttons change, and no row is built. The cast throws for any child that is not a button, so
// makeRow must add nothing else.
void tableOfThousandCells(benchmark::State& state)
{
    auto table = make<TableView>(kView);
    table->setCellSize(kRow);
    table->setSource({
        .count = [] { return size_t(kRows); },
        .cell = [](size_t row, Node* old) -> Ref<Node> {
            if (!old) return makeRow(int(row));
            for (const auto& child : old->getChildren())
                dynamic_cast<Button&>(*child).setText("Row " + std::to_string(row));
            return old;
        },
    });
    // Comes after the cell size and the source, which it needs to build the first cells.
    table->reload();
    World world(table);
    const float top = table->getMinOffset().y;
    state.counters["ratio"] = measure(
                                  state,
                                  [&](float at) {
                                      table->setOffset({0, top + at});
                                  }) /
        s_seenRowsSec;
}
BENCHMARK(tableOfThousandCells);

} // namespace
