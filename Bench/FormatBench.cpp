// Placeholders of the game's texts against a plain formatting library with the same text.
#include "Base/Format.h"
#include "Bench/Compare.h"

#include <fmt/format.h>

// Formats a long sentence with five values and a short label with one, each a thousand times per
// run so that the clock has something to measure. compare() sets the game's formatter against fmt
// with the same values.
static constexpr int kTimes = 1000;

static void formatText(benchmark::State& state)
{
    // Our placeholders count from 1 and those of fmt from 0; otherwise the two texts must stay
    // equal.
    const std::string ours = "{1} of {2} sends you {3} wood and {4} food, level {5}.";
    const std::string theirs = "{0} of {1} sends you {2} wood and {3} food, level {4}.";
    const std::string player = "Merrit", league = "The Crooked Spoon";
    compare(
        state,
        [&] {
            for (int i = 0; i < kTimes; ++i)
                benchmark::DoNotOptimize(SSString::format(ours, player, league, 120000 + i, int64_t(7), 12u));
        },
        [&] {
            for (int i = 0; i < kTimes; ++i)
                benchmark::DoNotOptimize(
                    fmt::format(fmt::runtime(theirs), player, league, 120000 + i, int64_t(7), 12u));
        });
}
BENCHMARK(formatText)->UseManualTime();

static void formatNumber(benchmark::State& state)
{
    const std::string ours = "Lv.{1}", theirs = "Lv.{0}";
    compare(
        state,
        [&] {
            for (int i = 0; i < kTimes; ++i)
                benchmark::DoNotOptimize(SSString::format(ours, i));
        },
        [&] {
            for (int i = 0; i < kTimes; ++i)
                benchmark::DoNotOptimize(fmt::format(fmt::runtime(theirs), i));
        });
}
BENCHMARK(formatNumber)->UseManualTime();
