#pragma once
#include <initializer_list>

// What the player's effects make of an amount: as exact as the server's own numbers.
double enlarged(double usual, std::initializer_list<int> effects);
