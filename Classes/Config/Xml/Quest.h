/*
 * Describes the rows of four quest tables: daily tasks, the boxes for their points, chapter quests
 * and grouped power tasks. The first two are flat lists of `Cell`. The other two keep what a whole
 * chapter or group shares in `Attributes` and its single tasks in `Cell`, and `Head` joins them.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Daily_tasksXml : table::Table<Daily_tasksXml> {
    static constexpr auto file = "xml/daily_tasks.xml";
    // `Reward`, `RewardNature` and `Limit` hold one pair each, so a second reward needs a list
    // type here, not just more data.
    ROW(Cell, (int) ID, (int) Lv, (int) Open, (int) Type, (int) SubType, (int) SortID, (int) Value,
        (int) SkipType, (int) SkipValue, (string) SkipWeb, (int) SkipEmptyIndex, (int) GuideID, (string) Icon,
        (string) TidName, (string) TidInfo, (int) Progress, (int) Point, (int) Count, (IntPair) Reward,
        (IntPair) RewardNature, (IntPair) Limit, (int) NeedAlliance, (int) TidLimit, (int) Hide);
};

struct Daily_tasks_rewardXml : table::Table<Daily_tasks_rewardXml> {
    static constexpr auto file = "xml/daily_tasks_reward.xml";
    ROW(Cell, (int) ID, (string) BoxName, (int) Point, (int) RewardItem, (int) RewardNature, (int) BoxType,
        (int) EffectID);
};

struct Plot_quest_newXml : table::Table<Plot_quest_newXml> { // by chapter, from 1, then by task, 1 to 9
    static constexpr auto file = "xml/plot_quest_new.xml";
    using CREWARDITEM = ItemCount;
    ROW(CREWARDNATURE, (int) kind, (int) count);
    // `RewardItem` here is a list for the whole chapter, while the field of the same name in
    // `Cell` is one stack for one task.
    ROW(Attributes, (int) ID, (string) PowerName, (string) PowerText, (string) PicturePath, (string) Icon,
        (Items<CREWARDITEM>) RewardItem, (Items<CREWARDNATURE>) RewardNature, (string) Chapter,
        (int) BuildLv);
    ROW(Cell, (int) TasksID, (int) Type, (int) SubType, (int) SkipType, (int) SkipValue, (int) SkipEmptyIndex,
        (int) GuideID, (string) TidName, (int) Progress, (ItemCount) RewardItem);
    using Head = table::Group<Attributes, Cell>;
};

// By group, then by step. The next group of a type has the next id. The ways to a goal stand in the lists
// `SkipType`, `SkipValue`, `SkipName` and `GuideID`; the shortest list decides.
struct Power_tasksXml : table::Table<Power_tasksXml> {
    static constexpr auto file = "xml/power_tasks.xml";
    using CREWARDITEM = ItemCount;
    // Ids within a type must run on without a gap: the group after 12 is 13.
    ROW(Attributes, (int) ID, (string) PowerName, (string) PowerText, (Items<CREWARDITEM>) RewardItem,
        (int) RewardNature, (int) Type);
    // With three entries in `SkipType` but two in `GuideID`, just two ways count, so a new way
    // needs an entry in all four lists.
    ROW(Cell, (int) TasksID, (int) SubType, (Items<int>) SkipType, (Items<int>) SkipValue,
        (Items<string>) SkipName, (Items<int>) GuideID, (string) TidName, (int) Progress, (int) Golds);
    using Head = table::Group<Attributes, Cell>;
};
