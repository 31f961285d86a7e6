/*
 * Gives the shape of the XML tables around battles: effects of skills, a test line-up, and the
 * stages, ranges and unit settings of the hang-up mode. Each struct passes itself to table::Table
 * and names its source in `file`; there is no logic here, just columns. Battle_testXml is the only
 * one arranged in groups, the others are flat lists of cells.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Effects of a skill or a state of the battle; 0 for none.
struct Battle_animationXml : table::Table<Battle_animationXml> {
    static constexpr auto file = "xml/battle_animation.xml";
    using EPos = IntPoint;            // from the unit that plays it
    static constexpr int kFrozen = 4; // what a frozen unit stands in is the first effect of that row
    // The first effect is the only one of the three with a time of its own; the second and third
    // carry just an id and a position.
    ROW(Cell, (int) skill, (int) effect1, (EPos) effect1_P, (float) effect1_time, (int) effect2,
        (EPos) effect2_P, (int) effect3, (EPos) effect3_P);
};

struct Battle_testXml : table::Table<Battle_testXml> {
    static constexpr auto file = "xml/battle_test.xml";
    ROW(Attributes, (int) Test);
    ROW(Cell, (int) Type, (int) PlayerID, (int) TeamID, (int) ID, (int) SoldierNum, (int) SoldierNum1,
        (int) SoldierNum2, (int) ATKSpeed, (int) LeaderBuff, (int) SoldierLv, (int) HeroLv, (int) EquipSet,
        (int) EquipLv, (int) SkillLv, (int) TalentLv1, (int) TalentLv2, (int) TalentLv3, (int) TalentLv4,
        (int) SoulLv1, (int) SoulLv2, (int) SoulLv3, (int) SoulLv4, (int) SoulLv5);
    using Head = table::Group<Attributes, Cell>;
};

struct HangupXml : table::Table<HangupXml> {
    static constexpr auto file = "xml/hangup.xml";
    // `CBOSS` is an alias of this type, so a change to these three fields alters both the `troops`
    // and the `boss` list of a cell.
    ROW(CTROOPS, (int) first, (int) second, (int) third);
    using CBOSS = CTROOPS;
    using CREWARD = IntPair;
    ROW(Cell, (int) ID, (int) duplicateID, (int) difficulty, (int) range, (int) number, (int) frontID,
        (Items<int>) mainarm, (Items<int>) mutualarm, (int) might, (Items<CTROOPS>) troops,
        (Items<CBOSS>) boss, (Items<CREWARD>) reward);
};

struct Hangup_rangeXml : table::Table<Hangup_rangeXml> {
    static constexpr auto file = "xml/hangup_range.xml";
    ROW(Cell, (int) ID, (int) range, (int) difficulty, (string) name, (string) name1, (Items<int>) battlebg,
        (int) number, (int) hangupmight, (int) hanguptime, (string) icon, (Items<int>) reward,
        (int) rewardbox, (Items<int>) rewardpreview);
};

struct Hangup_setXml : table::Table<Hangup_setXml> {
    static constexpr auto file = "xml/hangup_set.xml";
    // `atk` and `def` are doubles and may hold fractions, while `hp` is a whole number.
    ROW(Cell, (int) id, (int) march_speed, (int) rate, (int) range, (int) ballistic_speed, (double) atk,
        (double) def, (int) hp, (Items<int>) atk_first, (Items<int>) skill, (int) skilleffect);
};
