#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct InvasionXml : table::Table<InvasionXml> { // invaders on the map, of the `type` that is active now
    static constexpr auto file = "xml/invasion.xml";
    ROW(CMONSTER, (int) heroId, (int) heroLevel, (int) heroGrade, (int) soldierId, (int) soldierCount,
        (int) power);
    using CDROPID = IntPair;
    using CBEATDROPID = IntPair;
    using CLOSTDROPID = IntPair;
    ROW(Cell, (int) ID, (string) Name, (int) model, (int) lv, (int) soldier, (string) ClientText, (int) type,
        (Items<CMONSTER>) Monster, (Items<int>) effects, (string) ClientEnemy, (Items<int>) ClientDropItem,
        (Items<CDROPID>) DropID, (Items<CBEATDROPID>) BeatDropID, (Items<CLOSTDROPID>) LostDropID,
        (int) LostDropExp, (int) LostHeroExp, (int) DropExp, (int) HeroExp, (int) ClientPower, (string) icon,
        (string) ShortName);
};

// `start_time` is a date of eight digits, in UTC; `duration` and `interval` count days.
struct Invasion_timeXml : table::Table<Invasion_timeXml> {
    static constexpr auto file = "xml/invasion_time.xml";
    ROW(Cell, (int) ID, (string) start_time, (int) hour, (int) minute, (int) duration, (int) interval,
        (int) type);
};
