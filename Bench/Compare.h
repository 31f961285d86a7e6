#pragma once
#include <benchmark/benchmark.h>

#include <chrono>

// Runs our way and the yardstick in turns, so that both see the same machine; "ratio" is our time over its time.
template <class Ours, class Yardstick>
void compare(benchmark::State& state, Ours ours, Yardstick yardstick)
{
    using Clock = std::chrono::steady_clock;
    std::chrono::duration<double> oursSec{}, yardstickSec{};
    for (auto _ : state) {
        const auto start = Clock::now();
        ours();
        const auto middle = Clock::now();
        yardstick();
        yardstickSec += Clock::now() - middle;
        oursSec += middle - start;
        state.SetIterationTime(std::chrono::duration<double>(middle - start).count());
    }
    state.counters["ratio"] = oursSec / yardstickSec;
}
