#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Army_lossXml : table::Table<Army_lossXml> {
    static constexpr auto file = "xml/army_loss.xml";
    ROW(Cell, (int) Lv, (int) Soldier, (Items<IntPair>) RewardAttribute);
};

// What lost soldiers of a level earn: `Mackup` for every `Soldier` of them, 0 for nothing.
struct Army_lossrewardXml : table::Table<Army_lossrewardXml> {
    static constexpr auto file = "xml/army_lossreward.xml";
    ROW(Cell, (int) Lv, (int) Soldier, (Items<ItemCount>) Mackup, (int) SpecialSoldier,
        (Items<ItemCount>) SpecialMackup);
};
