/*
 * Layouts for two kinds of recharge rewards. An event in Daily_rechargeXml leads through its
 * `Reward` to a group of Daily_recharge_rewardXml, and the day then picks the cell: with `Reward`
 * 2, day 3 is read from the group with `Id` 2. Full_rechargeXml is separate.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Daily_rechargeXml : table::Table<Daily_rechargeXml> { // `TypeID`: 1 new servers, 2 all others
    static constexpr auto file = "xml/daily_recharge.xml";
    ROW(Cell, (int) Id, (int) TypeID, (int) ActivityID, (string) BeginTime, (string) EndTime, (int) NewTime,
        (int) Duration, (int) Reward, (int) ShowTime, (string) Begin_Client, (string) End_Client,
        (string) End2_Client, (string) Name, (string) BG);
};

// By `Reward` of the event, then by day.
struct Daily_recharge_rewardXml : table::Table<Daily_recharge_rewardXml> {
    static constexpr auto file = "xml/daily_recharge_reward.xml";
    ROW(Attributes, (int) Id);
    ROW(Cell, (int) Day, (int) Recharge, (Items<ItemCount>) Reward, (string) BoxUnopened, (string) BoxOpen);
    using Head = table::Group<Attributes, Cell>;
};

struct Full_rechargeXml : table::Table<Full_rechargeXml> { // the first group that has the reward counts
    static constexpr auto file = "xml/full_recharge.xml";
    using CITEM = ItemCount;
    ROW(Attributes, (int) level, (int) exp, (int) trigger, (int) condition);
    // The order of groups in the file matters: if two of them hold the same `id`, moving one can
    // change which applies.
    ROW(Cell, (int) id, (Items<CITEM>) item, (int) chance);
    using Head = table::Group<Attributes, Cell>;
};
