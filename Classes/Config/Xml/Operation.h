#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Operation_actionXml : table::Table<Operation_actionXml> { // events that the server announces
    static constexpr auto file = "xml/operation_action.xml";
    ROW(Cell, (int) ID, (int) ActivityID, (int) ActionID, (string) StartTime, (string) EndTime,
        (int) showtime, (int) MarkMail, (int) RankMail, (int) MinMark, (int) RankMax, (Items<int>) PointType,
        (int) Art);
};

// Kinds of points, then their levels. `Type`: 1 counts for the league, 2 for the player, 3 for both.
struct Operation_pointXml : table::Table<Operation_pointXml> {
    static constexpr auto file = "xml/operation_point.xml";
    ROW(Attributes, (int) PointType, (int) Type);
    ROW(Cell, (int) LV, (int) Mark);
    using Head = table::Group<Attributes, Cell>;
};

struct Operation_markXml : table::Table<Operation_markXml> { // boxes by type of event
    static constexpr auto file = "xml/operation_mark.xml";
    using CMARKREWARD = ItemCount;
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) ID, (int) MarkAward, (Items<CMARKREWARD>) MarkReward);
    using Head = table::Group<Attributes, Cell>;
};

struct Operation_rankXml : table::Table<Operation_rankXml> { // by type of event, the best ranks first
    static constexpr auto file = "xml/operation_rank.xml";
    using CTOPAWARD = IntPair; // first rank, and the one after the last
    using CFIXREWARD = ItemCount;
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) ID, (CTOPAWARD) TopAward, (Items<CFIXREWARD>) FixReward);
    using Head = table::Group<Attributes, Cell>;
};
