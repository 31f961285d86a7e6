/*
 * Draws whole and fractional numbers from one shared engine, seeded at its first use.
 */
#include "Engine/Core/Random.h"

#include <algorithm>

std::mt19937& randomEngine()
{
    static std::mt19937 engine(std::random_device{}());
    return engine;
}

int randomInt(int least, int greatest)
{
    // The distribution needs ordered bounds; callers may pass them either way round.
    return std::uniform_int_distribution(std::min(least, greatest), std::max(least, greatest))(
        randomEngine());
}

float randomFloat(float least, float greatest)
{
    return least + (greatest - least) * float(randomEngine()()) / float(std::mt19937::max());
}
