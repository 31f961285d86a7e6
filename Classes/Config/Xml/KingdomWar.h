#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// The war of kings: an event of three stages. `King_eventXml` knows its ids.
struct King_eventXml : table::Table<King_eventXml> {
    static constexpr auto file = "xml/king_event.xml";
    ROW(Cell, (int) TypeId, (int) Group, (string) Replace_Time, (int) Min_Lv, (int) Max_Lv, (int) RankScore,
        (int) RankScoreTotal, (string) StartTime, (string) EndTime, (int) IntervalTime, (int) Stagetime,
        (int) CycleTime, (Items<int>) stage1_action, (Items<int>) stage2_action, (Items<int>) stage3_action,
        (int) MaxRank, (int) ScoreMail, (int) RankMail, (int) Reflush_Time, (int) Reward_Time,
        (Items<int>) NoticeTimeStart, (Items<int>) NoticeTimeEnd, (string) Stage_name_1,
        (string) Stage_name_2, (string) Stage_name_3);
};

struct King_pointXml : table::Table<King_pointXml> { // targets by kind of task
    static constexpr auto file = "xml/king_point.xml";
    ROW(Attributes, (int) TypeID);
    ROW(Cell, (int) ID, (int) Mark, (int) Num, (int) ClientMark);
    using Head = table::Group<Attributes, Cell>;
};

// A group belongs to the event whose id its first three digits are. Of these groups, in file order, the first
// is for the notice and the next are for the stages.
struct King_rank_stageXml : table::Table<King_rank_stageXml> {
    static constexpr auto file = "xml/king_rank_stage.xml";
    ROW(CTOPAWARD, (int) firstRank, (int) endRank); // the one after the last
    using CFIXREWARD = ItemCount;
    ROW(Attributes, (int) TypeId);
    ROW(Cell, (int) StageID, (int) ID, (CTOPAWARD) TopAward, (Items<CFIXREWARD>) FixReward);
    using Head = table::Group<Attributes, Cell>;
};

struct King_rewardXml : table::Table<King_rewardXml> { // likewise, without one for the notice
    static constexpr auto file = "xml/king_reward.xml";
    using CMARKREWARD = ItemCount;
    ROW(Attributes, (int) TypeId);
    ROW(Cell, (int) StageID, (int) ID, (int) MarkAward, (Items<CMARKREWARD>) MarkReward);
    using Head = table::Group<Attributes, Cell>;
};

// The expedition between kingdoms; only the first row counts. It has `IntervalTime` / `Stagetime` stages.
struct Kvk_eventXml : table::Table<Kvk_eventXml> {
    static constexpr auto file = "xml/kvk_event.xml";
    ROW(Cell, (int) ActivityId, (int) RankScore, (string) StartTime, (string) EndTime, (int) IntervalTime,
        (int) Stagetime, (int) CycleTime, (Items<int>) stage1_action, (Items<int>) stage2_action,
        (Items<int>) stage3_action, (int) MaxRank, (int) ScoreMail, (int) RankMail, (int) Reflush_Time,
        (int) Reward_Time, (Items<int>) NoticeTimeStart, (Items<int>) NoticeTimeEnd);
};

struct Kvk_pointXml : table::Table<Kvk_pointXml> { // targets by kind of task
    static constexpr auto file = "xml/kvk_point.xml";
    ROW(Attributes, (int) TypeID);
    ROW(Cell, (int) ID, (int) Mark, (int) Num, (int) ClientMark);
    using Head = table::Group<Attributes, Cell>;
};

struct Kvk_rankXml : table::Table<Kvk_rankXml> { // one group for each stage, in file order
    static constexpr auto file = "xml/kvk_rank.xml";
    using CTOPAWARD = King_rank_stageXml::CTOPAWARD;
    using CFIXREWARD = ItemCount;
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) ID, (CTOPAWARD) TopAward, (Items<CFIXREWARD>) FixReward);
    using Head = table::Group<Attributes, Cell>;
};

struct Kvk_rewardXml : table::Table<Kvk_rewardXml> { // likewise
    static constexpr auto file = "xml/kvk_reward.xml";
    using CMARKREWARD = ItemCount;
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) ID, (int) MarkAward, (Items<CMARKREWARD>) MarkReward);
    using Head = table::Group<Attributes, Cell>;
};
