#pragma once
#include "Config/Table.h"

struct UserDefinedCityXml : table::Table<UserDefinedCityXml> { // by castle level, or 1000 + skin
    static constexpr auto file = "xml/userDefinedCity.xml";
    ROW(Cell, (int) Id, (string) SkinImage, (string) NameImage, (int) SuperCityFrontEffectID,
        (int) SuperCityBackEffectID, (float) ProtectScale);
};
