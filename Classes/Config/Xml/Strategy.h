/*
 * Describes what can be used in the scene battle, with item, gold and effects shared by all levels
 * and the rest set per level.
 */
#pragma once
#include "Config/Table.h"

struct StrategyXml : table::Table<StrategyXml> { // skills, traps and buildings of the scene battle, by level
    static constexpr auto file = "xml/strategy.xml";
    ROW(CSECTION, (int) chapter, (int) section);
    ROW(Attributes, (int) strategy_id, (int) strategy_item, (int) strategy_gold, (int) effectId,
        (int) effectId_ground, (int) show);
    // `strategy_lock` and `strategy_up` each name a chapter and a section, so neither number is
    // enough alone.
    ROW(Cell, (int) strategy_level, (int) strategy_cd, (Items<int>) skill_value, (string) strategy_image,
        (string) strategy_name, (string) strategy_desc, (CSECTION) strategy_lock, (CSECTION) strategy_up,
        (Items<int>) strategy_skill, (int) ArmpveID);
    using Head = table::Group<Attributes, Cell>;
};
