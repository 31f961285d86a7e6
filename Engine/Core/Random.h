#pragma once
#include <random>

// The one generator of the game. Bounds are included.
std::mt19937& randomEngine();
int randomInt(int least, int greatest);
float randomFloat(float least, float greatest);
