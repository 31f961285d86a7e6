/*
 * Lays out the table of the wish event as a flat list of rows.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Only row 1 counts; `Progress`: the target of each day since registration.
struct WishXml : table::Table<WishXml> {
    static constexpr auto file = "xml/wish.xml";
    using CREWARD = ItemCount;
    // `Progress` goes by position: 10, 20, 30 give targets for three days, in that order, and none
    // for a fourth.
    ROW(Cell, (int) Id, (int) TypeID, (int) ActivityID, (int) CastleNeed, (string) BeginTime,
        (string) EndTime, (int) Drop, (int) ShowTime, (string) Begin_Client, (string) End_Client,
        (string) End2_Client, (int) New_Server, (int) New_Server_Time, (int) Type, (int) SubType,
        (Items<int>) Progress, (string) Name, (string) Wish_image, (Items<CREWARD>) reward);
};
