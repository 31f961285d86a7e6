#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Dessert_makeXml : table::Table<Dessert_makeXml> { // only row 1 counts; times in seconds
    static constexpr auto file = "xml/dessert_make.xml";
    ROW(Cell, (int) Id, (int) TypeID, (int) ActivityID, (string) BeginTime, (string) EndTime,
        (string) Begin_Client, (string) End_Client, (string) End2_Client, (int) Refresh_Dessert,
        (ItemCount) Refresh_Dessert_Item, (int) ItemID, (int) gold, (int) Refresh_free,
        (int) Refresh_everyday, (int) ShowTime);
};

struct Dessert_make_dropXml : table::Table<Dessert_make_dropXml> { // by type of plate + 1, then by dessert
    static constexpr auto file = "xml/dessert_make_drop.xml";
    ROW(Attributes, (int) DropId);
    ROW(Cell, (int) ID, (int) DropNum, (int) ItemID, (int) Num, (int) Probability);
    using Head = table::Group<Attributes, Cell>;
};

// Prices of each paid refresh and of each taste on a plate, counted from 1. The last price goes on.
struct Dessert_make_refreshXml : table::Table<Dessert_make_refreshXml> {
    static constexpr auto file = "xml/dessert_make_refresh.xml";
    ROW(Cell, (int) Refresh_times, (int) Cost_gold);
};

struct Dessert_make_tasteXml : table::Table<Dessert_make_tasteXml> {
    static constexpr auto file = "xml/dessert_make_taste.xml";
    ROW(Cell, (int) taste_times, (ItemCount) Cost_item);
};
