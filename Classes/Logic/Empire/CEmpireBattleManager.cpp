#include "Logic/Empire/CEmpireBattleManager.h"

#include "Base/SSTimer.h"
#include "Config/Xml/Dominion.h"
#include "Logic/CUserManager.h"
#include "Logic/Map/KingdomMap.h"

#include <chrono>

static const Dominion_baseXml::Head* findSchedule()
{
    return Dominion_baseXml::singleton().getHeadByIndex(0);
}

int64_t CEmpireBattleManager::getFightOpenTime() const
{
    const auto* schedule = findSchedule();
    if (!schedule) return 0;
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    std::sscanf(
        schedule->OpenTime.c_str(), "%d-%d-%d %d:%d:%d", &year, &month, &day, &hour, &minute, &second);
    const std::chrono::year_month_day date{
        std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
    if (!date.ok()) return 0;
    return std::chrono::sys_days(date).time_since_epoch().count() * 86'400ll + hour * 3600 + minute * 60 +
        second;
}

int CEmpireBattleManager::getFightIntervals() const
{
    const auto* schedule = findSchedule();
    return schedule ? schedule->Intervals : 0;
}

CEmpireBattleManager::Cycle CEmpireBattleManager::getDominionFightState(Target target, int server) const
{
    constexpr int kLastServer = 99'999; // beyond: the player's own
    const auto* info = CUserManager::singleton().getServerInfo(
        server > kLastServer ? GetMainPlayer()->getServerId() : server);
    if (!info) return {};
    const auto* schedule = findSchedule();
    if (!schedule || schedule->Intervals <= 0) return {.beginSec = info->openTime};
    const int64_t interval = schedule->Intervals, first = getFightOpenTime();
    int64_t begin = info->openTime + (target == Target::Palace ? schedule->NewPalace : schedule->NewCapital);
    if (begin < first)
        begin = first;
    else if (const int64_t late = (begin - first) % interval)
        begin += interval - late;
    const int64_t now = SSTimer::getServerTime();
    if (now < begin) return {.beginSec = begin};
    const int64_t passed = (now - begin) / interval;
    return {.beginSec = begin + passed * interval, .number = int(passed), .hasBegun = true};
}

int64_t CEmpireBattleManager::getNextOpenTime(Target target) const
{
    const Cycle cycle = getDominionFightState(target, KingdomMap::singleton().getSelfServerID());
    const bool isPast = cycle.beginSec && cycle.beginSec < SSTimer::getServerTime();
    return cycle.beginSec + (isPast ? getFightIntervals() : 0);
}
