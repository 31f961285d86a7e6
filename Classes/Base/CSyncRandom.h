#pragma once
#include <cstdint>

// Random numbers that follow from a seed alone, so that client and server come to the same outcome.
class CSyncRandom {
public:
    static int getRand(uint64_t seed); // 0 to 32,767
    static int getRandLessThan(uint64_t seed, int limit) { return limit ? getRand(seed) % limit : 0; }
    static int getRandFromTo(uint64_t seed, int a, int b); // both included
};
