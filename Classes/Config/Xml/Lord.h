#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// What a lord can wear. `equip_lv` below 20: a step of the forging chain, which leads from `consume_equip` to
// this piece; 20: its last step; above: an awakened form of `consume_equip`, with the costs `forging2`, `steel2`.
struct Lord_equipXml : table::Table<Lord_equipXml> {
    static constexpr auto file = "xml/lord_equip.xml";
    using CFORGING = ItemCount;
    using CFORGING2 = ItemCount;
    ROW(Cell, (int) id, (int) type, (int) equip_lv, (int) parts, (int) quality, (int) lv,
        (Items<int>) effects, (int) forgingequip, (int) consume_equip, (Items<CFORGING>) forging, (int) steel,
        (int) time, (int) Power, (int) isforging, (string) Tid, (string) Info, (string) icon,
        (Items<CFORGING2>) forging2, (int) steel2, (int) type_soldier, (int) extraRandomEffect,
        (string) extraRandomIcon);
};

struct Lord_gemXml : table::Table<Lord_gemXml> { // `forging`: the lower gems that make one
    static constexpr auto file = "xml/lord_gem.xml";
    ROW(Cell, (int) item_id, (int) type, (int) quality, (int) Power, (Items<int>) effects,
        (ItemCount) forging, (int) material_id);
};

struct Lord_materialXml : table::Table<Lord_materialXml> { // likewise
    static constexpr auto file = "xml/lord_material.xml";
    ROW(Cell, (int) item_id, (int) Sort_id, (int) type, (ItemCount) forging, (int) material_id);
};

struct Lord_material_typeXml : table::Table<Lord_material_typeXml> {
    static constexpr auto file = "xml/lord_material_type.xml";
    ROW(Cell, (int) id, (string) name);
};

struct Lord_partsXml : table::Table<Lord_partsXml> { // slots from 1, in order; `lv`: of the smithy
    static constexpr auto file = "xml/lord_parts.xml";
    ROW(Cell, (int) slot, (int) parts, (int) lv, (int) equip);
};

struct Lord_effectXml : table::Table<Lord_effectXml> { // the group of an effect's description, by effect type
    static constexpr auto file = "xml/lord_effect.xml";
    ROW(Cell, (int) effect, (int) text_type);
};

// Conditions of the equipment filter. They make the text id of an effect: "Effect_<Type>_<Target>_<Range>", and
// "_<a>_<b>" if `Limit` has exactly two numbers.
struct Lord_Att_FilterXml : table::Table<Lord_Att_FilterXml> {
    static constexpr auto file = "xml/Lord_Att_Filter.xml";
    ROW(Cell, (int) ID, (int) Type, (int) Target, (int) Range, (Items<int>) Limit);
};

struct Lord_DressupXml : table::Table<Lord_DressupXml> { // what the next suit costs
    static constexpr auto file = "xml/lord_Dressup.xml";
    ROW(Cell, (int) num, (int) gold);
};

// By skill, then by level from 1. `LordSkillType`: 1 without duration, 4 changes the troops, 5 and 6 stand
// outside the tree. A `Previous` of skill 0 in the first level makes the root of the tree.
struct Lord_skillXml : table::Table<Lord_skillXml> {
    static constexpr auto file = "xml/lord_skill.xml";
    ROW(CPREVIOUS, (int) skillId, (int) level);
    ROW(Attributes, (int) ID, (int) LordSkillType, (int) Group, (int) ScienceID, (int) ScienceID_2);
    ROW(Cell, (int) Lv, (int) EffectID, (int) ContinueTime, (int) CDTime, (Items<CPREVIOUS>) Previous,
        (int) Type, (int) medal, (string) Tid, (string) Info, (string) icon, (string) UseInfo, (int) Lock,
        (int) Subscript);
    using Head = table::Group<Attributes, Cell>;
};

// Skill points per level: `Point` of the first row.
struct Lord_level_growXml : table::Table<Lord_level_growXml> {
    static constexpr auto file = "xml/lord_level_grow.xml";
    ROW(Cell, (int) Lv, (int) Exp, (int) Power, (int) Point);
};

// What happens in prison, as told to the host and to the guest.
struct Lord_catchXml : table::Table<Lord_catchXml> {
    static constexpr auto file = "xml/lord_catch.xml";
    ROW(Cell, (int) ID, (string) HostTextID, (string) SlaveTextID);
};

struct Name_randomXml : table::Table<Name_randomXml> { // the parts of a lord's name, in file order
    static constexpr auto file = "xml/name_random.xml";
    ROW(Attributes, (int) type);
    ROW(Cell, (int) ID, (string) name);
    using Head = table::Group<Attributes, Cell>;
};
