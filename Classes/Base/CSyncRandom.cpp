/*
 * Looks a seed up in a table of 1024 numbers, so seeds that differ by a multiple of 1024 give the
 * same number.
 */
#include "Base/CSyncRandom.h"

#include <algorithm>
#include <array>

// The game server has the same table.
static constexpr auto kTable = [] {
    std::array<int16_t, 1024> table{16290, 11205, 17591, 10237, 24902, 973, 2563, 25389};
    uint32_t state = 25389;
    for (size_t i = 8; i < table.size(); ++i) {
        // Unsigned, so it wraps at 32 bits, and each entry depends on all before it.
        state = state * 1'103'515'245 + 12'345;
        table[i] = int16_t(state >> 16 & 0x7FFF);
    }
    return table;
}();

int CSyncRandom::getRand(uint64_t seed)
{
    return kTable[seed % kTable.size()];
}

int CSyncRandom::getRandFromTo(uint64_t seed, int a, int b)
{
    // In 64 bits, as the whole range of int would overflow. From 5 to 3 with seed 2: count is 3,
    // 17591 % 3 is 2, and the result 5.
    const int64_t count = int64_t(std::max(a, b)) - std::min(a, b) + 1;
    return a == b ? a : int(std::min(a, b) + getRand(seed) % count);
}
