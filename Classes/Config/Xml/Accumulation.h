#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Fixed_accumulation_rankXml : table::Table<Fixed_accumulation_rankXml> { // by type, then by first rank
    static constexpr auto file = "xml/fixed_accumulation_rank.xml";
    using CFIX_ID = ItemCount;
    ROW(Attributes, (int) ID, (int) Mail_ID);
    ROW(Cell, (int) Begin, (int) End, (Items<CFIX_ID>) Fix_ID); // `End`: the rank after the last
    using Head = table::Group<Attributes, Cell>;
};

// Steps of the events: `TypeID` 1 recharge, 2 spending, 3 recharge on new servers. The target of type 2 is the
// sum of `ClientTargetNum`, that of the others `ServerTargetNum`.
struct Fixed_accumulation_rewardXml : table::Table<Fixed_accumulation_rewardXml> {
    static constexpr auto file = "xml/fixed_accumulation_reward.xml";
    using CREWARD = ItemCount;
    ROW(Attributes, (int) Id, (int) TypeID, (int) ActivityID, (string) BeginTime, (string) EndTime,
        (int) ShowTime, (int) New_Server, (int) New_Server_Time, (int) Rank_Point, (int) Rank_Num,
        (int) ShowTimeEnd);
    ROW(Cell, (int) Level, (Items<CREWARD>) Reward, (Items<int>) ClientTargetNum, (int) ServerTargetNum);
    using Head = table::Group<Attributes, Cell>;
};
