#pragma once
#include "Config/Table.h"

// `MoveDistance`: soldiers for each grid of a march.
struct Retrieve_baseXml : table::Table<Retrieve_baseXml> {
    static constexpr auto file = "xml/retrieve_base.xml";
    ROW(Cell, (int) ID, (int) MonsterID, (string) MonsterIcon, (int) MoveSpeed, (int) MoveDistance,
        (int) MoveSpeedMin);
};
