#pragma once
#include "Config/Table.h"

// Functions of the main screen; `Chapter`, if any, decides alone.
struct Unlock_lvXml : table::Table<Unlock_lvXml> {
    static constexpr auto file = "xml/unlock_lv.xml";
    ROW(Cell, (int) ID, (int) Show, (string) PowerName, (string) PicturePath, (int) OldBuildLv,
        (int) OldChapter, (int) BuildLv, (int) Chapter, (string) FuncDes, (string) BgImage);
};
