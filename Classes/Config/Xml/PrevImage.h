#pragma once
#include "Config/Table.h"

// Pictures and sheets that are loaded before the city opens. Several rows may have no sheet, the key.
struct PrevImageXml : table::Table<PrevImageXml> {
    static constexpr auto file = "xml/PrevImage.xml";
    // `permanent`, 1: it stays loaded.
    ROW(Cell, (string) plistName, (string) pName, (string) aName, (string) iName, (int) permanent);
};
