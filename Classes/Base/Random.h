#pragma once
#include "Engine/Core/Random.h"

#include <algorithm>

inline int randomBetweenInt(int a, int b) // without the greater of the two, unless they are equal
{
    return a == b ? a : randomInt(std::min(a, b), std::max(a, b) - 1);
}

inline void shuffle(int* values, int count)
{
    std::shuffle(values, values + count, randomEngine());
}
