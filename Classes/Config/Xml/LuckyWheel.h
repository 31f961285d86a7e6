/*
 * Describes the lucky wheel in two tables: the first sets when it runs, its free spins, discount
 * and lists of rounds, the second what a round costs and gives.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Wheel_of_giftXml : table::Table<Wheel_of_giftXml> {
    static constexpr auto file = "xml/wheel_of_gift.xml";
    // A factor of 8000 means 8000 / 10000, so a price of 50 becomes 40.
    ROW(CDISCOUNT, (int) times, (int) factor); // spins a day, price in 1/10000
    ROW(CROUND, (int) cycle, (int) round);
    ROW(CROUNDSERVER, (int) lastServer, (int) offset);
    ROW(CROUNDSERVERGIFT, (int) first, (int) second, (int) third);
    // The four small rows above have to come before this one, which uses them as field types.
    ROW(Cell, (int) Id, (int) ActivityID, (int) TypeID, (string) BeginTime, (string) EndTime, (int) NewTime,
        (int) Duration, (int) Intervals, (int) ShowTime, (int) ShowTimeEnd, (int) SpinNum, (int) FreeTimes,
        (CDISCOUNT) DailyDiscountTimes, (string) DiscountBG, (Items<CROUND>) Rounds,
        (Items<CROUNDSERVER>) RoundsServer, (Items<CROUNDSERVERGIFT>) RoundsServerGift);
};

// By round; the cells are its stage boxes.
struct Wheel_of_gift_cycleXml : table::Table<Wheel_of_gift_cycleXml> {
    static constexpr auto file = "xml/wheel_of_gift_cycle.xml";
    using CITEMCOST = ItemCount;
    using CREWARD = ItemCount;
    ROW(Attributes, (int) Rounds, (int) Drop, (int) DailyLimit, (CITEMCOST) CostItem1, (CITEMCOST) CostItem5,
        (Items<int>) PackID, (string) Name, (string) BG1, (string) BG2, (string) Spine, (int) SpineAdjustX,
        (int) SpineAdjustY, (int) SpineZoom);
    // Costs, drop and pictures belong to the round and are shared by its boxes; a cell adds only
    // the stage, its number of times and its rewards.
    ROW(Cell, (int) Stage, (int) StageTimes, (Items<CREWARD>) Reward);
    using Head = table::Group<Attributes, Cell>;
};
