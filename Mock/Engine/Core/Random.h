#pragma once
#include <random>

inline std::mt19937& randomEngine()
{
    static std::mt19937 engine(std::random_device{}());
    return engine;
}
inline int randomInt(int least, int greatest)
{
    return std::uniform_int_distribution(least, greatest)(randomEngine());
}
