/*
 * Describes the tech growth packs: the levels with the points they need and their rewards, and the
 * pack for each stage. `PackType` stands in both tables and ties a level to its pack.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Tech_grow_lvXml : table::Table<Tech_grow_lvXml> { // only the first group counts
    static constexpr auto file = "xml/tech_grow_lv.xml";
    using CREWARD = ItemCount;
    ROW(Attributes, (int) CastleLV);
    // The free reward is a single stack, the paid one a list.
    ROW(Cell, (int) ID, (int) PackType, (int) LV, (int) NeedTechPoint, (CREWARD) FreeReward,
        (Items<CREWARD>) PayReward);
    using Head = table::Group<Attributes, Cell>;
};

struct Tech_grow_typeXml : table::Table<Tech_grow_typeXml> { // the pack of each stage
    static constexpr auto file = "xml/tech_grow_type.xml";
    ROW(Cell, (int) PackType, (int) PackID, (string) name, (string) icon, (Items<string>) reward_name,
        (Items<string>) reward_icon, (Items<string>) comfirm_reward_name,
        (Items<string>) comfirm_reward_icon);
};
