#pragma once
#include "Config/Table.h"

struct City_skinXml : table::Table<City_skinXml> { // by skin type, then by the skin id that a player wears
    static constexpr auto file = "xml/city_skin.xml";
    ROW(Attributes, (int) Type, (string) Name, (Items<int>) Source, (int) DefinedCity);
    ROW(Cell, (int) ID, (int) LV, (int) Times, (int) BuffID, (Items<int>) SubtypeBuffID, (int) ItemID,
        (string) NameText); // `Times`: 0 for ever
    using Head = table::Group<Attributes, Cell>;
};

struct City_skin_sourceXml : table::Table<City_skin_sourceXml> {
    static constexpr auto file = "xml/city_skin_source.xml";
    ROW(Cell, (int) Type, (string) Source, (string) SourceText, (string) SourceImage);
};

struct UserDefinedCityXml : table::Table<UserDefinedCityXml> { // by castle level, or 1000 + skin
    static constexpr auto file = "xml/userDefinedCity.xml";
    ROW(Cell, (int) Id, (string) SkinImage, (string) NameImage, (int) SuperCityFrontEffectID,
        (int) SuperCityBackEffectID, (float) ProtectScale);
};
