// Tables of 20,000 rows: loading them against a common XML parser alone, finding rows against a standard map.
#include "Bench/Compare.h"
#include "Config/Records.h"
#include "Config/Table.h"
#include "Config/XmlFile.h"
#include "Engine/Core/Files.h"

#include <malloc.h>
#include <tinyxml2.h>

#include <map>
#include <unordered_map>

namespace {

// Builds one XML text in memory and loads it in two ways: as a table of its own kind and by name
// into a std::map. Each load is set against tinyxml2 parsing the same text, and lookups in the
// table are set against an unordered_map filled from it. file() must have run before anything
// loads, because it puts the text where the loaders look for it.
constexpr int kRows = 20000;

struct BenchXml : table::Table<BenchXml> {
    static constexpr auto file = "xml/bench.xml";
    ROW(Cell, (int) Id, (string) Name, (string) Icon, (int) Type, (int) Level, (float) Rate, (int) Power,
        (Items<int>) Effects, (Items<ItemCount>) Reward, (int) Sort, (string) Text);
};
using Cell = BenchXml::Cell;

struct BenchConfig : BaseConfig<BenchConfig> { // the same file read by name into a map
    std::map<int, Cell> rows;
    void loadData()
    {
        const table::XmlFile xml(BenchXml::file);
        table::readRows(table::children(xml.root()), rows);
    }
};

const std::string& file()
{
    // Built on the first call only. Ids are multiples of 7, so row 3 has Id 21 and the keys have
    // gaps.
    static const std::string text = [] {
        std::string rows = "<root>\n";
        for (int i = 0; i < kRows; ++i) {
            const std::string n = std::to_string(i * 7);
            rows += "  <cell Id=\"" + n + "\" Name=\"bench_name_" + n + "\" Icon=\"icons/picture_" + n +
                ".png\" Type=\"3\" Level=\"12\" Rate=\"1.25\" Power=\"12000\" Effects=\"101;102;103\" "
                "Reward=\"10001,5;10002,7\" Sort=\"" +
                n + "\" Text=\"bench_text_" + n + "\"/>\n";
        }
        // The text is stored under the table's path and also copied into the static, which the
        // yardstick parses.
        return memoryFiles()[BenchXml::file] = rows + "</root>\n";
    }();
    return text;
}

template <class Make>
double bytesPerRow(Make make) // of what `make` returns
{
    const auto heap = [] {
        const auto info = mallinfo2();
        // Large blocks are mapped outside the heap proper and counted in hblkhd, so both numbers
        // are needed to see a big table.
        return double(info.uordblks + info.hblkhd);
    };
    const double before = heap();
    // Must stay alive until the second reading of the heap, or its memory would already be
    // returned and the difference lost.
    const auto kept = make();
    benchmark::DoNotOptimize(kept);
    return (heap() - before) / kRows;
}

template <class Table>
std::unique_ptr<Table> load()
{
    auto table = std::make_unique<Table>();
    table->loadData();
    return table;
}

template <class Table>
void loadTable(benchmark::State& state)
{
    const std::string& text = file();
    compare(
        state, [] { load<Table>(); },
        [&] {
            tinyxml2::XMLDocument document;
            benchmark::DoNotOptimize(document.Parse(text.c_str(), text.size()));
        });
    state.counters["bytes/row"] = bytesPerRow(load<Table>);
}

void findInTable(benchmark::State& state)
{
    // Called for its side effect: the text has to be registered before the table is first used.
    file();
    const auto& table = BenchXml::singleton();
    const auto makeMap = [&] {
        auto rows = std::make_unique<std::unordered_map<int, Cell>>();
        // Whole cells are copied, so the map's bytes per row include its own strings and lists.
        for (const auto* cell : table.getDataArr())
            rows->emplace(cell->Id, *cell);
        return rows;
    };
    const auto map = makeMap();
    const auto findAll = [](auto find) { // in an order that no cache likes
        // 7919 shares no factor with 20,000, so the walk 0, 7919, 15838, 3757 and on meets each
        // row exactly once. Every key asked for exists, which lets both finders dereference
        // without a test.
        for (int i = 0, row = 0; i < kRows; ++i, row = (row + 7919) % kRows)
            benchmark::DoNotOptimize(find(row * 7)->Power);
    };
    compare(
        state, [&] { findAll([&](int key) { return table.getCellByKey(key); }); },
        [&] { findAll([&](int key) { return &map->find(key)->second; }); });
    state.counters["map bytes/row"] = bytesPerRow(makeMap);
}

} // namespace

BENCHMARK(loadTable<BenchXml>)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(loadTable<BenchConfig>)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(findInTable)->Unit(benchmark::kMicrosecond)->UseManualTime();
