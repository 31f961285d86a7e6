#pragma once
#include "Base/SSTimer.h"
#include "Logic/PlayerUser.h"

// Something that takes time: a building, a research, a training, a march. Its manager hands it out, all screens show and
// shorten it in the same way.
struct RunningJob {
    int64_t endSec = 0, totalSec = 0; // the end by SSTimer::getTimeCountSEC; 0: none runs
    int64_t secondsLeft() const { return std::max<int64_t>(0, endSec - SSTimer::getTimeCountSEC()); }
    float percent() const
    {
        return totalSec > secondsLeft() ? 100.f * (totalSec - secondsLeft()) / totalSec : 0;
    }
    int64_t goldToFinish() const { return goldFor(secondsLeft()); } // 0: it may be finished for nothing

    static int64_t goldFor(int64_t seconds) // beyond the free time
    {
        const auto& player = *GetMainPlayer();
        const int64_t paid = std::max<int64_t>(0, seconds - player.getBuildingFreeTime());
        return player.getResourceAndTimeCost(std::vector<NumberValue64>{{100, paid}});
    }
};
