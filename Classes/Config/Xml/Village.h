/*
 * Describes the villages around the city: the village with its battle and transport times, the two
 * kinds of events, and the rewards by level. VillageXml and Village_event_1Xml build their battles
 * from the same record types as Pve_chapterXml, so a change to BattleTroop or BattleTrap reaches
 * all three. The reward table is grouped by village, the battle events by castle level.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct VillageXml : table::Table<VillageXml> { // a village has the id of its building in the city
    static constexpr auto file = "xml/village.xml";
    using CREWARD = ItemCount;
    using CMONSTER = BattleTroop;
    using CTRAP = BattleTrap;
    using CPOS = IntPoint;
    // There is one reward list and one task list, where Pve_chapterXml has three of each for its
    // stars.
    ROW(Cell, (int) village_id, (int) build_id, (string) village_name, (string) village_icon, (int) unlocklv,
        (int) village_power, (int) village_transport_time, (int) village_income_time,
        (Items<CREWARD>) Reward1, (int) BattleMap, (Items<CMONSTER>) Monster, (Items<CTRAP>) Trap,
        (CPOS) BornPosition, (Items<int>) Task1, (Items<int>) Lost, (string) Task1_TID, (string) Lost_TID,
        (CPOS) Camera, (CPOS) Camera_lock, (Items<int>) EventId_List);
};

struct Village_event_1Xml : table::Table<Village_event_1Xml> { // battles, by castle level
    static constexpr auto file = "xml/village_event_1.xml";
    using CREWARD = ItemCount;
    using CMONSTER = BattleTroop;
    using CTRAP = BattleTrap;
    using CPOS = IntPoint;
    ROW(Attributes, (int) village_event_1_city_lv);
    // These battles have neither `Camera_lock` nor `EventId_List`, so code shared with VillageXml
    // can't rely on those fields.
    ROW(Cell, (int) village_event_1_ID, (string) village_event_1_name, (string) village_event_1_desc,
        (Items<CREWARD>) village_event_1_reward, (int) BattleMap, (Items<CMONSTER>) Monster,
        (Items<CTRAP>) Trap, (CPOS) BornPosition, (Items<int>) Task1, (Items<int>) Lost, (string) Task1_TID,
        (string) Lost_TID, (CPOS) Camera);
    using Head = table::Group<Attributes, Cell>;
};

// Questions; `village_event_2_tof`: the right answer.
struct Village_event_2Xml : table::Table<Village_event_2Xml> {
    static constexpr auto file = "xml/village_event_2.xml";
    // The two outcomes have their own columns, `ask_true` and `ask_false`, beside the answer
    // itself.
    ROW(Cell, (int) village_event_2_ID, (string) village_event_2_name, (string) village_event_2_desc,
        (string) village_event_2_question, (string) village_event_2_choice1, (string) village_event_2_choice2,
        (int) village_event_2_tof, (int) ask_true, (int) ask_false);
};

// By village, then by level; `_1` to `_4`: states 2 to 5.
struct Village_rewardXml : table::Table<Village_rewardXml> {
    static constexpr auto file = "xml/village_reward.xml";
    using CREWARD = ItemCount; // an item, or a resource when there is no such item
    ROW(Attributes, (int) village_type);
    // The number in the name is one less than the state: state 3 reads `village_reward_2`, state 5
    // `village_reward_4`.
    ROW(Cell, (int) village_lv, (Items<CREWARD>) reward_item, (Items<CREWARD>) village_reward_1,
        (Items<CREWARD>) village_reward_2, (Items<CREWARD>) village_reward_3,
        (Items<CREWARD>) village_reward_4);
    using Head = table::Group<Attributes, Cell>;
};
