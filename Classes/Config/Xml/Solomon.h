/*
 * Describes the board game: its general rules, the tiles of each line, and the random results with
 * their probabilities.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct SolomonXml : table::Table<SolomonXml> { // the board game; only the first row counts
    static constexpr auto file = "xml/solomon.xml";
    using CREWARD = ItemCount;
    // `CD`, `Item` and the castle level needed hold for the whole game, since later rows are not
    // used.
    ROW(Cell, (int) Id, (int) CastleNeed, (int) CD, (int) Value, (Items<CREWARD>) Reward, (int) Item);
};

struct Solomon_positionXml : table::Table<Solomon_positionXml> { // by line, then by tile, counted from 1
    static constexpr auto file = "xml/solomon_position.xml";
    using CREWARDITEM = IntPair;
    ROW(Attributes, (int) LineID, (int) Line_map);
    // Tiles count from 1, so tile 1 is at index 0 of a zero-based list.
    ROW(Cell, (int) ID, (int) Type, (CREWARDITEM) RewardItem, (string) Icon);
    using Head = table::Group<Attributes, Cell>;
};

struct Solomon_randomXml : table::Table<Solomon_randomXml> {
    static constexpr auto file = "xml/solomon_random.xml";
    using CRESULT = IntPair;
    ROW(Cell, (int) ID, (int) Probability, (CRESULT) result);
};
