#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Activity_switchXml : table::Table<Activity_switchXml> { // pages of the hub; `NumberID`: their order
    static constexpr auto file = "xml/activity_switch.xml";
    ROW(Cell, (int) ID, (int) NumberID, (string) name, (string) icon, (int) isNew, (int) IsShow);
};

// The prices of further attempts. The first row of a type whose `Limit` is above the purchases made counts;
// a price of -1 ends them. Types: 2 attacks on invaders, 3 tasks of the mobilization.
struct ConsumptionXml : table::Table<ConsumptionXml> {
    static constexpr auto file = "xml/consumption.xml";
    ROW(Cell, (int) id, (int) Limit, (int) type, (int) Price, (int) Vip);
};

// Rewards at fixed hours of the server's day; the last hour is the one after the end.
struct Collect_energyXml : table::Table<Collect_energyXml> {
    static constexpr auto file = "xml/collect_energy.xml";
    ROW(CREWARD, (int) type, (int) id, (int) count);
    ROW(Cell, (int) Id, (int) FixedTimeMin, (int) FixedTimeMax, (Items<CREWARD>) Reward);
};
