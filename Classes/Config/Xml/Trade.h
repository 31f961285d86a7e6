/*
 * Describes trade prices as a flat table with rank and float bounds.
 */
#pragma once
#include "Config/Table.h"

struct TradepricesXml : table::Table<TradepricesXml> {
    static constexpr auto file = "xml/tradeprices.xml";
    ROW(Cell, (int) ID, (int) minrank, (int) maxrank, (int) num, (int) floatmin, (int) floatmax);
};
