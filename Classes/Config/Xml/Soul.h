/*
 * Describes souls and the cost table beside them. What stays the same at every level, such as
 * quality, is in `Attributes`; buffs, experience and power change by level and are in `Cell`.
 */
#pragma once
#include "Config/Table.h"

struct SoulXml : table::Table<SoulXml> { // by soul, which is an item, then by level
    static constexpr auto file = "xml/soul.xml";
    ROW(Attributes, (int) SoulId, (int) Type, (string) NameId, (string) TextId, (string) Icon, (int) Quality,
        (int) Base_EXP, (int) Soul_Choice);
    ROW(Cell, (int) Lv, (Items<int>) BuffId, (Items<string>) Value, (int) EXP, (int) Power, (int) EXP_Percent,
        (int) Feed_EXP);
    using Head = table::Group<Attributes, Cell>;
};

struct Soul_costXml : table::Table<Soul_costXml> {
    static constexpr auto file = "xml/soul_cost.xml";
    ROW(Cell, (int) ID, (int) soulcost);
};
