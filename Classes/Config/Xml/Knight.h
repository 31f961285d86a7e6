/*
 * Describes the knight event: its schedule, the marks for scoring, three reward tables and the
 * forces that march. Nearly all of it is plain row layout; the one method, getTroops, turns the
 * seven numbered column pairs of a force into an array that can be looped over. Each entry gives
 * the kind of a troop and refers to the heroes in the row without copying them.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

#include <array>

struct Activity_knightXml : table::Table<Activity_knightXml> { // only the first row counts; times in seconds
    static constexpr auto file = "xml/activity_knight.xml";
    ROW(Cell, (int) ActivityId, (int) Min_Lv, (int) Max_Lv, (string) Start_Time, (string) End_Time,
        (int) Interval_Time, (int) Cycle_Time, (int) Buffer_Time, (int) Set_Min_Time, (int) Attack_Time,
        (int) Walk_Time, (int) Walk_Random_Time, (int) Guild_Rank_Min, (int) Guild_Rank_Point_Min,
        (int) Point_Rank_Min, (int) Point_Rank_Point_Min, (int) RankMail, (int) GroupRankMail,
        (int) ScoreRankMail, (int) Protect);
};

struct Activity_knight_rewardXml : table::Table<Activity_knight_rewardXml> {
    static constexpr auto file = "xml/activity_knight_reward.xml";
    // These fields repeat some of Activity_knightXml under the same names, but this Cell is a
    // separate type, so a function written for one does not accept the other.
    ROW(Cell, (int) ActivityId, (int) Min_Lv, (int) Max_Lv, (string) Start_Time, (string) End_Time,
        (int) Interval_Time, (int) Cycle_Time, (int) Buffer_Time, (int) Set_Min_Time, (int) Point_Rank_Min);
};

struct Activity_knight_markXml : table::Table<Activity_knight_markXml> { // by kind of score, then by level
    static constexpr auto file = "xml/activity_knight_mark.xml";
    ROW(Attributes, (int) Point_Type, (int) Type);
    ROW(Cell, (int) LV, (int) Mark);
    using Head = table::Group<Attributes, Cell>;
};

// Rewards by rank of the league, by rank of the player and by waves held: the first, and the one after the last.
struct Activity_knight_guild_rewardXml : table::Table<Activity_knight_guild_rewardXml> {
    static constexpr auto file = "xml/activity_knight_guild_reward.xml";
    // The end is exclusive: a pair of 4 and 11 covers ranks 4 to 10, and the next row can start at
    // 11 without overlap.
    ROW(Cell, (int) ID, (IntPair) Guild_Rank, (Items<ItemCount>) Guild_Rank_Reward);
};

struct Activity_knight_point_rewardXml : table::Table<Activity_knight_point_rewardXml> {
    static constexpr auto file = "xml/activity_knight_point_reward.xml";
    ROW(Cell, (int) ID, (IntPair) Point_Rank, (Items<ItemCount>) Point_Rank_Reward);
};

struct Activity_knight_number_rewardXml : table::Table<Activity_knight_number_rewardXml> {
    static constexpr auto file = "xml/activity_knight_number_reward.xml";
    // Rank bounds a count of waves here, by the same rule: 5 and 6 match five waves alone.
    ROW(Cell, (int) ID, (IntPair) Rank, (Items<ItemCount>) Def_Number_Reward);
};

// A marching force: up to seven troops, each of a kind in Activity_knight_monster_nameXml.
struct Activity_knight_monsterXml : table::Table<Activity_knight_monsterXml> {
    static constexpr auto file = "xml/activity_knight_monster.xml";
    ROW(SMonster, (int) heroId, (int) heroLevel, (int) skillLevel, (int) soldierId, (int) soldierCount,
        (int) power);
    ROW(Cell, (int) MonsterID, (int) Power, (Items<int>) effects, (int) MonsterType_1,
        (Items<SMonster>) Monster1, (int) MonsterType_2, (Items<SMonster>) Monster2, (int) MonsterType_3,
        (Items<SMonster>) Monster3, (int) MonsterType_4, (Items<SMonster>) Monster4, (int) MonsterType_5,
        (Items<SMonster>) Monster5, (int) MonsterType_6, (Items<SMonster>) Monster6, (int) MonsterType_7,
        (Items<SMonster>) Monster7);

    // The reference ties a Troop to its Cell, so it must not outlive that row.
    struct Troop {
        int kind;
        const Items<SMonster>& heroes;
    };
    // Index i holds the columns numbered i + 1, so index 0 pairs MonsterType_1 with Monster1. All
    // seven come back even when a hero list is empty, so callers have to skip unused ones
    // themselves. A temporary Cell would leave the references dangling.
    static std::array<Troop, 7> getTroops(const Cell& c)
    {
        // Leaving out a pair does not compile, since its reference would be unbound.
        return {
            {{c.MonsterType_1, c.Monster1},
             {c.MonsterType_2, c.Monster2},
             {c.MonsterType_3, c.Monster3},
             {c.MonsterType_4, c.Monster4},
             {c.MonsterType_5, c.Monster5},
             {c.MonsterType_6, c.Monster6},
             {c.MonsterType_7, c.Monster7}}};
    }
};

struct Activity_knight_monster_nameXml : table::Table<Activity_knight_monster_nameXml> {
    static constexpr auto file = "xml/activity_knight_monster_name.xml";
    ROW(Cell, (int) MonsterType, (string) Name, (int) Icon);
};
