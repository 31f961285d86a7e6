/*
 * Describes the weekly calendar as a flat table of activities with their times, icon and rewards
 * to show.
 */
#pragma once
#include "Config/Table.h"

struct Weekly_calendarXml : table::Table<Weekly_calendarXml> { // seconds, and dates in UTC
    static constexpr auto file = "xml/weekly_calendar.xml";
    // `Start_Time` and `End_Time` are text, the lengths ints, so dates need parsing as UTC before
    // seconds are added.
    ROW(Cell, (int) ID, (int) ActivityID, (string) NameTid, (string) HelpTid, (string) Start_Time,
        (string) End_Time, (int) All_Sever, (int) New_Server, (int) Next_Time, (int) Min_Time,
        (int) Start_Day, (int) First_Time, (int) event_time, (int) Cycle_Time, (string) Activity_Icon,
        (Items<int>) Reward_Show, (Items<int>) ID_List);
};
