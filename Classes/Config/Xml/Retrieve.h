#pragma once
#include "Config/Table.h"

struct Retrieve_baseXml
    : table::Table<Retrieve_baseXml> { // `MoveDistance`: soldiers for each grid of a march
    static constexpr auto file = "xml/retrieve_base.xml";
    ROW(Cell, (int) ID, (int) MonsterID, (string) MonsterIcon, (int) MoveSpeed, (int) MoveDistance,
        (int) MoveSpeedMin);
};
