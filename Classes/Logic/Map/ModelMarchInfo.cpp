#include "Logic/Map/ModelMarchInfo.h"

#include <algorithm>
#include <cstdlib>

float ModelMarchInfo::getPastTime() const
{
    if (!speed) return 0;
    return float(travelled) / float(speed) + float(SSTimer::getTimeCountMS() - receivedMs) / 1000;
}

float ModelMarchInfo::getTotalTime() const
{
    if (!speed) return 0;
    return (float(extraDistance) + source().distance(destination())) * 1000 / float(speed);
}

RunningJob ModelMarchInfo::job() const
{
    return {SSTimer::getTimeCountSEC() + int64_t(getTotalTime() - getPastTime()), int64_t(getTotalTime())};
}

int64_t ModelMarchInfo::targetId() const
{
    return int64_t(std::strtoull(marchParam.c_str(), nullptr, 10));
}

float ModelMarchInfo::getShare() const
{
    const float total = getTotalTime();
    return total > 0 ? std::clamp(getPastTime() / total, 0.f, 1.f) : 1;
}
