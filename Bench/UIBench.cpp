// What screens cost. "ratio" compares each with the least that shows the same: controls made by hand, a text of one
// look, a list of the rows in view.
#include "Bench/Compare.h"
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Scene/Scene.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/UIManager.h"

namespace {

// The panel of the list is 1100 high and a cell 100, so eleven cells fill it and a twelfth can be
// partly in view.
constexpr int kControls = 100, kLetters = 2000, kCells = 1000, kSeen = 12;

// Sets up a running scene with the dialog layers for one benchmark and takes everything down
// again. Each benchmark declares it first, so that it outlives the widgets made after it.
struct Game {
    Game()
    {
        auto scene = make<Scene>();
        Director::singleton().runScene(scene);
        UIManager::singleton().initialize(scene.get());
        Director::singleton().frame(0);
    }
    ~Game()
    {
        // The order matters: the layer is emptied and the pool drained while the singletons still
        // exist, and only then do they end.
        UIManager::singleton().getMainLayer()->removeAllChildren();
        ReleasePool::drain();
        Singles::endAll();
        // Two benchmarks store different layouts under the name "ui/bench.csb", so none may be
        // left for the next.
        memoryFiles().clear();
    }
};

// A dialog

class BenchDialog final : public UniqueDialog<BenchDialog> {
public:
    BenchDialog() : UniqueDialog({.layout = "ui/bench.csb", .directClose = true}) {}
    void bindController() override
    {
        // The names m_pText_0 to m_pText_99 must match those that openDialog writes into the
        // layout.
        for (int i = 0; i < kControls; ++i)
            ui.plain(numbered("m_pText_%d", i), "Pennywold");
    }
};

void openDialog(benchmark::State& state)
{
    const Game game;
    std::string& file = memoryFiles()["ui/bench.csb"] = "panel - 0 0 768 1366\n";
    // Adds one line for each text, 13 units further along than the last: number 3 becomes "text
    // m_pText_3 20 39 300 30", indented beneath the panel.
    for (int i = 0; i < kControls; ++i)
        file += "  text m_pText_" + std::to_string(i) + " 20 " + std::to_string(i * 13) +
            " 300 30 \"\" size=20\n";
    // Builds the same 100 texts, with the same sizes, places and words as the layout has, but
    // reads no layout and looks up no names.
    const auto byHand = [] {
        auto panel = make<Layout>();
        for (int i = 0; i < kControls; ++i) {
            auto text = make<Text>();
            text->setContentSize({300, 30});
            text->setPosition({20, float(i * 13)});
            text->setText("Pennywold");
            panel->addChild(text);
        }
        UIManager::singleton().getMainLayer()->addChild(panel);
        // Taken out again within the pass, else the layer would gain another 100 texts each time.
        panel->removeFromParent();
        ReleasePool::drain();
    };
    compare(
        state,
        [] {
            showUniqueDialog<BenchDialog>();
            // Closing and draining belong to the measured pass, as removing the panel does on the
            // other side, so each pass starts without the dialog of the last one.
            BenchDialog::_getDialog()->closeUI();
            ReleasePool::drain();
        },
        byHand);
}
BENCHMARK(openDialog);

// A rich text

void layOutRichText(benchmark::State& state)
{
    const Game game;
    std::string markup, plain;
    // The length is counted without markup. A sentence has 22 letters, so 91 rounds give 2002, and
    // the marked text consists of 91 pieces.
    for (int i = 0; int(plain.size()) < kLetters; ++i) {
        const std::string words = "Soup restores vigour. ";
        plain += words;
        // The colour changes with every sentence, so no two neighbouring pieces share a look. The
        // plain text has the same words in one look.
        markup += (i % 2 ? "[color red]" : "[color #503820]") + words;
    }
    const auto oneLook = [&] {
        auto text = make<Text>();
        text->setTextArea({600, 0});
        text->setText(plain);
        // Asking for the size and handing it to the benchmark library keeps the result in use. The
        // marked text does the same.
        benchmark::DoNotOptimize(text->getRenderedSize());
    };
    compare(
        state,
        [&] {
            auto text = make<BBRichText>();
            text->setAdaptToContent(false);
            text->setContentSize({600, 0});
            text->setText(markup);
            benchmark::DoNotOptimize(text->getRenderedSize());
        },
        oneLook);
}
BENCHMARK(layOutRichText);

// A long list

class BenchCell final : public IBaseUIComponent {
public:
    BenchCell() : IBaseUIComponent("ui/bench_cell.csb") {}
    void show(int number) { ui.plain("m_pTextName", std::to_string(number)); }
};

void fillTable(benchmark::State& state)
{
    // Must come before the layouts are stored, and its end clears them.
    const Game game;
    memoryFiles()["ui/bench.csb"] = "panel - 0 0 768 1366\n  panel m_pPanel 0 0 700 1100\n";
    memoryFiles()["ui/bench_cell.csb"] = "panel - 0 0 700 100\n  text m_pTextName 20 20 300 60 \"\"\n";
    Controls ui;
    // The layout has to be read before the list is made, since the list is given the name of a
    // panel in it.
    ui.reader.Read("ui/bench.csb");
    LongList<BenchCell, int> list{ui, "m_pPanel"};
    const std::vector<int> seen(kSeen), all(kCells);
    // Both sides fill the same list with the same kind of cell; only the number of entries
    // differs, 1000 against 12. The ratio thus shows what the 988 further entries cost.
    compare(
        state, [&] { list.fill(all); }, [&] { list.fill(seen); });
}
BENCHMARK(fillTable);

} // namespace
