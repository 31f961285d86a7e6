#pragma once
#include <cstdint>

int64_t getWarSecondsLeft(); // 0: there is no war
