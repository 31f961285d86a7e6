#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct World_bossXml : table::Table<World_bossXml> { // only the first row counts
    static constexpr auto file = "xml/world_boss.xml";
    ROW(CBUFF, (int) startSec, (int) percent); // of the soldier amount, from then on
    ROW(Cell, (int) ID, (int) ActivityID, (string) Start_Time, (string) End_Time, (int) event_time,
        (int) Cycle_Time, (int) max_attack, (int) max_HP, (int) max_times, (int) attack_cd,
        (int) attack_protect, (int) show_time, (int) RankNum, (int) SendRankNum, (int) rankhp, (int) MarkMail,
        (Items<int>) skill_time, (int) skill_notice, (int) boss_type, (int) comein_times, (int) HP_num,
        (int) lv, (Items<CBUFF>) buff);
};

// By kind: 1 drops during the battle, 2 ranks, 3 stages.
// `MarkAward`: the damage; the first rank and the one after the last; the level.
struct World_boss_rewardXml : table::Table<World_boss_rewardXml> {
    static constexpr auto file = "xml/world_boss_reward.xml";
    using CMARKREWARD = ItemCount;
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) ID, (Items<int>) MarkAward, (Items<CMARKREWARD>) MarkReward, (int) Effect);
    using Head = table::Group<Attributes, Cell>;
};

struct World_boss_setXml : table::Table<World_boss_setXml> { // stages; only the first monster counts
    static constexpr auto file = "xml/world_boss_set.xml";
    using CAMERA = IntPoint;
    using CAMERA_LOCK = IntPoint;
    ROW(CMONSTER, (int) object, (int) second, (int) skill, (int) unit, (int) fifth, (int) sixth,
        (int) seventh, (int) eighth);
    ROW(Cell, (int) ID, (string) Name, (int) lv, (int) BattleMap, (int) hp, (Items<CMONSTER>) Monster,
        (Items<int>) Lost1, (Items<int>) Lost2, (Items<int>) EventId_List, (CAMERA) Camera,
        (CAMERA_LOCK) Camera_lock);
};
