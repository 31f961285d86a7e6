#pragma once
#include <algorithm>
#include <cstdint>

// An amount, price or time from outside, where it enters. What no game can mean is cut off far beyond all that it can, so
// that sums, differences and milliseconds of such numbers never leave 64 bits. Not for ids.
constexpr int64_t kMostPlausible = 1'000'000'000'000'000;
constexpr int64_t plausible(int64_t value)
{
    return std::clamp(value, -kMostPlausible, kMostPlausible);
}
