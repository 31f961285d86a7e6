#pragma once
#include "Config/Table.h"

struct Unlock_lvXml
    : table::Table<Unlock_lvXml> { // functions of the main screen; `Chapter`, if any, decides alone
    static constexpr auto file = "xml/unlock_lv.xml";
    ROW(Cell, (int) ID, (int) Show, (string) PowerName, (string) PicturePath, (int) OldBuildLv,
        (int) OldChapter, (int) BuildLv, (int) Chapter, (string) FuncDes, (string) BgImage);
};
