/*
 * Layouts for a championship season: its schedule and rewards by round, the levels that experience
 * reaches, the tasks, the packages and the banners. Base and level tables are both grouped and
 * share the idea of a round, but in the first it is a column of the cells and in the second an
 * attribute of the group.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Only the first group counts; then by round.
struct Championship_baseXml : table::Table<Championship_baseXml> {
    static constexpr auto file = "xml/championship_base.xml";
    ROW(Attributes, (int) ID, (string) BeginTime, (string) EndTime, (int) Duration, (int) BreakTime,
        (int) Cycle, (int) AdvanceDisplay, (Items<IntPair>) Difficult, (Items<IntPair>) Challenge,
        (string) EventName, (int) ShopID, (int) CheckInExp, (int) WeekExpMax, (int) Open);
    // Both rewards are lists of plain integers here, whereas Championship_lvXml uses the same
    // names for item counts, so code that reads one table does not fit the other.
    ROW(Cell, (int) Round, (Items<int>) OrdinaryReward, (Items<int>) AdvancedReward);
    using Head = table::Group<Attributes, Cell>;
};

// By round, then by level, by rising `UpgradeExp`.
struct Championship_lvXml : table::Table<Championship_lvXml> {
    static constexpr auto file = "xml/championship_lv.xml";
    ROW(Attributes, (int) Round);
    // The ordinary reward is a single item count but the advanced one is a list, so the two need
    // separate handling.
    ROW(Cell, (int) ID, (int) UpgradeExp, (ItemCount) OrdinaryReward, (Items<ItemCount>) AdvancedReward,
        (int) AdvancedBannerID);
    using Head = table::Group<Attributes, Cell>;
};

struct Championship_taskXml : table::Table<Championship_taskXml> {
    static constexpr auto file = "xml/championship_task.xml";
    ROW(TaskLimit, (int) on, (int) value);
    ROW(Cell, (int) Id, (Items<int>) Weeks, (int) Difficult, (int) Type, (int) SubType, (int) Exp,
        (int) Progress, (int) Num, (string) Icon, (string) Name, (string) Info, (int) SkipType,
        (int) SkipValue, (int) SkipEmptyIndex, (int) GuideID, (int) Class, (TaskLimit) Limit,
        (int) NeedAlliance, (string) TidLimit);
};

struct Championship_packageXml : table::Table<Championship_packageXml> { // `ChatBox`: one for each season
    static constexpr auto file = "xml/championship_package.xml";
    ROW(Cell, (int) ID, (int) Exp, (int) CheckIn, (IntPair) Value, (Items<int>) ChatBox, (string) ValueText);
};

struct Championship_bannerXml : table::Table<Championship_bannerXml> {
    static constexpr auto file = "xml/championship_banner.xml";
    ROW(Cell, (int) ID, (int) EffectID, (float) CastleScale, (float) MarchScale);
};
