/*
 * Layout of the donation table of the anniversary event: a group describes one picture, with its
 * times, daily maximum and donation item, and the cells below it are the steps with their rewards.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Anniversary_donateXml : table::Table<Anniversary_donateXml> { // by picture, then by step
    static constexpr auto file = "xml/anniversary_donate.xml";
    ROW(DonateReward_, (int) id, (int) count, (int) third);
    ROW(Attributes, (int) ID, (string) StartTime, (string) EndTime, (int) Overtime, (string) Image,
        (string) ImageURL, (int) DonateMax, (Items<int>) DonateSchedule, (int) DonateItemID,
        (IntPair) ShareSchedule, (int) ShowTime);
    ROW(Cell, (int) DonateID, (int) DonateNum, (Items<DonateReward_>) DonateReward);
    using Head = table::Group<Attributes, Cell>;
};
