#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Bosses that a league calls, by type; they are rows of InvasionXml. `ExtraAttribute` counts attacks.
struct AnubisXml : table::Table<AnubisXml> {
    static constexpr auto file = "xml/anubis.xml";
    ROW(Attributes, (int) typeID, (ItemCount) callitem, (int) alliancegift, (string) giftdesc, (int) cost,
        (int) livetime, (int) lordnum, (int) battlerate, (int) ActivityID, (int) ExtraAttribute, (int) MaxNum,
        (string) Start_Time, (string) End_Time, (int) event_time, (int) Cycle_Time);
    ROW(Cell, (int) ID, (int) Probability);
    using Head = table::Group<Attributes, Cell>;
};

struct Boss_baseXml : table::Table<Boss_baseXml> { // the boss on the map; only the first row counts
    static constexpr auto file = "xml/boss_base.xml";
    ROW(Cell, (int) ID, (int) RefreshTime, (int) SurvivalTime, (int) RefreshNum, (int) BossHurtMin,
        (int) BossHurtMax, (int) WoundedMin, (int) WoundedMax, (Items<ItemCount>) AttackReward,
        (Items<ItemCount>) KillReward, (int) KillGiftID, (int) InitialLV, (Items<int>) RewardPreview,
        (int) MonsterID, (string) NameID, (string) MonsterIcon);
};

struct Boss_lvXml : table::Table<Boss_lvXml> {
    static constexpr auto file = "xml/boss_lv.xml";
    ROW(Cell, (int) LV, (int) BossHP);
};
