#pragma once
#include <cstdint>
#include <functional>

// Orders what costs gold, when he has said yes or wants no question any more. It counts as spent at once, though the server
// takes it later; ordered again before the server has spoken, it is paid once.
void spendGold(int64_t cost, const std::function<void()>& order, bool isBound = false);
