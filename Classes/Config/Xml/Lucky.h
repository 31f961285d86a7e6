#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Lucky_lineXml : table::Table<Lucky_lineXml> { // only the first group counts; its cells are 5 x 5 cards
    static constexpr auto file = "xml/lucky_line.xml";
    using CGRANDPRIZE = ItemCount;
    using CHORIZONTALREWARD = ItemCount;
    using CVERTICALREWARD = ItemCount;
    ROW(Attributes, (int) Id, (int) ActivityID, (string) BeginTime, (string) EndTime, (int) ShowTime,
        (int) Consumption, (CGRANDPRIZE) GrandPrize, (Items<CHORIZONTALREWARD>) HorizontalReward,
        (Items<CVERTICALREWARD>) VerticalReward);
    ROW(Cell, (int) FlopID, (int) drop, (string) FlopExpression, (int) HorizontalSequence,
        (int) VerticalSequence);
    using Head = table::Group<Attributes, Cell>;
};

// The lucky boxes: first the ordinary one, then that of new servers, which begins when the server opens.
struct Other_activityXml : table::Table<Other_activityXml> {
    static constexpr auto file = "xml/other_activity.xml";
    ROW(Cell, (int) Id, (int) TypeID, (int) ActivityID, (string) BeginTime, (string) EndTime, (int) Drop,
        (int) ShowTime, (string) Begin_Client, (string) End_Client, (string) End2_Client, (int) New_Server,
        (int) New_Server_Time);
};

// The lucky store sells one gift, cheaper with luck: getCellByKey(1, luck).
struct Lucky_shop_baseXml : table::Table<Lucky_shop_baseXml> {
    static constexpr auto file = "xml/lucky_shop_base.xml";
    ROW(Attributes, (int) group, (int) drop1, (int) drop2, (int) cash);
    ROW(Cell, (int) ID, (int) luck_rebate_client, (int) luck_shopid, (int) luck_num_min, (int) luck_num_max);
    using Head = table::Group<Attributes, Cell>;
};

// What is in it: the first group of an `Identifier`.
struct Lucky_shop_newXml : table::Table<Lucky_shop_newXml> {
    static constexpr auto file = "xml/lucky_shop_new.xml";
    using CGOODLUCK_REWARD = ItemCount;
    ROW(Attributes, (int) min, (int) max, (int) Identifier);
    ROW(Cell, (int) ID, (Items<CGOODLUCK_REWARD>) goodluck_reward);
    using Head = table::Group<Attributes, Cell>;
};

struct Lucky_shopXml : table::Table<Lucky_shopXml> {
    static constexpr auto file = "xml/lucky_shop.xml";
    using CGOODLUCK_REWARD = IntPair;
    ROW(Cell, (int) ID, (Items<CGOODLUCK_REWARD>) goodluck_reward);
};
