#include "Logic/Dominion/DominionTimes.h"

#include "Config/Xml/Dominion.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/Map/KingdomMap.h"

static RunningJob since(int64_t beginSec, int64_t lengthSec) // by the server's clock
{
    const int64_t left = std::clamp<int64_t>(beginSec + lengthSec - SSTimer::getServerTime(), 0, lengthSec);
    return {SSTimer::getTimeCountSEC() + left, lengthSec};
}

RunningJob DominionTimes::toHold(const SDominionSynInfoBase& d, int kind)
{
    const auto* rules = Dominion_baseXml::singleton().getHeadByIndex(0);
    if (!rules || kind == kCannon || isProtected(d)) return {};
    const int64_t taken = d.changeTime;
    if (kind == kHolyPlace) return d.occupierId ? since(taken, rules->ShieldTime1) : RunningJob();
    using Manager = CEmpireBattleManager;
    const auto war = Manager::singleton().getDominionFightState(
        kind == kKingsCity ? Manager::Target::Palace : Manager::Target::Capital,
        KingdomMap::singleton().getCurrentServer());
    if (!war.hasBegun) return {};
    // Who had it before the war holds it from the first minute on.
    const int64_t begin = std::max(taken, war.beginSec);
    if (!d.occupierId) return since(begin, rules->ShieldTime);
    int64_t length = 0; // the later it was taken, the shorter
    for (const auto* step : rules->getDataArr())
        if (step->FightingTime <= begin - war.beginSec) length = step->OccupiedTime;
    return since(begin, length);
}
