#pragma once
#include <benchmark/benchmark.h>

#include <chrono>

// Runs our way and the yardstick in turns, so that both see the same machine. "ratio" is our shortest time over its
// shortest one: whatever else the machine does only makes a run longer.
template <class Ours, class Yardstick>
void compare(benchmark::State& state, Ours ours, Yardstick yardstick)
{
    const auto secondsOf = [](auto run) {
        const auto start = std::chrono::steady_clock::now();
        run();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    double oursSec = 1e9, yardstickSec = 1e9;
    for (auto _ : state) {
        const double seconds = secondsOf(ours);
        state.SetIterationTime(seconds);
        oursSec = std::min(oursSec, seconds);
        yardstickSec = std::min(yardstickSec, secondsOf(yardstick));
    }
    state.counters["ratio"] = oursSec / yardstickSec;
}
