#pragma once
#include <cmath>
#include <cstdint>

// A rate of an amount, as servers count it: both in whole numbers, rates in hundredths of a percent. 1.05 times 7,000
// would be 7,349 in a float.
inline int64_t atRate(int64_t amount, double rate)
{
    return amount * std::llround(rate * 10'000) / 10'000;
}
