#pragma once
#include <algorithm>
#include <cstdint>

// An amount from outside that the player sees, or a time that a clock counts in milliseconds: what no game can mean is cut
// off far beyond all that it can. Sums need no such care, they wrap. Not for ids.
constexpr int64_t kMostPlausible = 1'000'000'000'000'000;
constexpr int64_t plausible(int64_t value)
{
    return std::clamp(value, -kMostPlausible, kMostPlausible);
}
