/*
 * Reads and rewrites a small ini text held in the memory files, by key, by line within a section
 * and by line of the file. The fixture opens it afresh for each test and clears the shared files
 * and singletons afterwards.
 */
#include "Base/Ini.h"

#include "Engine/Core/Files.h"

#include <gtest/gtest.h>

namespace {
class IniFile : public testing::Test {
protected:
    IniFile()
    {
        memoryFiles()["set.ini"] = "[a]\r\nx=1 ; one\r\nplain\r\n\r\nlate=2\r\n[b]\r\ny=text\r\n";
        EXPECT_TRUE(ini.Open("set.ini"));
    }
    ~IniFile() override
    {
        memoryFiles().clear();
        Singles::endAll();
    }
    Ini ini;
};
} // namespace

TEST_F(IniFile, ValuesAreFoundByKeyAndLine)
{
    // The value ends at the semicolon, so the blank before the remark belongs to it.
    EXPECT_EQ(ini.ReadText("a", "x"), "1 ");
    EXPECT_EQ(ini.ReadInt("a", "x"), 1);
    EXPECT_EQ(ini.ReadInt("a", "late"), 2);
    EXPECT_EQ(ini.ReadText("a", "y"), std::nullopt); // stands in a later section
    EXPECT_EQ(ini.ReadText("c", "y", "none"), "none");
    EXPECT_EQ(ini.ReadInt("a", 0), 1);
    EXPECT_EQ(ini.ReadInt("a", 1), Ini::kNoNumber);
    EXPECT_EQ(ini.ReadInt("b", 7), Ini::kNoNumber);
    EXPECT_EQ(ini.ReadCaption("b", 0), "y");
    // Counting stops at the blank line, after x and plain, although a search by key goes on to
    // late.
    EXPECT_EQ(ini.GetContinueDataNum("a"), 2);
    EXPECT_EQ(ini.GetLines(), 8);
    EXPECT_EQ(ini.ReadOneLine(6), "[b]");
    EXPECT_EQ(ini.ReadOneLine(9), std::nullopt);
    // This number counts from 0, whereas ReadOneLine counts from 1 and finds the same heading at
    // 6.
    EXPECT_EQ(ini.ReturnLineNum("b"), 5);
    EXPECT_FALSE(Ini().Open("missing"));
}

TEST_F(IniFile, WhatIsWrittenIsReadAgain)
{
    ini.Write("a", "x", "longer");
    // A new key goes before the blank line that ends the first block, not to the end of the
    // section.
    ini.Write("a", "new", 5);
    ini.Write("c", "z", -7);
    EXPECT_EQ(
        ini.GetData(),
        "[a]\r\nx=longer; one\r\nplain\r\nnew=5\r\n\r\nlate=2\r\n[b]\r\ny=text\r\n\r\n[c]\r\nz=-7");
    ini.Write("c", "z", "");
    EXPECT_EQ(ini.ReadText("c", "z"), "");
    // By key, text that is no number reads as 0; by line it would be kNoNumber.
    EXPECT_EQ(ini.ReadInt("b", "y"), 0);
}
