/*
 * Describes the rows of four XML tables on hero combos, equipment and sources, each tied by its
 * struct to one path, with no logic beyond what the table base adds.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct ComboXml : table::Table<ComboXml> {
    static constexpr auto file = "xml/combo.xml";
    ROW(Cell, (int) ComboId, (int) ComboNameId, (int) ComboTextId, (Items<int>) RangeHerosId);
};

struct EquipXml : table::Table<EquipXml> {
    static constexpr auto file = "xml/equip.xml";
    using CEFFECTS = IntPair;
    using CFORGING = IntPair;
    using CCOSTS = IntPair;
    // The three pair aliases are one and the same type, so the compiler will not notice if
    // effects, Forging and Costs are swapped.
    ROW(Cell, (int) Id, (int) HeroLv, (Items<CEFFECTS>) effects, (Items<CFORGING>) Forging,
        (Items<CCOSTS>) Costs, (int) Power);
};

struct Hero_equipXml : table::Table<Hero_equipXml> {
    static constexpr auto file = "xml/hero_equip.xml";
    ROW(Cell, (int) ID, (int) Quality, (Items<int>) Equip, (int) Effects, (int) ComboNameId,
        (int) ComboTextId);
};

struct Hero_source_typeXml : table::Table<Hero_source_typeXml> { // where heroes come from
    static constexpr auto file = "xml/hero_source_type.xml";
    ROW(Cell, (int) Type, (string) Source, (string) SourceText, (string) SourceImage, (int) SkipType,
        (Items<int>) SkipValue, (int) SkipEmptyIndex, (int) GuideID);
};
