#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// By week of the rotation, from 1. A week opens on `Start_Day`, 1 to 7 in UTC, for `event_time` seconds; the
// whole rotation takes `event_time` + `Cycle_Time`.
struct Cycle_baseXml : table::Table<Cycle_baseXml> {
    static constexpr auto file = "xml/cycle_base.xml";
    ROW(Cell, (int) ID, (int) ActivityID, (int) Start_Day, (int) First_Time, (int) event_time,
        (int) Cycle_Time, (int) showtime, (int) MarkMail, (int) Min_Time);
};

struct Cycle_taskXml : table::Table<Cycle_taskXml> { // by theme; its first digit is the action it belongs to
    static constexpr auto file = "xml/cycle_task.xml";
    ROW(Attributes, (int) Theme, (int) Min_Lv, (int) Max_Lv);
    ROW(Cell, (int) Id, (string) ThemeName, (int) Type, (int) SubType, (Items<ItemCount>) Reward,
        (int) Progress, (string) Name, (int) SkipType, (int) SkipValue, (int) SkipEmptyIndex, (int) GuideID,
        (int) Class);
    using Head = table::Group<Attributes, Cell>;
};
