#pragma once
#include <cstdint>

// For whoever sends troops away. Until the server has told who has left, the same heroes seem to be at home.
void awaitDeparture(bool isSent, int64_t target = 0);
bool isDepartureAwaited();
constexpr int64_t scoutsTo(int64_t target) // an army may follow them at once, other scouts not
{
    return -target;
}
bool isSettingOff(int64_t target); // for that place, and who taps there again is told so
