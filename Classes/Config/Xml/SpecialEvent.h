/*
 * Describes special events in two flat tables: one with the times, texts and pictures of an event,
 * one with the multiples, boxes and items that go by type.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Special_eventXml : table::Table<Special_eventXml> {
    static constexpr auto file = "xml/special_event.xml";
    ROW(Cell, (int) ID, (int) GroupID, (int) Type, (string) Start_Time, (string) End_Time, (int) text1,
        (int) text2, (int) text3, (int) text4, (string) event_icon, (string) event_img, (int) event_item_icon,
        (int) showtime);
};

struct Special_globalXml : table::Table<Special_globalXml> {
    static constexpr auto file = "xml/special_global.xml";
    using CPAIR = IntPair;
    /* `WishMultiple` is one pair, while `Item` and `Nature` are lists of pairs and may be empty. */
    ROW(Cell, (int) Type, (int) Multiple, (CPAIR) WishMultiple, (Items<int>) BoxID, (Items<CPAIR>) Item,
        (Items<CPAIR>) Nature, (int) NewServeTime, (int) ActivityID, (int) InvalidActivityID);
};
