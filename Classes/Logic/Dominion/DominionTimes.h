#pragma once
#include "Logic/RunningJob.h"
#include "Protocol/Map/MapMsg.h"

// Until when a dominion is safe, and how long its league must still hold it. No message tells: it follows from when it
// was taken and from the table of the wars for the throne.
namespace DominionTimes {
enum Kind { kHolyPlace = 1, kKingsCity = 4, kCannon = 5 };
inline bool isProtected(const SDominionSynInfoBase& d)
{
    return SSTimer::getServerTime() < int64_t(d.protectEndTime);
}
RunningJob toHold(const SDominionSynInfoBase& dominion, int kind); // 0 seconds: nobody has to
} // namespace DominionTimes
