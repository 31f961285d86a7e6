#pragma once
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/MessageBox.h"
#include "Engine/Core/Single.h"

#include <gtest/gtest.h>

// Tables that read the files which a test writes into `memoryFiles()`.
class ConfigTest : public testing::Test {
protected:
    ConfigTest()
    {
        s_told = "";
        setMessageBox(
            [](const std::string& text, const std::string& title) { s_told += title + ": " + text; });
        setLogListener([](const std::string& line) { s_told += line; });
    }
    ~ConfigTest() override
    {
        setMessageBox(nullptr);
        setLogListener(nullptr);
        Singles::endAll();
        memoryFiles().clear();
    }
    template <class Table>
    Table& load(const std::string& text) // the table as this file gives it
    {
        Singles::endAll();
        memoryFiles()[Table::file] = text;
        return Table::singleton();
    }
    static inline std::string s_told; // in message boxes and the log
};
