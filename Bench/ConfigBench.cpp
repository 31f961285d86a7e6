// Loading and looking up in a table of 20,000 rows, against the bare parser and a standard map in the same run.
#include "Config/Records.h"
#include "Config/Table.h"
#include "Config/XmlFile.h"
#include "Engine/Files.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <unordered_map>

namespace {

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
    static const std::string text = [] {
        std::string rows = "<root>\n";
        for (int i = 0; i < kRows; ++i) {
            const std::string n = std::to_string(i * 7);
            rows += "  <cell Id=\"" + n + "\" Name=\"bench_name_" + n + "\" Icon=\"icons/picture_" + n +
                ".png\" Type=\"3\" Level=\"12\" Rate=\"1.25\" Power=\"12000\" Effects=\"101;102;103\" "
                "Reward=\"10001,5;10002,7\" Sort=\"" +
                n + "\" Text=\"bench_text_" + n + "\"/>\n";
        }
        return assetFiles()[BenchXml::file] = rows + "</root>\n";
    }();
    return text;
}

size_t heapBytes()
{
    const auto info = mallinfo2();
    return info.uordblks + info.hblkhd;
}

template <class Make>
void countBytes(benchmark::State& state, Make make) // of what `make` returns
{
    const size_t before = heapBytes();
    const auto kept = make();
    state.counters["bytes/row"] = double(heapBytes() - before) / kRows;
    benchmark::DoNotOptimize(kept);
}

void Parser(benchmark::State& state)
{
    for (auto _ : state) {
        tinyxml2::XMLDocument document;
        benchmark::DoNotOptimize(document.Parse(file().c_str(), file().size()));
    }
}

void LoadTable(benchmark::State& state)
{
    file();
    for (auto _ : state) {
        BenchXml table;
        benchmark::DoNotOptimize(table.loadData());
    }
    countBytes(state, [] {
        auto table = std::make_unique<BenchXml>();
        table->loadData();
        return table;
    });
}

void LoadByName(benchmark::State& state)
{
    file();
    for (auto _ : state) {
        BenchConfig table;
        table.loadData();
    }
    countBytes(state, [] {
        auto table = std::make_unique<BenchConfig>();
        table->loadData();
        return table;
    });
}

template <class Find>
void lookUpAll(benchmark::State& state, Find find) // in an order that no cache likes
{
    unsigned i = 0;
    for (auto _ : state) {
        i = (i + 7919) % kRows;
        benchmark::DoNotOptimize(find(int(i) * 7)->Power);
    }
}

void FindInTable(benchmark::State& state)
{
    file();
    const auto& table = BenchXml::singleton();
    lookUpAll(state, [&](int key) { return table.getCellByKey(key); });
}

void FindInUnorderedMap(benchmark::State& state)
{
    file();
    const auto make = [] {
        auto rows = std::make_unique<std::unordered_map<int, Cell>>();
        for (const auto* cell : BenchXml::singleton().getDataArr())
            rows->emplace(cell->Id, *cell);
        return rows;
    };
    const auto rows = make();
    lookUpAll(state, [&](int key) { return &rows->find(key)->second; });
    countBytes(state, make);
}

} // namespace

BENCHMARK(Parser)->Unit(benchmark::kMillisecond);
BENCHMARK(LoadTable)->Unit(benchmark::kMillisecond);
BENCHMARK(LoadByName)->Unit(benchmark::kMillisecond);
BENCHMARK(FindInTable);
BENCHMARK(FindInUnorderedMap);
