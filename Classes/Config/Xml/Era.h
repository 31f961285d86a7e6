#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct EraXml : table::Table<EraXml> { // the conquest of the eras, by chapter; a step has the id of its event
    static constexpr auto file = "xml/era.xml";
    using CREWARD = ItemCount;
    ROW(Attributes, (int) ChapterID, (string) ChapterName);
    ROW(Cell, (int) ID, (string) Image, (string) Desc, (Items<CREWARD>) Reward, (int) CityLv);
    using Head = table::Group<Attributes, Cell>;
};
