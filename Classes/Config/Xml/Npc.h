#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Npc_diaXml : table::Table<Npc_diaXml> { // what people in the city say
    static constexpr auto file = "xml/npc_dia.xml";
    ROW(Cell, (int) ID, (string) TipsTID);
};

struct Npc_askXml : table::Table<Npc_askXml> { // and ask: tier 2 from castle 16, 3 from 26, 1 for all others
    static constexpr auto file = "xml/npc_ask.xml";
    ROW(Attributes, (int) castlelv);
    // `tof`: the right choice.
    ROW(Cell, (int) ID, (string) question, (string) choice1, (string) choice2, (int) tof);
    using Head = table::Group<Attributes, Cell>;
};
