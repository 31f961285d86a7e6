/*
 * Describes the weekly pass: the pass with its times and packages, the ways to get its item, the
 * experience for each level, and the rewards of three gears. Levels and rewards are both grouped
 * by an id, so different passes can have their own sets.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Weekly_passXml : table::Table<Weekly_passXml> {
    static constexpr auto file = "xml/weekly_pass.xml";
    ROW(CPACKAGE, (int) category, (int) gift);
    ROW(CEXP, (int) first, (int) second, (int) third);
    // The gears are fixed at three by `GearTid1` to `GearTid3` here and `Gear1` to `Gear3` in the
    // rewards; a fourth needs fields in both.
    ROW(Cell, (int) Id, (int) ActivityID, (int) ActivityIDClient, (int) TypeID, (string) BeginTime,
        (int) NewTime, (int) Duration, (int) ShowTime, (int) ShowTimeEnd, (int) OpenGear, (int) Gold,
        (Items<CPACKAGE>) Package, (int) RewardID, (string) GearTid1, (string) GearTid2, (string) GearTid3,
        (int) MailID, (int) SpecialEvent, (int) LevelCap, (int) LevelExp, (int) Item, (string) BtnTid,
        (Items<int>) ItemGet, (Items<CEXP>) Exp, (int) Frequency, (int) BulkDonation, (string) Image,
        (string) ItemIcon);
};

struct Weekly_pass_getXml : table::Table<Weekly_pass_getXml> { // where the pass item comes from
    static constexpr auto file = "xml/weekly_pass_get.xml";
    ROW(Cell, (int) Id, (string) Name, (string) Desc, (string) Icon, (int) Type, (int) SubType,
        (int) SkipType, (int) SkipValue, (int) SkipEmptyIndex, (int) GuideID);
};

struct Weekly_pass_lvXml : table::Table<Weekly_pass_lvXml> { // levels from 0, and what the next one takes
    static constexpr auto file = "xml/weekly_pass_lv.xml";
    ROW(Attributes, (int) ID);
    // Row 0 holds what level 1 takes, and the reward for level 1 is in row 1 of
    // Weekly_pass_rewardXml, so the two must not be matched by position.
    ROW(Cell, (int) Level, (int) Exp);
    using Head = table::Group<Attributes, Cell>;
};

struct Weekly_pass_rewardXml : table::Table<Weekly_pass_rewardXml> { // levels from 1
    static constexpr auto file = "xml/weekly_pass_reward.xml";
    using CREWARD = ItemCount;
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) Level, (Items<CREWARD>) Gear1, (Items<CREWARD>) Gear2, (Items<CREWARD>) Gear3,
        (int) Preview);
    using Head = table::Group<Attributes, Cell>;
};
