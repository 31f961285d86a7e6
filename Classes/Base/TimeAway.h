#pragma once
#include <cstdint>

// How long an answer is waited for. The time that the player is away doesn't count: its answer may have come meanwhile,
// or comes as soon as he is back.
constexpr int64_t kPatienceMs = 8000;
void wasAway(int64_t ms);
int64_t getAwakeMs(); // a clock that stands still meanwhile
