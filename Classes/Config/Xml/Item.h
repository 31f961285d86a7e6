#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Four items for each row of the secret boss's help: rows 100000 and 100001, or 100010 and 100011.
struct Drop_showXml : table::Table<Drop_showXml> {
    static constexpr auto file = "xml/drop_show.xml";
    using CDROP_ID = IntPair;
    ROW(Cell, (int) id, (CDROP_ID) drop_id, (int) itemid1, (int) itemid2, (int) itemid3, (int) itemid4,
        (int) itemid5);
};

struct Item_refiningXml : table::Table<Item_refiningXml> { // `Num` pieces make `ItemID`
    static constexpr auto file = "xml/item_refining.xml";
    using CITEMID = ItemCount;
    ROW(Cell, (int) DebrisID, (int) Num, (CITEMID) ItemID);
};

struct PlacementXml : table::Table<PlacementXml> { // what an item puts on the map; `DelTime` in seconds
    static constexpr auto file = "xml/placement.xml";
    ROW(Cell, (int) ID, (int) Type, (int) Sort, (int) Item, (string) Info, (int) DelTime, (int) DelCost);
};

struct Place_itemXml : table::Table<Place_itemXml> {
    static constexpr auto file = "xml/place_item.xml";
    ROW(Cell, (int) ID, (int) Type, (int) Sort, (int) Item, (string) Info, (int) DelCost);
};
