#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Ec_eventXml : table::Table<Ec_eventXml> { // names of tracked events from 100 on
    static constexpr auto file = "xml/ec_event.xml";
    ROW(Cell, (int) ID, (string) name, (string) importance, (int) eventEscalation);
};
